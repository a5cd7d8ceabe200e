namespace Korvo.Core.Signals;

/// <summary>The camera movement at the start of a battle begins. Subscribers receive null.</summary>
public sealed class StartBattleDelaySignal : IGameSignal;
