/*
 * Builds a dialogue from nothing but an id and a list of phrases and gives it to PlayDialogHint of
 * the controller. The background and the fades, which PlayDialogUnit takes from its inputs, are
 * not set here.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Plays a dialogue as a hint, which does not interrupt the player.</summary>
public sealed class PlayDialogHintUnit : TutorialUnit
{
    ValueInput<string> DialogId;
    ValueInput<List<DialogPhraseDTO>> Phrases;
    DialogController _dialogController;

    [Inject]
    void Construct(DialogController dialogController) => _dialogController = dialogController;

    protected override void Definition()
    {
        base.Definition();
        DialogId = ValueInput(nameof(DialogId), "");
        Phrases = ValueInput<List<DialogPhraseDTO>>(nameof(Phrases), []);
    }

    protected override void InnerAction() =>
        _dialogController.PlayDialogHint(new() { Id = _flow.GetValue(DialogId), Phrases = _flow.GetValue(Phrases) });
}
