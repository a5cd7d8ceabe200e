namespace Korvo.Battle.Messenger;

/// <summary>A card has come, gone or changed.</summary>
public sealed class DeckUpdated : IBattleSignal;
