namespace Korvo.Const;

/// <summary>Preferences and errors of the sign-in, and the patterns of links to the web platform.</summary>
public static class SocialConst
{
    public const string SOCIAL_TYPE_PREF = "social_type";
    public const string SOCIAL_ID_PREFIX_PREF = "social_id_";
    public const string REGISTRATION_COMPLETE_ERROR = "registration_complete";
    public const string SIGN_OUT_LINK = "{0}/token-auth?token={1}&redirect={2}&app={3}";
    public const string REFFERAL_LINK = "{0}/referral/{1}";
    public const string PLATFORM_LINK = "{0}/token-auth?token={1}&app={2}";
    public const string PLATFORM_EVENT_TOOLS_MANIFEST_LINK = "{0}/api/files/{1}/manifest.json";
    public const string PLATFORM_EVENT_TOOLS_LINK = "{0}/api/files/{1}/{2}";
    public const string PLATFORM_EVENT_CDN_MANIFEST_LINK = "{0}/banners/{1}/manifest.json";
    public const string PLATFORM_EVENT_CDN_LINK = "{0}/banners/{1}/{2}";

    /// <summary>The sign-in providers. Guests sign in with the id of their device.</summary>
    public enum CredentialType
    {
        DEVICE = -1,
        APPLE_NATIVE = 0,
        APPLE_OAUTH = 1,
        APPLE_GC = 2,
        GOOGLE_NATIVE = 3,
        FACEBOOK = 4,
        MAIL = 5,
        PASSWORD = 6,
        GOOGLE_OAUTH = 7,
        VK_OAUTH = 8,
        PLATFORM = 9,
        STEAM_NATIVE = 10,
        STEAM_OAUTH = 11,
    }

    /// <summary>The key of the preference that stores the player's id at a sign-in provider.</summary>
    public static string GetSocialPref(CredentialType credentialType) =>
        SOCIAL_ID_PREFIX_PREF + Enum.GetName(credentialType);
}
