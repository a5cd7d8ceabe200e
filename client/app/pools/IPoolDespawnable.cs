namespace Korvo.App;

/// <summary>A component that returns to its pool when it is no longer needed.</summary>
public interface IPoolDespawnable
{
    /// <summary>Raised with the component itself, to return it to the pool.</summary>
    event Action<IPoolDespawnable> ReturnToPoolSignal;

    [Unused]
    void ReturnToPool();

    /// <summary>Called when the component has returned to the pool. It must hide itself.</summary>
    void OnDespawned();
}
