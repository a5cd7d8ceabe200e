/*
 * Compares the phrase id in each signal with the one from the script. The match is exact and
 * case-sensitive, and other phrases leave the node waiting.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Fires when this phrase of a dialogue begins.</summary>
[Unused]
public sealed class PlayDialogPhraseTrigger : SignalTrigger<PlayDialogPhraseSignal>
{
    ValueInput<string> DialogPhraseId;

    protected override void Definition()
    {
        base.Definition();
        DialogPhraseId = ValueInput(nameof(DialogPhraseId), "");
    }

    protected override bool IsTriggered(PlayDialogPhraseSignal signal) =>
        signal.PhraseId == _flow.GetValue(DialogPhraseId);
}
