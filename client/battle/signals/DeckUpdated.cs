namespace Korvo.Battle.Messenger;

/// <summary>A card in the player's deck was added, removed or changed.</summary>
public sealed class DeckUpdated : IBattleSignal;
