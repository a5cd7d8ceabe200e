namespace Korvo.Game.DTO;

/// <summary>Requests a token from the sign-in service in exchange for a credential.</summary>
public sealed class AuthRequestModel : IRemoteData
{
    public AuthCredentialModel Credential;

    [JsonProperty("App")]
    public string AppId;
    public string Country;

    [JsonIgnore]
    public long ID { get; set; }

    [JsonIgnore]
    public string DataType { get; set; }
}

/// <summary>The player's identity at one sign-in provider.</summary>
public sealed class AuthCredentialModel(CredentialType type, string value)
{
    public CredentialType Type = type;
    public string Value = value;
}
