namespace Korvo.Core.Content;

/// <summary>What a component must offer to live in a pool.</summary>
public interface IPoolReady
{
    /// <summary>The object goes back to its pool.</summary>
    event Action<IPoolReady> ReturnToPoolSignal;

    /// <summary>
    /// Raises <see cref="ReturnToPoolSignal"/> with the object itself: the one way back into the pool.
    /// </summary>
    void ReturnToPool();

    /// <summary>The object lies in its pool now; usually switches it off.</summary>
    void OnDespawned();

    /// <summary>The object leaves its pool to be used; usually switches it on.</summary>
    void OnSpawned();

    [Unused]
    long GetId();
    void SetId(long objectId);
}
