namespace Korvo.Game.Quests;

using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;

/// <summary>Where a quest is done: what the button says that leads there, and the picture that stands for it.</summary>
static class QuestWays
{
    const string ToTown = "quests.to_town";

    /// <summary>What has no screen of its own begins in the town.</summary>
    public static string KeyOf(BaseQuestTarget target) =>
        target is null or UpgradeUnitQuest or CompletedQuest || target.GetType() == typeof(BaseQuestTarget)
            ? ToTown
            : "quests.go";

    /// <summary>The script that shows the place in the town; null where a screen opens, or the text says enough.</summary>
    public static string SignpostOf(string quest, BaseQuestTarget target) =>
        quest switch
        {
            "quest_honours" => "way_achievements",
            "quest_letter" => "way_letters",
            "quest_workers" => "way_workers",
            "quest_stores" => "way_stores",
            _ => target switch
            {
                UpgradeUnitQuest => "way_heroes",
                { Type: QuestTargetType.Battle_start or QuestTargetType.Battle_count or QuestTargetType.Battle_reward }
                    when KeyOf(target) == ToTown => "way_battle",
                _ => null,
            },
        };

    /// <summary>The picture on the button that leads from the town to where the quest is done.</summary>
    public static string PictureOf(BaseQuestTarget target) =>
        target?.Type switch
        {
            QuestTargetType.Item_craft => "menu-craft",
            QuestTargetType.Item_equip
            or QuestTargetType.Item_equiped
            or QuestTargetType.Unit_level
            or QuestTargetType.Unit_star
            or QuestTargetType.Unit_rarity => "menu-heroes",
            QuestTargetType.Battle_start
            or QuestTargetType.Battle_win
            or QuestTargetType.Battle_lose
            or QuestTargetType.Battle_count
            or QuestTargetType.Battle_reward
            or QuestTargetType.Grind_battle_win
            or QuestTargetType.Tower_level => "menu-battle",
            QuestTargetType.Build_level => "menu-town",
            QuestTargetType.Item_sell or QuestTargetType.Get_citizen_gold => "coin",
            QuestTargetType.Buy_shop_item => "menu-shop",
            QuestTargetType.Clan_boss => "menu-clan",
            QuestTargetType.Level_up => "star",
            _ => "menu-quests",
        };
}
