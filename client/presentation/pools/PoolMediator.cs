namespace Korvo.UI;

using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>
/// Stands on the root of a pooled object, between it and its pool. The object never destroys itself: it asks to be
/// taken back, once.
/// </summary>
public abstract class PoolMediator : Component, IPoolReady
{
    long _instanceId;

    public event Action<IPoolReady> ReturnToPoolSignal;

    public virtual void ReturnToPool() => ReturnToPoolSignal?.Invoke(this);

    public abstract void OnDespawned();
    public abstract void OnSpawned();

    public long GetId() => _instanceId;

    public void SetId(long objectId) => _instanceId = objectId;
}
