/*
 * Holds the values of one hit or heal and derives its display text and category from them on each
 * read.
 */
namespace Korvo.Battle.Model;

using Korvo.Core;

/// <summary>A hit in the battle log.</summary>
public sealed class AttackLog : BattleLog
{
    public enum BattleLogType
    {
        Melee,
        Range,
        Heal,
        Ability,
    }

    public string Time { get; init; }
    public string Attacker { get; init; }
    public string Target { get; init; }
    public int Damage { get; init; }
    public int Heal { get; init; }
    public int TargetHP { get; init; }
    public int TargetMaxHP { get; init; }

    [Unused]
    public string AttackType { get; init; }
    public bool IsDodge { get; init; }
    public string AbilityName { get; init; }

    /// <summary>
    /// A heal hides the damage: Heal 5 with Damage 3 gives a green "+5". With both at zero, the
    /// text is a red "-0".
    /// </summary>
    public string DamageStr => Heal >= 1 ? $"<color=green>+{Heal}</color>" : $"<color=red>-{Damage}</color>";
    /// <summary>
    /// A dodge replaces even a heal's amount, but the health still follows.
    /// </summary>
    public string Damage_HP => $"{(IsDodge ? "battle_log.miss".Translate() : DamageStr)} ({TargetHP} / {TargetMaxHP})";

    /// <summary>
    /// Healing is tested first, so a "melee" entry with Heal 5 counts as Heal. Null or unknown
    /// types become Ability.
    /// </summary>
    [Unused]
    public BattleLogType LogType =>
        AttackType switch
        {
            _ when Heal > 0 => BattleLogType.Heal,
            "melee" => BattleLogType.Melee,
            "range" => BattleLogType.Range,
            _ => BattleLogType.Ability,
        };
}
