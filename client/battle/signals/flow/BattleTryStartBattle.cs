namespace Korvo.Battle.Messenger;

/// <summary>The player has placed his heroes and wants to start the fight.</summary>
public sealed class BattleTryStartBattle : IBattleSignal;
