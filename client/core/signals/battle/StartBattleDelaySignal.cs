namespace Korvo.Core.Signals;

/// <summary>The battle camera begins. Raised as null.</summary>
public sealed class StartBattleDelaySignal : IGameSignal;
