namespace Korvo.Services;

/// <summary>Delivers notifications while the game is not running. It raises its events on any thread.</summary>
public interface IPushService
{
    event Action<PushMessage> MessageReceived;
    event Action<string> TokenReceived;
    void RequestPermission(Action onDone);
    void GetToken(Action<string> onToken);
}

public sealed record PushMessage(string From, Dictionary<string, string> Data);

/// <summary>The implementation for desktops, which receive no push notifications. It never provides a token.</summary>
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
