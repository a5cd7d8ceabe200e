namespace Korvo.Battle.Model;

/// <summary>An entry in the battle log.</summary>
public class BattleLog
{
    public int PlayerId { get; init; }
}
