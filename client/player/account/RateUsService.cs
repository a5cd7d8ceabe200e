namespace Korvo.Game.Player;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Knows whether the player may be asked what he thinks of the game.</summary>
public sealed class RateUsService(CampaignStorage campaignStorage, PlayerAccountInfo accountInfo, IPrefsStorageController prefsStorage)
{
    /// <summary>He is past the first campaign, has never answered, and was not asked lately.</summary>
    public bool IsRateUsAvailable() => campaignStorage.IsTutorialCampaignCompleted && accountInfo.RateUsStars.TrueForAll(stars => stars < 0)
        && (Clock.Source.GetUtcNow().ToUnixTimeSeconds() - prefsStorage.GetInt(PlayerPrefsConst.LAST_RATE_US_SHOW_TIMESTAMP, 0)) / 60
        >= UIConst.MINUTES_TO_SHOW_RATE_US;
}
