namespace Korvo.App;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>A pool of template instances. It never gets smaller; the scene destroys the instances.</summary>
public abstract class ComponentPoolFactoryBase<T>
    where T : Component, IPoolDespawnable
{
    readonly Container _container;
    readonly Template _template;
    readonly Queue<T> _poolObjects;
    readonly Transform _parentTransform;

    /// <param name="startSize">The number of instances to create now, so that the first uses are fast.</param>
    protected ComponentPoolFactoryBase(Container container, Template template, int startSize, Transform parent)
    {
        _container = container;
        _template = template;
        _poolObjects = new(startSize);
        _parentTransform = parent;
        for (int i = 0; i < startSize; i++)
            _poolObjects.Enqueue(CreateInstance());
    }

    /// <summary>Returns an inactive instance: the free one that has waited longest, or a new one.</summary>
    protected T Take() => _poolObjects.TryDequeue(out var idle) ? idle : CreateInstance();

    T CreateInstance()
    {
        var instance = _template.Instantiate(new(_parentTransform) { Container = _container }).GetComponent<T>();
        instance.Object.SetActive(false); // A returned instance hides itself.
        instance.ReturnToPoolSignal += OnReturned;
        return instance;
    }

    void OnReturned(IPoolDespawnable returned)
    {
        if (returned is not T instance)
        {
            EngineConsole.WriteError($"{returned.GetType().Name} does not belong to the pool {GetType().Name}");
        }
        else if (!_poolObjects.Contains(instance))
        {
            // An instance that is returned twice must only be added once. Otherwise, two callers would get it.
            instance.OnDespawned();
            _poolObjects.Enqueue(instance);
        }
    }
}
