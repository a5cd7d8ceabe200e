namespace Korvo.Game.Quests;

using Korvo.Game.DTO.Quests;
using static Korvo.Game.DTO.QuestTargetType;

/// <summary>Where a quest is done: what the button says that leads there, and the picture that stands for it.</summary>
static class QuestWays
{
    /// <summary>What has no screen of its own begins in the town.</summary>
    public static bool IsInTown(BaseQuestTarget target) =>
        target is null or UpgradeUnitQuest or CompletedQuest || target.GetType() == typeof(BaseQuestTarget);

    public static string KeyOf(BaseQuestTarget target) => IsInTown(target) ? "quests.to_town" : "quests.go";

    /// <summary>
    /// The script that shows in the town where such quests are done; null where a screen opens, or the text says enough.
    /// </summary>
    public static string SignpostOf(BaseQuestTarget target) =>
        target?.Type switch
        {
            Unit_level or Unit_star or Unit_rarity => "way_heroes",
            Battle_start or Battle_count or Battle_reward => "way_battle",
            _ => null,
        };

    /// <summary>The picture on the button that leads from the town to where the quest is done.</summary>
    public static string PictureOf(BaseQuestTarget target) =>
        target?.Type switch
        {
            Item_craft => "menu-craft",
            Item_equip or Item_equiped or Unit_level or Unit_star or Unit_rarity => "menu-heroes",
            Battle_start
            or Battle_win
            or Battle_lose
            or Battle_count
            or Battle_reward
            or Grind_battle_win
            or Tower_level => "menu-battle",
            Build_level => "menu-town",
            Item_sell or Get_citizen_gold => "coin",
            Buy_shop_item => "menu-shop",
            Clan_boss => "menu-clan",
            Level_up => "star",
            null or None or Login or player_event or Learn_tech or Quest_daily or Quest_complete => "menu-quests",
            _ => null,
        };
}
