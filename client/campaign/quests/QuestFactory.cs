/*
 * Maps a quest type to one of three injected factories, each resolved only when it is first
 * needed.
 */
namespace Korvo.Game.Quests;

using Korvo.Game.DTO;

/// <summary>Creates the quest object for a quest type.</summary>
public sealed class QuestFactory(
    Lazy<BaseQuest.Factory> quests,
    Lazy<DailyRewardQuest.DailyRewardFactory> dailyRewardQuests,
    Lazy<TutorialQuest.TutorialQuestFactory> tutorialQuests
)
{
    /// <summary>
    /// A type without a case of its own becomes a plain BaseQuest instead of failing.
    /// </summary>
    public BaseQuest CreateQuest(QuestType type) =>
        type switch
        {
            QuestType.Tutorial => tutorialQuests.Value.Create(),
            QuestType.Daily_reward => dailyRewardQuests.Value.Create(),
            _ => quests.Value.Create(),
        };
}
