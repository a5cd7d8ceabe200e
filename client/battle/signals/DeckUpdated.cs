namespace Korvo.Battle.Messenger;

/// <summary>A card was added, removed or changed.</summary>
public sealed class DeckUpdated : IBattleSignal;
