namespace Korvo.Battle.UI;

using Korvo.App;
using Korvo.Engine;

/// <summary>A number over a fighter, out of a pool.</summary>
public abstract class FloatingNumber : Component, IPoolFactoryReady<RectTransform>
{
    protected Label _text;
    Transform _poolParent;

    public event Action<IPoolDespawnable> ReturnToPoolSignal;

    public void OnSpawned(RectTransform parent)
    {
        _poolParent = Transform.Parent;
        Transform.SetParent(parent, keepWorld: false);
    }

    public void ReturnToPool() => ReturnToPoolSignal?.Invoke(this);

    public virtual void OnDespawned()
    {
        Object.SetActive(false);
        Transform.SetParent(_poolParent, keepWorld: false);
    }
}
