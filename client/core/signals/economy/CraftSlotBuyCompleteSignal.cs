namespace Korvo.Core.Signals;

/// <summary>A craft slot was bought.</summary>
public sealed class CraftSlotBuyCompleteSignal : IGameSignal;
