namespace Korvo.Core.Signals;

/// <summary>The player model was refilled from the server.</summary>
public sealed class PlayerDataUpdateSignal : IGameSignal;
