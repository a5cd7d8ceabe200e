namespace Korvo.Battle.BattleUnit.Effects;

using Korvo.Engine;

/// <summary>
/// How long an effect lasts. Instant effects are applied once and not stored. Constant and temporary ones do not differ:
/// both end after their interval.
/// </summary>
public enum EffectLifeTime
{
    Constant,
    Temporary,
    Instant,
}

/// <summary>The base of the effects that a unit can have for a while. Times are in seconds of game time.</summary>
[Unused]
public abstract class UnitEffect(EffectLifeTime lifeTime, float lifeTimeInterval, IAttackTarget caster)
{
    double _stopTime;

    public event Action<UnitEffect> OnFinished;

    public EffectLifeTime LifeTime => lifeTime;

    public IAttackTarget Caster => caster;

    protected BattleUnitEffectAggregator Aggregator { get; private set; }

    public bool Activate(BattleUnitEffectAggregator aggregator)
    {
        Aggregator = aggregator;
        if (!AllowActivate())
            return false;
        _stopTime = Clock.Time + lifeTimeInterval;
        StartWork();
        return true;
    }

    public void Update()
    {
        UpdateWork();
        if (Clock.Time > _stopTime)
            Finish();
    }

    public void Finish()
    {
        FinishWork();
        OnFinished?.Invoke(this);
        OnFinished = null;
    }

    protected virtual bool AllowActivate() => true;

    protected virtual void StartWork() { }

    protected virtual void UpdateWork() { }

    protected virtual void FinishWork() { }
}
