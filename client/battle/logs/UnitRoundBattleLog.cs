namespace Korvo.Battle.Model;

using Korvo.Remote;

/// <summary>What a hero has dealt and taken in one round.</summary>
public sealed class UnitRoundBattleLog(UnitDeckSlotModel unit, BattleClientLogsModel.LogModel entry) : BattleLog
{
    public UnitDeckSlotModel Unit => unit;
    public int TotalDamageDealt => entry.TotalDamageDealt;
    public int TotalDamageGained => entry.TotalDamageGained;
    /// <summary>The share of his health that was left.</summary>
    public float UnitHP => (float)entry.UnitHp / Math.Max(entry.UnitMaxHp, 1);
}
