namespace Korvo.Battle.Model;

/// <summary>An entry of a battle's log.</summary>
public class BattleLog
{
    public int PlayerId { get; init; }
}
