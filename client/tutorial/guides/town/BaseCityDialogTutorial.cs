namespace Korvo.Tutorial;

using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Plays a dialogue when the town is idle, and ends with it.</summary>
public class BaseCityDialogTutorial : MainScreenTutorial
{
    protected override int Order => MainScreenOrder.Dialog;
    protected virtual DialogDTO _dialogDto => null;

    protected override void OnMainScreen() => _dialogController.PlayDialog(_dialogDto, true, Complete);

    /// <param name="phrases">Who speaks, and what. The first stands at the left, the others at the right.</param>
    protected static DialogDTO Dialog(params (string Who, string What)[] phrases) =>
        new()
        {
            Phrases =
            [
                .. phrases.Select(
                    (phrase, i) =>
                        new DialogPhraseDTO(
                            phrase.What,
                            i == 0 ? CharacterPositionType.left : CharacterPositionType.right,
                            phrase.Who,
                            "",
                            true,
                            0,
                            true,
                            1,
                            default
                        )
                ),
            ],
        };
}
