namespace Korvo.Core.Signals;

/// <summary>The search for an opponent has begun.</summary>
public sealed class PvPMatchmakingStartSignal : IGameSignal;
