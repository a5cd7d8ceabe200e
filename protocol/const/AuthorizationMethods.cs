namespace Korvo.Const;

/// <summary>The sign-in methods that can be linked to an account.</summary>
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
