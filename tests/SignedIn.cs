namespace Korvo.Tests;

using Korvo.Tests.Logging;

/// <summary>Tests of a player who has signed in. What outside services hear about him is written down.</summary>
public abstract class SignedIn : IDisposable
{
    protected readonly RecordedServices _services = new();
    protected readonly Pair _pair = new Pair().SignIn();

    public void Dispose()
    {
        _pair.Dispose();
        _services.Dispose();
    }
}
