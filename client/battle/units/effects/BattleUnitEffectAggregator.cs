namespace Korvo.Battle.BattleUnit.Effects;

using Korvo.Engine;

/// <summary>The effects on a unit. They are removed when it dies.</summary>
[Unused]
public sealed class BattleUnitEffectAggregator(Lazy<IBattleUnit> ownerGetter) : IInitializable, ITickable
{
    readonly LinkedList<UnitEffect> _effects = [];

    public IBattleUnit BattleUnit => ownerGetter.Value;

    public void Initialize() =>
        BattleUnit.IsAlive.Subscribe(isAlive =>
        {
            if (!isAlive)
                ClearEffects();
        });

    /// <summary>Adds an effect. Returns false if the effect could not start.</summary>
    public bool AddEffect(UnitEffect effect)
    {
        if (!effect.Activate(this))
            return false;
        if (effect.LifeTime == EffectLifeTime.Instant)
            return true;
        _effects.AddLast(effect);
        effect.OnFinished += finished => _effects.Remove(finished);
        return true;
    }

    public void RemoveEffect(UnitEffect effect)
    {
        if (_effects.Remove(effect))
            effect.Finish();
    }

    /// <summary>
    /// Updates the effects. If one is removed during its update, those after it are only updated in the next frame.
    /// </summary>
    public void Tick()
    {
        for (var node = _effects.First; node != null; node = node.Next)
            node.Value.Update();
    }

    /// <summary>Removes all effects without finishing them.</summary>
    public void ClearEffects() => _effects.Clear();

    public T GetEffect<T>(Func<T, bool> predicate = null)
        where T : UnitEffect => GetEffects(predicate).FirstOrDefault();

    public IReadOnlyList<T> GetEffects<T>(Func<T, bool> predicate = null)
        where T : UnitEffect => [.. _effects.OfType<T>().Where(predicate ?? (_ => true))];

    public bool HasAny<T>(Func<T, bool> predicate = null)
        where T : UnitEffect => GetEffect(predicate) != null;
}
