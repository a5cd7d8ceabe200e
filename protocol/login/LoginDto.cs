namespace Korvo.Game.DTO;

/// <summary>The first request to the game server: who plays, and with which client.</summary>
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

    /// <summary>The hash of the cached configuration. The server only sends a configuration if it differs.</summary>
    [JsonProperty("config_code")]
    public int ConfigCode;

    [JsonProperty("isForceClearLogin")]
    public bool IsForceClearLogin;

    /// <summary>The country code from the status server; null if it has sent none.</summary>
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
