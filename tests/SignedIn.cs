namespace Korvo.Tests;

using Korvo.LocalServer;
using Korvo.Tests.Logging;

/// <summary>Tests of a player who has signed in. What outside services hear about him is written down.</summary>
/// <param name="content">For numbers of the tests' own; else it is the game's.</param>
public abstract class SignedIn(GameContent content = null) : IDisposable
{
    protected readonly RecordedServices _services = new();
    protected readonly ClientServerPair _pair = new ClientServerPair(
        content == null ? null : new InProcessServer(content: content)
    ).SignIn();

    public void Dispose()
    {
        _pair.Dispose();
        _services.Dispose();
    }
}
