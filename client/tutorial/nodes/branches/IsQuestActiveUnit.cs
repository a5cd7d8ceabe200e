namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Quests;

/// <summary>Continues at Active if the player has the quest and has not completed it.</summary>
[Unused]
public sealed class IsQuestActiveUnit : ScriptNode
{
    /// <summary>The id of the quest's instance, such as @QuestId.</summary>
    ValueInput<string> QuestId;
    ControlOutput Active;
    ControlOutput NotActive;
    QuestData _questData;

    [Inject]
    void Construct(QuestData questData) => _questData = questData;

    protected override void Definition()
    {
        ControlInput("Enter", Enter);
        Active = ControlOutput(nameof(Active));
        NotActive = ControlOutput(nameof(NotActive));
        QuestId = ValueInput(nameof(QuestId), "");
    }

    ControlOutput Enter(Flow flow)
    {
        SceneServices.PrepareNode(this, flow);
        var quest = _questData.GetQuestById(flow.GetValue(QuestId));
        return quest is { IsCompleted: false } ? Active : NotActive;
    }
}
