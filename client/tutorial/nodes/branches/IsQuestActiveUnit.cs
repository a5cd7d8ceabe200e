namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Quests;

/// <summary>Continues at Active if the player has the quest and has not completed it.</summary>
[Unused]
public sealed class IsQuestActiveUnit : ScriptNode
{
    /// <summary>The id of the quest's instance, such as @QuestId.</summary>
    ValueInput<string> QuestId;
    StepExit Active;
    StepExit NotActive;
    QuestData _questData;

    [Inject]
    void Construct(QuestData questData) => _questData = questData;

    protected override void Definition()
    {
        StepEntry("Enter", Enter);
        Active = StepExit(nameof(Active));
        NotActive = StepExit(nameof(NotActive));
        QuestId = ValueInput(nameof(QuestId), "");
    }

    StepExit Enter(Flow flow)
    {
        SceneServices.PrepareNode(this, flow);
        var quest = _questData.GetQuestById(flow.GetValue(QuestId));
        return quest is { IsCompleted: false } ? Active : NotActive;
    }
}
