namespace Korvo.Battle.BattleUnit.Effects;

/// <summary>A stun. A unit has only one at a time, whoever has cast it.</summary>
[Unused]
public sealed class StunEffect(float lifeTimeInterval, IAttackTarget caster)
    : UnitEffect(EffectLifeTime.Temporary, lifeTimeInterval, caster)
{
    protected override bool AllowActivate() => !Aggregator.HasAny<StunEffect>();
}
