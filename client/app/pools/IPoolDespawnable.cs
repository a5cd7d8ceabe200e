namespace Korvo.App;

/// <summary>A component that goes back to its pool when it has been shown.</summary>
public interface IPoolDespawnable
{
    /// <summary>Carries the object itself.</summary>
    event Action<IPoolDespawnable> ReturnToPoolSignal;

    /// <summary>Raises the signal.</summary>
    [Unused]
    void ReturnToPool();

    /// <summary>The pool has taken the object back; it hides itself now.</summary>
    void OnDespawned();
}
