namespace Korvo.Settings;

using Korvo.Engine;
using Newtonsoft.Json;

/// <summary>The client's version, the addresses of its servers and web pages, and the paths of its files.</summary>
public sealed class GameConfig
{
    public string AppId { get; init; }

    /// <summary>The version of the program, as in content/builtin/version.txt.</summary>
    [JsonProperty]
    public string CurrentVersion { get; private set; } = typeof(GameConfig).Assembly.GetName().Version.ToString(3);

    [JsonProperty]
    public int VersionCode { get; private set; }

    /// <summary>The status servers. The first one that replies sends the addresses of all other servers.</summary>
    public List<string> RealmPaths { get; init; } = [];
    public string StatusServerSubPath { get; init; }

    /// <summary>
    /// The path of the realm's status, on the server that has replied. {0} is the id of the player's game server.
    /// </summary>
    public string RealmStatusSubPath { get; init; }

    /// <summary>The path of the sign-in request, on the authentication server.</summary>
    public string AuthServerPath { get; init; }

    /// <summary>The id of the game in Google's sign-in.</summary>
    public string GoogleWebClientId { get; init; }

    /// <summary>The address of the service that rates graphics cards; empty for none.</summary>
    public string DeviceScoreUrl { get; set; }

    [Unused]
    public string GeoIpServiceUrl { get; init; }
    public double PingAttentionThreshold { get; init; }

    /// <summary>
    /// The path of the texts, on the localisation server. {0} is the two-letter code of the language.
    /// </summary>
    public string LocalizationPath { get; init; }
    public string LocalizationVersionPath { get; init; }

    /// <summary>The paths of the downloaded texts and content packs, in the data folder.</summary>
    public string LocalLocalizationPath { get; init; }
    public string LocalLocalizationVersionPath { get; init; }
    public string LocalBundlesPath { get; init; }

    [Unused]
    public string IOSUpdateLink { get; init; }
    public string AndroidUpdateLink { get; set; }
    public string WindowsUpdateLink { get; set; }
    public string MacUpdateLink { get; set; }
    public string LinuxUpdateLink { get; set; }

    [Unused]
    public string PlatformShopUrl { get; init; }
    public string PlatformNewsLink { get; init; }

    [Unused]
    public string PlatformPromoURL { get; init; }
    public string PlatformMainURL { get; init; }

    /// <summary>Replaces the main address for players in a region with its own website.</summary>
    public string PlatformRegionalURL { get; init; }

    /// <summary>The start page of the platform inside the game.</summary>
    public string PlatformWebViewURL { get; set; }

    [Unused]
    public string PlatformAchievementsURL { get; init; }

    [Unused]
    public string PlatformPremiumDescriptionURL { get; init; }

    [Unused]
    public string PlatformEventSourcesURL { get; init; }
    public string PlatformSignOutRedirectPath { get; init; }
    public string PlatformStoreRedirectPath { get; init; }
    public string LadderLeaderboardURL { get; init; }

    [Unused]
    public string XsollaCheckURL { get; init; }

    [Unused]
    public string ReferralsURL { get; init; }

    [Unused]
    public int ReferralsReward { get; init; }
    public int PlatformAuthReward { get; init; }

    public string LegalPolicyUrl { get; set; }
    public string LegalTermUrl { get; set; }

    /// <summary>{0} is the language code of the help centre.</summary>
    public string HelpshiftUrl { get; set; }

    [Unused]
    public string SocialYoutubeLink { get; init; }

    [Unused]
    public string SocialDiscordLink { get; init; }

    [Unused]
    public string SocialTelegramLink { get; init; }

    [Unused]
    public string SocialVkLink { get; init; }

    [Unused]
    public string SocialFacebookLink { get; init; }

    [Unused]
    public string SocialInstagramLink { get; init; }

    [Unused]
    public string SocialTwitterLink { get; init; }

    [Unused]
    public string AndroidAdKey { get; init; }

    [Unused]
    public string IOSAdKey { get; init; }

    [JsonIgnore]
    public string LocalLocalizationFullPath => Path.Combine(Folders.Data, LocalLocalizationPath);

    [JsonIgnore]
    public string LocalLocalizationVersionFullPath => Path.Combine(Folders.Data, LocalLocalizationVersionPath);

    [JsonIgnore]
    public string LocalBundlesFullPath => Path.Combine(Folders.Data, LocalBundlesPath);

    /// <summary>Returns a property by its name, for widgets whose templates name one; null if it is missing.</summary>
    public object this[string propertyName] =>
        GetType().GetProperty(propertyName ?? "") is { } property && property.GetIndexParameters().Length == 0
            ? property.GetValue(this)
            : null;

    /// <summary>Uses this server for all requests.</summary>
    public void UseServer(string address)
    {
        RealmPaths.Clear();
        RealmPaths.Add(address);
        DeviceScoreUrl = address;
        PlatformWebViewURL = address;
        WindowsUpdateLink = address + "/update";
        MacUpdateLink = address + "/update";
        LinuxUpdateLink = address + "/update";
        LegalPolicyUrl = address + "/privacy";
        LegalTermUrl = address + "/terms";
        HelpshiftUrl = address + "/help/{0}";
        AndroidUpdateLink = address + "/community"; // Opened by the popup that asks for a rating.
    }

    [Unused]
    public void SetVersion(string version, int versionCode)
    {
        CurrentVersion = version;
        VersionCode = versionCode;
    }
}
