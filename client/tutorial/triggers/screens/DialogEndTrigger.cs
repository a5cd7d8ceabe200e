namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>
/// Fires when a dialogue has ended. If a dialogue was already open when this step began, fires only when the player has
/// read that dialogue.
/// </summary>
public sealed class DialogEndTrigger : SignalTrigger<DialogEndSignal>
{
    DialogController _dialogController;
    DialogDTO _startedDialog;

    [Inject]
    void Construct(DialogController dialogController) => _dialogController = dialogController;

    protected override void OnEnter(Flow flow)
    {
        base.OnEnter(flow);
        _startedDialog = _dialogController.CurrentDialog;
    }

    protected override bool IsTriggered(DialogEndSignal signal) => !_dialogController.IsUnread(_startedDialog);
}
