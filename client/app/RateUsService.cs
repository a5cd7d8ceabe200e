namespace Korvo.App;

using Korvo.Const;
using Korvo.Game.Player;
using Korvo.Tools;

/// <summary>Knows whether the player may be asked how he likes the game.</summary>
public sealed class RateUsService(IPrefsStorageController prefsStorageController, Player player)
{
    const int MinutesBetweenQuestions = 14400;

    /// <summary>After the tutorial, as long as he has not answered, and not too often.</summary>
    public bool IsRateUsAvailable()
    {
        int lastAsked = prefsStorageController.GetInt(PlayerPrefsConst.LAST_RATE_US_SHOW_TIMESTAMP);
        return player.CampaignsStorage.IsTutorialCampaignCompleted && player.AccountInfo.RateUsStars.TrueForAll(stars => stars < 0)
            && (lastAsked == 0 || (TimeTools.GetPlainUnixTime() - lastAsked) / 60 >= MinutesBetweenQuestions);
    }
}
