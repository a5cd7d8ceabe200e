namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>Plays events, each from a pool of its own.</summary>
public sealed class EventsPlayer
{
    readonly Dictionary<EventReference, EventsPool> _pools = [];

    public void Play(
        EventReference eventReference,
        Transform transform,
        PlayParameter parameter,
        bool isTrackingEnabled,
        AudioEventInstanceWrapper wrapper
    )
    {
        if (!_pools.TryGetValue(eventReference, out var pool))
        {
            pool = new(eventReference);
            _pools[eventReference] = pool;
        }
        pool.Play(transform, parameter, isTrackingEnabled, wrapper);
    }

    /// <summary>Forgets the sounds of banks that were unloaded.</summary>
    public void Cleanup()
    {
        foreach (var pool in _pools.Values)
            pool.Cleanup();
    }
}
