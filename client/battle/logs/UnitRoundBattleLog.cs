namespace Korvo.Battle.Model;

/// <summary>The damage that a hero has dealt and taken in one round.</summary>
public sealed class UnitRoundBattleLog : BattleRoundLog
{
    public BaseDeckSlotModel Unit { get; init; }
    public int TotalDamageDealt { get; init; }
    public int TotalDamageGained { get; init; }

    /// <summary>The fraction of the hero's health that was left.</summary>
    public float UnitHP { get; init; }

    public override int CompareTo(BattleRoundLog other) =>
        other is UnitRoundBattleLog hero ? string.CompareOrdinal(Unit.Id, hero.Unit.Id) : base.CompareTo(other);
}
