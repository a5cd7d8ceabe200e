namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>Plays sound events. Each event has its own pool of instances.</summary>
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

    /// <summary>Removes the sounds whose banks were unloaded.</summary>
    public void Cleanup()
    {
        foreach (var pool in _pools.Values)
            pool.Cleanup();
    }
}
