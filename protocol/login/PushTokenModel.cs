namespace Korvo.Remote;

/// <summary>Hands the server the address for push messages to this device.</summary>
public sealed class PushTokenModel(string token) : RemoteRequest
{
    public string firebase_push_token = token;
}

/// <summary>Tells the server whether the player allows push messages.</summary>
public sealed class EnableNotificationModel : RemoteRequest
{
    public bool IsEnable;
}
