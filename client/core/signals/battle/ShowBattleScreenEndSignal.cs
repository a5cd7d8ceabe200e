namespace Korvo.Core.Signals;

/// <summary>The opening animation of the battle screen has ended.</summary>
public sealed class ShowBattleScreenEndSignal : IGameSignal;
