namespace Korvo.Battle.BattleUnit.Effects;

/// <summary>A unit can have only one stun at a time, even from different casters.</summary>
[Unused]
public sealed class StunEffect(float lifeTimeInterval, IAttackTarget caster)
    : UnitEffect(EffectLifeTime.Temporary, lifeTimeInterval, caster)
{
    protected override bool AllowActivate() => !Aggregator.HasAny<StunEffect>();
}
