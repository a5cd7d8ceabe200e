namespace Korvo.Battle.Model;

/// <summary>Whether an entry in the statistics of a battle is about a unit or a spell.</summary>
public enum BattleLogType
{
    Spell = 0,
    Unit = 1,
}
