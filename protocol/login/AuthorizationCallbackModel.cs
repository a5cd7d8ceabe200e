namespace Korvo.Remote;

/// <summary>The reply to a login. The player's state follows in a separate push.</summary>
public sealed class AuthorizationCallbackModel : RemoteModel
{
    public string ErrorMessage { get; set; }
}

/// <summary>The reply to a request for the server's time. The body contains it in Unix seconds.</summary>
public sealed class TimeData : RemoteModel;
