namespace Korvo.Battle.BattleUnit.Effects;

/// <summary>A stun. A unit can have only one at a time, even if several casters stun it.</summary>
[Unused]
public sealed class StunEffect(float lifeTimeInterval, IAttackTarget caster)
    : UnitEffect(EffectLifeTime.Temporary, lifeTimeInterval, caster)
{
    protected override bool AllowActivate() => !Aggregator.HasAny<StunEffect>();
}
