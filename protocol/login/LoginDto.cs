namespace Korvo.Game.DTO;

/// <summary>The first request on the game server's socket: who plays, with which client.</summary>
public sealed class LoginDto : RemoteRequest
{
    [JsonProperty("token")]
    public string Token = "";

    [JsonProperty("firebase_push_token")]
    public string FirebasePushToken = "";

    [JsonProperty("is_push_notification_enabled")]
    public bool IsPushNotificationsEnabled;

    [JsonProperty("platform")]
    public string Platform = "";

    [JsonProperty("language")]
    public string Language = "";

    [JsonProperty("ver")]
    public string Version = "";

    [JsonProperty("verCode")]
    public int VersionCode;

    /// <summary>
    /// Hash of the configuration that the client has kept, so that an unchanged one is not sent again.
    /// </summary>
    [JsonProperty("config_code")]
    public int ConfigCode;

    [JsonProperty("isForceClearLogin")]
    public bool IsForceClearLogin;

    /// <summary>Country code, or null when discovery found none.</summary>
    [JsonProperty("cc")]
    public string CC;

    [JsonProperty("session")]
    public string Session = "";

    [JsonProperty("currency_code")]
    public string CurrencyCode = "";

    [JsonProperty("clientVersion")]
    public int ClientVersion = 2;

    [JsonProperty("deviceCode")]
    public string DeviceCode = "";
}
