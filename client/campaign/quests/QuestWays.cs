namespace Korvo.Game.Quests;

using Korvo.Game.DTO.Quests;

/// <summary>What the button says that leads to where a quest is done.</summary>
static class QuestWays
{
    /// <summary>What has no screen of its own begins in the town.</summary>
    public static string KeyOf(BaseQuestTarget target) =>
        target is null or UpgradeUnitQuest or CompletedQuest || target.GetType() == typeof(BaseQuestTarget) ? "quests.to_town" : "quests.go";
}
