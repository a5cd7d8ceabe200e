namespace Korvo.Battle.Model;

/// <summary>The results of a hero or a spell in one round.</summary>
public abstract class BattleRoundLog : BattleLog, IComparable<BattleRoundLog>
{
    /// <summary>Counted from 1.</summary>
    public virtual int Round { get; set; }
    public virtual BattleLogType LogType { get; set; }

    /// <summary>Heroes come before spells.</summary>
    public virtual int CompareTo(BattleRoundLog other) => other == null ? 1 : other.LogType.CompareTo(LogType);
}
