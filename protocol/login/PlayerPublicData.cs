namespace Korvo.Remote;

/// <summary>What the sign-in service tells about an account: above all, which sign-in methods are linked to it.</summary>
public sealed class PlayerPublicData
{
    public int accountId;
    public string uuid;
    public List<AuthorizationMethods> authorizationMethods = [];
}

public enum AuthorizationMethods
{
    NONE = 0,
    MAIL = 1,
    APPLE = 2,
    GOOGLE = 3,
    FACEBOOK = 4,
    VK = 5,
    PLATFORM = 6,
    STEAM = 7,
}
