namespace Korvo.Remote;

/// <summary>The reply of the sign-in service: the token for the game server, and when it expires.</summary>
[Variant]
public sealed class AuthTokenData : RemoteModel
{
    public string Token;

    /// <summary>The last second in which the token is valid, in Unix seconds.</summary>
    [JsonProperty("ExpiredAt")]
    public long expiredAt;
    public string ServerId;
    public string AppId;
}
