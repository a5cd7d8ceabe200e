namespace Korvo.Remote;

/// <summary>The reply to a login. The player's state follows as a push of its own.</summary>
public sealed class AuthorizationCallbackModel : RemoteModel
{
    public string ErrorMessage { get; set; }
}

/// <summary>The reply to a time request; the Unix seconds stand in its body.</summary>
public sealed class TimeData : RemoteModel;
