namespace Korvo.Core.Signals;

/// <summary>A rated battle was asked for.</summary>
public sealed class PvPMatchmakingInitSignal : IGameSignal;
