namespace Korvo.Core.Signals;

/// <summary>The player wants to stop the search.</summary>
public sealed class PvPMatchmakingTryCancelSignal : IGameSignal;
