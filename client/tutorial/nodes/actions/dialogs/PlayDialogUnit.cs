/*
 * Builds a dialogue from five of its inputs and starts it through the dialogue controller. The
 * sixth, IsPopup, is not part of the dialogue but is passed beside it and selects how the dialogue
 * is shown.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Plays a dialogue, either in a popup or on its own screen.</summary>
public sealed class PlayDialogUnit : TutorialUnit
{
    ValueInput<string> DialogId;
    ValueInput<List<DialogPhraseDTO>> Phrases;
    ValueInput<bool> IsPopup;
    ValueInput<string> BackgroundId;
    ValueInput<bool> IsNeedFadeOut;
    ValueInput<bool> IsNeedFadeIn;
    DialogController _dialogController;

    [Inject]
    void Construct(DialogController dialogController) => _dialogController = dialogController;

    protected override void Definition()
    {
        base.Definition();
        DialogId = ValueInput(nameof(DialogId), "");
        Phrases = ValueInput<List<DialogPhraseDTO>>(nameof(Phrases), []);
        // A script that leaves this input alone gets the popup and has to set false for the
        // separate screen.
        IsPopup = ValueInput(nameof(IsPopup), true);
        BackgroundId = ValueInput(nameof(BackgroundId), "");
        IsNeedFadeOut = ValueInput(nameof(IsNeedFadeOut), false);
        IsNeedFadeIn = ValueInput(nameof(IsNeedFadeIn), false);
    }

    protected override void InnerAction()
    {
        // The null waitCallback means that this step gets no notice through it, so a script that
        // must wait for the dialogue needs another means.
        _dialogController.PlayDialog(
            new()
            {
                Id = _flow.GetValue(DialogId),
                Phrases = _flow.GetValue(Phrases),
                BackgroundId = _flow.GetValue(BackgroundId),
                IsNeedFadeOut = _flow.GetValue(IsNeedFadeOut),
                IsNeedFadeIn = _flow.GetValue(IsNeedFadeIn),
            },
            _flow.GetValue(IsPopup),
            waitCallback: null
        );
    }
}
