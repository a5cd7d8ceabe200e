/*
 * Gathers the text, speaker and display settings of one dialogue line from its inputs and builds a
 * new DialogPhraseDTO from them whenever the output callback runs.
 */
namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>Creates a line of a dialogue. Scripts can write "SPEAKER:KEY".</summary>
public sealed class NewDialogPhraseUnit : TutorialDataUnit
{
    [RefersTo(RefersToAttribute.Text)]
    ValueInput<string> Content;

    [RefersTo(RefersToAttribute.Text)]
    ValueInput<string> CharacterName;

    [RefersTo(RefersToAttribute.Address)]
    ValueInput<string> CharacterId;
    ValueInput<CharacterPositionType> CharacterPosition;
    ValueInput<bool> IsAlly;
    ValueInput<bool> NotSkipable;
    ValueInput<float> CharacterScale;
    ValueInput<Vector2> CharacterPositionOffset;

    protected override void Definition()
    {
        Content = ValueInput(nameof(Content), "");
        CharacterName = ValueInput(nameof(CharacterName), "");
        CharacterId = ValueInput(nameof(CharacterId), "");
        // With the defaults from here on, a script that sets only the texts gets an ally on the
        // left at scale 1.
        CharacterPosition = ValueInput(nameof(CharacterPosition), CharacterPositionType.left);
        IsAlly = ValueInput(nameof(IsAlly), true);
        NotSkipable = ValueInput(nameof(NotSkipable), false);
        CharacterScale = ValueInput(nameof(CharacterScale), 1f);
        CharacterPositionOffset = ValueInput<Vector2>(nameof(CharacterPositionOffset));
        // The arguments follow the constructor's order, not that of the fields: position comes
        // before name and id. Name and id are both strings, so swapping them would still compile.
        // The order is 0 for each phrase and says nothing about its place in a dialogue.
        ValueOutput(
            "DialogPhrase",
            flow => new DialogPhraseDTO(
                flow.GetValue(Content),
                flow.GetValue(CharacterPosition),
                flow.GetValue(CharacterName),
                flow.GetValue(CharacterId),
                flow.GetValue(IsAlly),
                order: 0,
                flow.GetValue(NotSkipable),
                flow.GetValue(CharacterScale),
                flow.GetValue(CharacterPositionOffset)
            )
        );
    }
}
