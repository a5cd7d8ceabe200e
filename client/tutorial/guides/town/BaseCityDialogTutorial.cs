namespace Korvo.Tutorial;

using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Plays a dialogue when nothing else is open in the town, and ends with it.</summary>
public class BaseCityDialogTutorial : MainScreenTutorial
{
    protected override int Order => MainScreenOrder.Dialog;
    protected virtual DialogDTO _dialogDto => null;

    protected override void OnMainScreenFree() =>
        _dialogController.PlayDialog(_dialogDto, isPopup: true, Complete, isUnasked: true);

    /// <param name="phrases">
    /// The speaker and the text of each line. The first line is on the left, all others are on the right.
    /// </param>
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
                            characterId: "",
                            isAlly: true,
                            order: 0,
                            notSkipable: true,
                            characterScale: 1,
                            characterPositionOffset: default
                        )
                ),
            ],
        };
}
