namespace Korvo.Core.Signals;

/// <summary>A dialogue has come to this phrase.</summary>
public sealed class PlayDialogPhraseSignal(string phraseId) : IGameSignal
{
    public readonly string PhraseId = phraseId;
}
