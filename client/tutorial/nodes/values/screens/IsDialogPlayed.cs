namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.UI;

/// <summary>Whether a dialogue has been played. Always false, because the game does not store this.</summary>
[Unused]
public sealed class IsDialogPlayed : TutorialDataUnit
{
    ValueInput<string> DialogId;
    DialogController _dialogController;

    [Inject]
    void Construct(DialogController dialogController) => _dialogController = dialogController;

    protected override void Definition()
    {
        DialogId = ValueInput(nameof(DialogId), "");
        CreateInjectedOutput(
            "IsBattle",
            flow =>
            {
                string dialog = flow.GetValue(DialogId);
                if (dialog != "")
                    return _dialogController.IsDialogWasPlayed(dialog);
                VantorLog.LogError(LogCategory.TUTORIAL, "Need to fil dialog id");
                return false;
            }
        );
    }
}
