namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.Controllers;
using Korvo.Game.Quests;

/// <summary>Completes the quest of a tutorial, and collects its reward.</summary>
[Unused]
public sealed class TutorialCompleteTask(
    QuestController questController,
    QuestData questData,
    GameMessenger gameMessenger
) : BaseTask(gameMessenger)
{
    string _questId;

    /// <param name="questId">The id of the player's quest, not of its template.</param>
    public TutorialCompleteTask Init(string questId)
    {
        _questId = questId;
        return this;
    }

    public override void Start()
    {
        base.Start();
        questController.CompleteQuestFromClient(
            _questId,
            _ =>
            {
                // The task ends when the reward is collected. If there is no quest, it never ends.
                if (questData.GetQuestById(_questId) is { } quest)
                    questController.TakeQuestReward(quest.Id, quest.QuestId, TaskComplete);
            }
        );
    }
}
