namespace Korvo.Core.Signals;

/// <summary>The search for an opponent has started.</summary>
public sealed class PvPMatchmakingStartSignal : IGameSignal;
