namespace Korvo.Battle.Model;

using Korvo.Core;

/// <summary>The heading of a round in the battle log.</summary>
public sealed class RoundLog(int round) : BattleLog
{
    /// <summary>Counted from 1.</summary>
    public int Round => round;
    public bool IsSelected { get; set; }
    public string RoundStr => $"{"Log_Round".Translate()} {round}";
}
