namespace Korvo.Remote;

/// <summary>
/// What the sign-in service tells about an account: above all, which sign-in methods are linked to it.
/// </summary>
public sealed class PlayerPublicData
{
    public int accountId;
    public string uuid;
    public List<AuthorizationMethods> authorizationMethods = [];

    [JsonIgnore]
    public bool IsCorrect => !string.IsNullOrEmpty(uuid);

    public bool IsSocialPlatformLogin(AuthorizationMethods platform) => authorizationMethods.Contains(platform);
}
