namespace Korvo.Core.Signals;

/// <summary>The player's data was updated by the server.</summary>
public sealed class PlayerDataUpdateSignal : IGameSignal;
