namespace Korvo.Battle.Model;

/// <summary>An entry of a battle's log.</summary>
public abstract class BattleLog;
