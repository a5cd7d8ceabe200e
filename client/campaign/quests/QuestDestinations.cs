namespace Korvo.Game.Quests;

using Korvo.Game.DTO.Quests;
using static Korvo.Game.DTO.QuestTargetType;

/// <summary>Where the player completes a quest: the button that opens the right screen, and its icon.</summary>
static class QuestDestinations
{
    /// <summary>Whether the button leads to the town, because there is no special screen for this quest.</summary>
    public static bool IsInTown(BaseQuestTarget target) =>
        target is null or UpgradeUnitQuest or CompletedQuest || target.GetType() == typeof(BaseQuestTarget);

    /// <param name="visualScript">The quest's own script that points at the right place in the town, if it has one.</param>
    public static string GetButtonTextKey(BaseQuestTarget target, string visualScript = null) =>
        IsInTown(target) && (visualScript ?? GetSignpostScript(target)) == null ? "quests.to_town" : "quests.go";

    /// <summary>The tutorial script that shows the player where to go in the town; null if there is none.</summary>
    public static string GetSignpostScript(BaseQuestTarget target) =>
        target?.Type switch
        {
            Unit_level or Unit_star or Unit_rarity => "way_heroes",
            Battle_start or Battle_count or Battle_reward => "way_battle",
            _ => null,
        };

    /// <summary>The icon of the button that leads from the town to the right screen.</summary>
    public static string GetIcon(BaseQuestTarget target) =>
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
