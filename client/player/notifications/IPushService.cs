namespace Korvo.Services;

/// <summary>The service that reaches a device while the game does not run. Its events may come on any thread.</summary>
public interface IPushService
{
    event Action<PushMessage> MessageReceived;
    event Action<string> TokenReceived;
    void RequestPermission(Action onDone);
    void GetToken(Action<string> onToken);
}

public sealed record PushMessage(string From, Dictionary<string, string> Data);

/// <summary>A desktop is reached by nobody: there is never a token.</summary>
public sealed class NoPushService : IPushService
{
    public event Action<PushMessage> MessageReceived
    {
        add { }
        remove { }
    }
    public event Action<string> TokenReceived
    {
        add { }
        remove { }
    }

    public void RequestPermission(Action onDone) => onDone();

    public void GetToken(Action<string> onToken) { }
}
