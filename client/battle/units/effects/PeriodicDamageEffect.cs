/*
 * Keeps the time of the next tick, and allows one such effect per caster on a unit.
 */
namespace Korvo.Battle.BattleUnit.Effects;

using Korvo.Engine;

/// <summary>Tracks the interval of a caster's periodic damage. The server calculates the damage.</summary>
[Unused]
public sealed class PeriodicDamageEffect(int damage, float damagePeriod, IAttackTarget caster, float lifeTimeInterval)
    : UnitEffect(EffectLifeTime.Temporary, lifeTimeInterval, caster)
{
    public int Damage => damage;

    public double NextTick { get; private set; }

    protected override bool AllowActivate() =>
        !Aggregator.HasAny<PeriodicDamageEffect>(other => other.Caster == Caster);

    protected override void StartWork() => NextTick = Clock.Time + damagePeriod;

    protected override void UpdateWork()
    {
        // Adds to the planned time, so late frames cause no drift: with a period of 2 and a tick
        // due at 12, a frame at 12.3 gives 14.
        if (Clock.Time >= NextTick)
            NextTick += damagePeriod;
    }
}
