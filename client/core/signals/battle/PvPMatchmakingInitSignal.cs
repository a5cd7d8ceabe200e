namespace Korvo.Core.Signals;

/// <summary>The player has requested a rated battle.</summary>
public sealed class PvPMatchmakingInitSignal : IGameSignal;
