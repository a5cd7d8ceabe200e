namespace Korvo.Core.Signals;

/// <summary>The server has saved the player's spell deck.</summary>
public sealed class DeckUpdateSignal : IGameSignal;
