namespace Korvo.Core.Content;

/// <summary>A component of an object that can be stored in a pool.</summary>
public interface IPoolReady
{
    /// <summary>Raised when the object returns to its pool.</summary>
    event Action<IPoolReady> ReturnToPoolSignal;

    /// <summary>Returns the object to its pool by raising <see cref="ReturnToPoolSignal"/>.</summary>
    void ReturnToPool();

    /// <summary>Called after the object has returned to its pool. Usually deactivates it.</summary>
    void OnDespawned();

    /// <summary>Called when the object is taken from its pool. Usually activates it.</summary>
    void OnSpawned();

    [Unused]
    long GetId();
    void SetId(long objectId);
}
