/*
 * Describes the tower's card, with its lock and progress computed at each access from the player's
 * limits and the tower storage.
 */
namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;

public sealed class TowerActivity(
    PlayerLimits playerLimits,
    RequirementsController requirements,
    TowerStorage towerStorage,
    CampaignStorage campaignStorage
) : Activity
{
    public override int SortOrder => 30;
    public override string ActivityType => "Tower";
    public override string ActivityNameLocal => "activities.tower".Translate();
    public override string Description => "Tower";
    public override string Image => "activity_art_tower";
    public override ActivityState State => IsActive ? ActivityState.Standart : ActivityState.Locked;
    /// <summary>
    /// A level above 1 keeps the tower open even if the requirements are not met. At level 1 they
    /// alone decide.
    /// </summary>
    public bool IsActive => requirements.IsRequirementsCompleted(playerLimits.TowerLimits) || Level > 1;
    public string OpensAfter => GetRequiredMissionName(playerLimits.TowerLimits, campaignStorage);
    public int Level => towerStorage.LastFloor;
    /// <summary>
    /// Also true for an empty list of floors, because TrueForAll then finds none that fails.
    /// </summary>
    public bool IsClimbed => towerStorage.AllMissionList.TrueForAll(floor => floor.IsMissionComplete);

    // The number of digits of the level, for the layout of the card.
    [Unused]
    public bool IsLessThanADozen => Level < 10;

    /// <summary>
    /// The ranges do not overlap: 9 belongs to the one above, 10 and 99 to this one, 100 to the
    /// next.
    /// </summary>
    [Unused]
    public bool IsLessThanAHundred => Level is >= 10 and < 100;

    [Unused]
    public bool IsLessThanAThousand => Level >= 100;

    public sealed class Factory : Factory<TowerActivity>;
}
