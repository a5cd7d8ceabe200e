namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Quests;

/// <summary>Goes on at Active while the player has a quest that is not done yet.</summary>
[Unused]
public sealed class IsQuestActiveUnit : ScriptNode
{
    /// <summary>The id of the player's own quest, as in @QuestId.</summary>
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
        SceneServices.Enter(this, flow);
        return _questData.GetQuestById(flow.GetValue(QuestId)) is { IsCompleted: false } ? Active : NotActive;
    }
}
