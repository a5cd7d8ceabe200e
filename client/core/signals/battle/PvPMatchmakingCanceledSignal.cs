namespace Korvo.Core.Signals;

/// <summary>The search was cancelled or could not start.</summary>
public sealed class PvPMatchmakingCanceledSignal : IGameSignal;
