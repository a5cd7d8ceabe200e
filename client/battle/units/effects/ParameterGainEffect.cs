/*
 * Describes a temporary gain in one characteristic, and uses the unit's aggregator to keep the
 * same caster from stacking it.
 */
namespace Korvo.Battle.BattleUnit.Effects;

using Korvo.Logging;

public enum EffectParameter
{
    None,
    Health,
    MaxHealth,
    MoveSpeed,
    HitDamage,
    AttackFrequency,
    AttackRange,
    Armor,
    ArmorPiercing,
}

/// <summary>Records that a caster has increased a characteristic. The server calculates the values.</summary>
[Unused]
public sealed class ParameterGainEffect : UnitEffect
{
    public ParameterGainEffect(EffectParameter parameter, float gain, IAttackTarget caster, float lifeTimeInterval)
        : base(EffectLifeTime.Temporary, lifeTimeInterval, caster)
    {
        if (parameter == EffectParameter.Health)
        {
            VantorLog.LogError(
                LogCategory.BATTLE,
                "ParameterGainEffect: health change must be performed via IBattleUnit.TakeDamage()"
            );
            // ChangedParameter stays None and Gain stays 0, but the object still exists and can be
            // passed to an aggregator.
            return; // This effect changes nothing.
        }

        ChangedParameter = parameter;
        Gain = gain;
    }

    public EffectParameter ChangedParameter { get; }

    public float Gain { get; }

    /// <summary>
    /// Both parameter and caster must match for a refusal: a second Armor gain from one caster is
    /// refused, but one from another caster is not.
    /// </summary>
    protected override bool AllowActivate() =>
        !Aggregator.HasAny<ParameterGainEffect>(other =>
            other.ChangedParameter == ChangedParameter && other.Caster == Caster
        );
}
