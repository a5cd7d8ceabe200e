namespace Korvo.Core.Signals;

/// <summary>The player wants to cancel the search for an opponent.</summary>
public sealed class PvPMatchmakingTryCancelSignal : IGameSignal;
