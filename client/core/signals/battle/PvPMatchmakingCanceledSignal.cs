namespace Korvo.Core.Signals;

/// <summary>The search for an opponent was cancelled, or could not start.</summary>
public sealed class PvPMatchmakingCanceledSignal : IGameSignal;
