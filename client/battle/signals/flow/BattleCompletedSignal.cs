namespace Korvo.Battle.Messenger;

/// <summary>The result screens take over.</summary>
public sealed class BattleCompletedSignal : IBattleSignal;
