namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>A pool that loads new objects when they are needed.</summary>
public sealed class ContentPool<TComponent> : ContentPoolBase<TComponent>
    where TComponent : Component, IPoolReady
{
    /// <summary>
    /// Shared by all pools of this component, because a battle identifies effects from several pools by their ids.
    /// </summary>
    static long _idGenerator;

    readonly List<SceneObject> _immediateInstances = [];
    ResourceTask<Template> _template;

    public ContentPool(string address, Transform root)
        : base(address, root) { }

    public ContentPool(ContentReference reference, Transform root)
        : base(reference.AssetId, root) { }

    public void Prewarm(int initSize)
    {
        for (int i = 0; i < initSize; i++)
            GetObjectAsync(onLoadComplete: null); // Without a callback, the new object goes to the pool.
    }

    /// <summary>Returns a free object, or null if a new one must first be loaded.</summary>
    public override TComponent GetObject() => TakeFreeObject();

    /// <summary>
    /// Creates an object immediately, even if one is free. The first calls return null, until the template is loaded.
    /// </summary>
    public TComponent CreateImmediately()
    {
        _template ??= ResourceManager.Instance.Load<Template>(_address);
        if (_template.Handle.Result is not { } template)
            return null;
        var instance = template.Instantiate(SpawnParameters);
        _immediateInstances.Add(instance);
        return RegisterInstance(instance);
    }

    public override void Dispose()
    {
        base.Dispose();
        foreach (var instance in _immediateInstances)
            instance.OrNull()?.Destroy();
        _template?.Release();
    }

    private protected override TComponent RegisterInstance(SceneObject instance)
    {
        GetPoolComponent(instance).SetId(_idGenerator++);
        return base.RegisterInstance(instance);
    }
}
