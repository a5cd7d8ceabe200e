namespace Korvo.Remote;

/// <summary>The sign-in service's data about an account, including the linked sign-in methods.</summary>
public sealed class PlayerPublicData
{
    public int accountId;
    public string uuid;
    public List<AuthorizationMethods> authorizationMethods = [];

    [JsonIgnore]
    public bool IsCorrect => !string.IsNullOrEmpty(uuid);

    public bool IsSocialPlatformLogin(AuthorizationMethods platform) => authorizationMethods.Contains(platform);
}
