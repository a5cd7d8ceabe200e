/*
 * Limits the inherited rarity rows to what the current daily missions can give, checking them
 * again whenever the show animation starts.
 */
namespace Korvo.UI.Window;

using DailyMissions;
using Korvo.Engine;

/// <summary>Shows the possible rewards of the daily missions, and the possible rarities of the gear.</summary>
public sealed class DailyRewardDescriptionPopupView : SmallQuestRewardDescriptionPopupView
{
    DailyMissionsController _dailyMissionsController;

    [Inject]
    void Construct(DailyMissionsController dailyMissionsController) =>
        _dailyMissionsController = dailyMissionsController;

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        var daily = _dailyMissionsController.CurrentDaily;
        foreach (var row in _rarityItems)
        {
            // Both ends of the range count, so an equal minimum and maximum leave one rarity
            // visible. Without current missions, no row is shown.
            bool isPossible =
                daily != null && row.rarity >= daily.MinArtifactsRarity && row.rarity <= daily.MaxArtifactsRarity;
            row.itemObject.SetActive(isPossible);
        }
    }
}
