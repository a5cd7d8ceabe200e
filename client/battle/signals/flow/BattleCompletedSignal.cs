namespace Korvo.Battle.Messenger;

/// <summary>The battle is over, and the result screens open.</summary>
public sealed class BattleCompletedSignal : IBattleSignal;
