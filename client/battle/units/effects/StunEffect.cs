namespace Korvo.Battle.BattleUnit.Effects;

/// <summary>A unit is stunned once, by whomever.</summary>
[Unused]
public sealed class StunEffect(float lifeTimeInterval, IAttackTarget caster)
    : UnitEffect(EffectLifeTime.Temporary, lifeTimeInterval, caster)
{
    protected override bool AllowActivate() => !Aggregator.HasAny<StunEffect>();
}
