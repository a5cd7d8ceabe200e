/*
 * Calls EndDialog on the injected controller; there is no input, so the script cannot choose which
 * dialogue ends.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Ends the current dialogue.</summary>
public sealed class SkipDialogUnit : TutorialUnit
{
    DialogController _dialogController;

    [Inject]
    void Construct(DialogController dialogController) => _dialogController = dialogController;

    protected override void InnerAction() => _dialogController.EndDialog();
}
