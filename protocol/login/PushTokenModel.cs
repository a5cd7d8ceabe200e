namespace Korvo.Remote;

/// <summary>Sends the token for push notifications to this device.</summary>
public sealed class PushTokenModel(string token) : RemoteRequest
{
    public string firebase_push_token = token;
}

/// <summary>Reports whether the player allows push notifications.</summary>
public sealed class EnableNotificationModel : RemoteRequest
{
    public bool IsEnable;
}
