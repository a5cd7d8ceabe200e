namespace Korvo.Core.Signals;

/// <summary>The opening of the battle screen is over.</summary>
public sealed class ShowBattleScreenEndSignal : IGameSignal;
