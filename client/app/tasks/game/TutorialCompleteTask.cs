namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.Controllers;
using Korvo.Game.Quests;

/// <summary>Completes a tutorial's quest and takes its reward, as a step of a chain.</summary>
[Unused]
public sealed class TutorialCompleteTask(
    QuestController questController,
    QuestData questData,
    GameMessenger gameMessenger
) : BaseTask(gameMessenger)
{
    string _questId;

    /// <param name="questId">Of the player's own quest.</param>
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
                if (questData.GetQuestById(_questId) is { } quest)
                    questController.TakeQuestReward(quest.Id, quest.QuestId, TaskComplete);
            }
        );
    }
}
