/*
 * Raises a TutorialCompleteSignal when the flow reaches this node. Definition must have created
 * the QuestId input first, because InnerAction reads its value from the flow only at that moment.
 */
namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Reports that the tutorial is completed: "TutorialComplete @QuestId".</summary>
public sealed class TutorialCompleteUnit : TutorialUnit
{
    ValueInput<string> QuestId;
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    protected override void Definition()
    {
        base.Definition();
        QuestId = ValueInput(nameof(QuestId), "");
    }

    protected override void InnerAction() =>
        _gameMessenger.RaiseEvent(new TutorialCompleteSignal(_flow.GetValue(QuestId)));
}
