namespace Korvo.Core.Signals;

/// <summary>A dialogue shows its next phrase.</summary>
public sealed class PlayDialogPhraseSignal(string phraseId) : IGameSignal
{
    public readonly string PhraseId = phraseId;
}
