namespace Korvo.Remote;

/// <summary>The sign-in service's answer: the token that admits to the game server, and until when.</summary>
[Variant]
public sealed class AuthTokenData : RemoteModel
{
    public string Token;

    /// <summary>Unix seconds; the token is still good in this second.</summary>
    [JsonProperty("ExpiredAt")]
    public long expiredAt;
    public string ServerId;
    public string AppId;
}
