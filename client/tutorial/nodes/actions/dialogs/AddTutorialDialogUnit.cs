/*
 * Builds a dialogue from the script's inputs and hands it to the dialogue controller together with
 * a mission's id. It only adds the dialogue and does not play it; the trigger stored in it tells
 * the moment.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Adds a dialogue to a mission, for a moment at which the mission itself has none.</summary>
[Unused]
public sealed class AddTutorialDialogUnit : TutorialUnit
{
    ValueInput<string> MissionId;
    ValueInput<string> DialogId;
    ValueInput<List<DialogPhraseDTO>> Phrases;
    ValueInput<DialogTrigger> DialogTrigger;
    DialogController _dialogController;

    [Inject]
    void Construct(DialogController dialogController) => _dialogController = dialogController;

    protected override void Definition()
    {
        base.Definition();
        MissionId = ValueInput(nameof(MissionId), "");
        DialogId = ValueInput(nameof(DialogId), "");
        // The type argument is written out because an empty collection expression has no type from
        // which it could be inferred.
        Phrases = ValueInput<List<DialogPhraseDTO>>(nameof(Phrases), []);
        // No default is declared here, unlike for the other inputs, so the moment has to come from
        // the script.
        DialogTrigger = ValueInput<DialogTrigger>(nameof(DialogTrigger));
    }

    protected override void InnerAction()
    {
        _dialogController.AddTutorialDialog(
            _flow.GetValue(MissionId),
            new()
            {
                Id = _flow.GetValue(DialogId),
                Phrases = _flow.GetValue(Phrases),
                IsSaveDisabledForThisDialog = true,
                Trigger = _flow.GetValue(DialogTrigger),
            }
        );
    }
}
