namespace Korvo.UI;

using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>
/// The root component of a pooled object. Never destroy such an object: call <see cref="ReturnToPool"/> once instead.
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
