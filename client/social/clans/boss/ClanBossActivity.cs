/*
 * Derives the card's state from ClansStorage and the player's account at each read and keeps no
 * copy. One instance therefore stays current, and ClanBossActivitySource only has to signal that
 * it should be read again.
 */
namespace Korvo.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>The clan boss's card in the list of activities.</summary>
public sealed class ClanBossActivity(ClansStorage clansStorage, PlayerAccountInfo accountInfo) : Activity
{
    public override int SortOrder => 30;
    public override string ActivityType => "ClanBoss";
    public override string ActivityNameLocal => "activities.clan_boss".Translate();
    /// <summary>
    /// BossPicture is empty until a boss is known, and the prefix alone would name no picture.
    /// "boss_7" gives "activity_art_boss_7".
    /// </summary>
    public override string Image => BossPicture == "" ? "" : "activity_art_" + BossPicture;
    public override ActivityState State => IsLocked ? ActivityState.Locked : ActivityState.Standart;

    public bool IsLocked => !IsFirsRequirementMet || !clansStorage.IsInClan;
    public bool IsFirsRequirementMet => accountInfo.IsClanEnabled.Value;
    public bool BattleAvailable => clansStorage.BossData.IsBossBattleAvailable;
    public int SecondsLeft => clansStorage.BossData.SecondsToNextUpdate;
    public string BossDescription => "none";

    string BossPicture => clansStorage.BossData.BossPicture;

    public sealed class Factory : Factory<ClanBossActivity>;
}
