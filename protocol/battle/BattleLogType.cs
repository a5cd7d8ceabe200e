namespace Korvo.Battle.Model;

/// <summary>What a line of the battle's statistics is about.</summary>
public enum BattleLogType
{
    Spell = 0,
    Unit = 1,
}
