/*
 * Describes the PvP card by reading the ladder, the player's limits and the campaign anew at each
 * access, so it needs no update when they change. IsLocked alone decides the State, while the
 * limits only supply the mission name in OpensAfter.
 */
namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Ladder;

/// <summary>The card of the battles against other players.</summary>
public sealed class PvPActivity(LadderStorage ladderStorage, PlayerLimits playerLimits, CampaignStorage campaignStorage)
    : Activity
{
    /// <summary>
    /// ActivityStorage sorts in ascending order, so 20 puts this card between the campaign (10) and
    /// the tower (30).
    /// </summary>
    public override int SortOrder => 20;
    public override string ActivityType => "PvP";
    public override string ActivityNameLocal => "activities.pvp".Translate();
    public override string Description => "PvP";
    public override string Image => "activity_art_pvp";
    public override ActivityState State => IsLocked ? ActivityState.Locked : ActivityState.Standart;
    public string OpensAfter => GetRequiredMissionName(playerLimits.PvpLimits, campaignStorage);

    /// <summary>The player's league; null until the server has sent it.</summary>
    public LadderLeague League => ladderStorage.LadderPlayerData.LeagueData;
    public bool IsLocked => !ladderStorage.IsPvPEnabled;

    public sealed class Factory : Factory<PvPActivity>;
}
