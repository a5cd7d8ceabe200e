namespace Korvo.Battle.Messenger;

/// <summary>The player has placed his heroes and asks for the fight.</summary>
public sealed class BattleTryStartBattle : IBattleSignal;
