namespace Korvo.Tests;

using Korvo.LocalServer;
using Korvo.Tests.Logging;

/// <summary>The base of tests with a signed-in player. Records all calls to external services.</summary>
/// <param name="content">Content with numbers for these tests. By default, it is the game's own.</param>
public abstract class SignedInFixture(GameContent content = null) : IDisposable
{
    protected readonly ServiceRecorder _services = new();
    protected readonly ClientServerPair _pair = new ClientServerPair(
        content == null ? null : new InProcessServer(content: content)
    ).SignIn();

    public void Dispose()
    {
        _pair.Dispose();
        _services.Dispose();
    }
}
