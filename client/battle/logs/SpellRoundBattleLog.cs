namespace Korvo.Battle.Model;

using Korvo.Game.DTO;

/// <summary>The results of a spell in one round.</summary>
public sealed class SpellRoundBattleLog : BattleRoundLog
{
    public SpellItem spell { get; init; }
    public int TotalDamageDealt { get; init; }
    public int TargetCount { get; init; }
    public int UseCount { get; init; }
    public SpellLogType SpellLogType { get; init; }

    /// <summary>The number to show for this spell: either how many targets it has hit, or its damage.</summary>
    public int Achieved => SpellLogType == SpellLogType.TargetCount ? TargetCount : TotalDamageDealt;

    public override int CompareTo(BattleRoundLog other) =>
        other is SpellRoundBattleLog another
            ? StringComparer.CurrentCulture.Compare(spell.ItemNameLocalized, another.spell.ItemNameLocalized)
            : base.CompareTo(other);
}
