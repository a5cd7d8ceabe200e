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
        // Scripts know the output by this name, although it has nothing to do with battles.
        CreateInjectedOutput(
            "IsBattle",
            flow =>
            {
                string dialogId = flow.GetValue(DialogId);
                if (dialogId != "")
                    return _dialogController.IsDialogWasPlayed(dialogId);

                VantorLog.LogError(LogCategory.TUTORIAL, "Need to fil dialog id");
                return false;
            }
        );
    }
}
