namespace Korvo.Settings;

using Korvo.Engine;
using Newtonsoft.Json;

/// <summary>
/// Which client this is, where its servers are, where it keeps its files, and which web pages its screens open.
/// </summary>
public sealed class GameConfig
{
    public string AppId { get; init; }

    /// <summary>That of the program, which content/builtin/version.txt says.</summary>
    [JsonProperty]
    public string CurrentVersion { get; private set; } = typeof(GameConfig).Assembly.GetName().Version.ToString(3);

    /// <summary>The number of the build.</summary>
    [JsonProperty]
    public int VersionCode { get; private set; }

    /// <summary>The servers that are asked, all at once, where everything else is.</summary>
    public List<string> RealmPaths { get; init; } = [];
    public string StatusServerSubPath { get; init; }

    /// <summary>Below the server that has answered; {0} stands for the id of the player's game server.</summary>
    public string RealmStatusSubPath { get; init; }

    /// <summary>Below the address of the sign-in service.</summary>
    public string AuthServerPath { get; init; }

    /// <summary>The id by which Google's sign-in knows the game.</summary>
    public string GoogleWebClientId { get; init; }

    /// <summary>The service that knows how strong graphics cards are; empty for none.</summary>
    public string DeviceScoreUrl { get; set; }

    [Unused]
    public string GeoIpServiceUrl { get; init; }
    public double PingAttentionThreshold { get; init; }

    /// <summary>On the text server; {0} stands for the two letters of the language.</summary>
    public string LocalizationPath { get; init; }
    public string LocalizationVersionPath { get; init; }

    /// <summary>Where the same files, and the content packs, are kept below the player's folder.</summary>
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

    /// <summary>Takes the place of the main address for players whose server has a site of its own.</summary>
    public string PlatformRegionalURL { get; init; }

    /// <summary>Where the platform begins when it is shown inside the game.</summary>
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

    /// <summary>{0} stands for the help desk's code of the language.</summary>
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

    /// <summary>
    /// The property of that name, for widgets that are told which link or amount to use; null when there is none.
    /// </summary>
    public object this[string propertyName] =>
        GetType().GetProperty(propertyName ?? "") is { } property && property.GetIndexParameters().Length == 0
            ? property.GetValue(this)
            : null;

    /// <summary>Asks this server alone, for everything.</summary>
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
        AndroidUpdateLink = address + "/community";
    }

    [Unused]
    public void SetVersion(string version, int versionCode)
    {
        CurrentVersion = version;
        VersionCode = versionCode;
    }
}
