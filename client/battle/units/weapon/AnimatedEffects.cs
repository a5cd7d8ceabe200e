namespace Korvo.Battle.Weapon;

using Korvo.Presentation;

/// <summary>The effects of a cast. Events in its animation start and stop them, by their names.</summary>
sealed class AnimatedEffects
{
    /// <summary>The effects that had loaded before their start event, by name.</summary>
    readonly Dictionary<string, ParticleSystemPoolMediator> _waitedForStartFX = [];

    /// <summary>The names of effects whose start event was raised before they had loaded.</summary>
    readonly List<string> _vfxEvents = [];

    /// <summary>Forgets the effects of the last cast, which are in their pools again, or in other use.</summary>
    public void Clear()
    {
        _vfxEvents.Clear();
        _waitedForStartFX.Clear();
    }

    /// <summary>Called when an effect has loaded. One without events starts at once.</summary>
    public void Add(ParticleSystemPoolMediator fx)
    {
        if (!fx.IsStartedFromAnimation)
        {
            fx.StartFx();
            return;
        }

        bool wasEventRaised = _vfxEvents.Remove(fx.Name);
        if (wasEventRaised)
            fx.StartFx();
        else
            _waitedForStartFX[fx.Name] = fx;
    }

    /// <param name="names">Separated by semicolons.</param>
    public void Start(string names)
    {
        foreach (string name in names.Split(';', StringSplitOptions.RemoveEmptyEntries))
        {
            if (_waitedForStartFX.TryGetValue(name, out var fx))
                fx.StartFx();
            else
                _vfxEvents.Add(name);
        }
    }

    /// <param name="names">Separated by semicolons.</param>
    public void Stop(string names)
    {
        foreach (string name in names.Split(';', StringSplitOptions.RemoveEmptyEntries))
        {
            if (_waitedForStartFX.TryGetValue(name, out var fx))
                fx.Stop();
            else
                _vfxEvents.Remove(name);
        }
    }
}
