namespace Korvo.App;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Keeps copies of a template for what comes and goes many times a second. It never shrinks: the copies end with their
/// scene.
/// </summary>
public abstract class ComponentPoolFactoryBase<T>
    where T : Component, IPoolDespawnable
{
    readonly Container _container;
    readonly Template _template;
    readonly Queue<T> _poolObjects;
    readonly Transform _parentTransform;

    /// <param name="startSize">So many are made now, so that the first ones to be shown cost nothing.</param>
    protected ComponentPoolFactoryBase(Container container, Template template, int startSize, Transform parent)
    {
        _container = container;
        _template = template;
        _poolObjects = new(startSize);
        _parentTransform = parent;
        for (int i = 0; i < startSize; i++)
            _poolObjects.Enqueue(Make());
    }

    /// <summary>The one that has been idle longest, still switched off.</summary>
    protected T Take() => _poolObjects.TryDequeue(out var idle) ? idle : Make();

    T Make()
    {
        var instance = _template.Instantiate(new(_parentTransform) { Container = _container }).Get<T>();
        instance.Object.SetActive(false);
        instance.ReturnToPoolSignal += TakeBack;
        return instance;
    }

    void TakeBack(IPoolDespawnable returned)
    {
        if (returned is not T instance)
        {
            EngineConsole.WriteError($"{GetType().Name} cannot take back a {returned.GetType().Name}");
        }
        else if (!_poolObjects.Contains(instance))
        {
            // One that returns twice must not be handed to two users.
            instance.OnDespawned();
            _poolObjects.Enqueue(instance);
        }
    }
}
