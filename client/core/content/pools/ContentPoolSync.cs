namespace Korvo.Core.Content;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>A pool that loads its template once, and then returns objects immediately.</summary>
public sealed class ContentPoolSync<TComponent> : ContentPoolBase<TComponent>
    where TComponent : Component, IPoolReady
{
    readonly ResourceTask<Template> _initOperation;
    Template _template;

    public ContentPoolSync(ContentReference reference, Transform root, int initSize)
        : this(reference.AssetId, root, initSize) { }

    public ContentPoolSync(string address, Transform root, int initSize)
        : base(address, root)
    {
        _initOperation = ResourceManager.Instance.Load<Template>(address);
        _initOperation.OnLoadComplete += _ => Initialize(initSize);
    }

    /// <summary>Raised once when the template is loaded and the first objects exist.</summary>
    public event Action<ContentPoolSync<TComponent>> OnReady;

    /// <summary>Raised if the template cannot be loaded. The pool will never be ready.</summary>
    public event Action OnFailed;

    public bool IsReady => _template != null;

    void Initialize(int initSize)
    {
        if (_isDisposed)
            return;
        _template = _initOperation.Handle.Result;
        if (!IsReady)
        {
            VantorLog.LogError(
                LogCategory.RESOURCE_SYSTEM,
                $"The template of the pool \"{_address}\" could not be loaded"
            );
            OnFailed?.Invoke();
            return;
        }
        Prewarm(initSize);
        OnReady?.Invoke(this);
        OnReady = null;
    }

    void Prewarm(int initSize)
    {
        var made = new TComponent[Math.Max(0, initSize)];
        for (int i = 0; i < made.Length; i++)
            made[i] = GetObject();
        foreach (var item in made)
            item.ReturnToPool();
    }

    /// <summary>Returns a free object or a new one; null until the pool is ready.</summary>
    public override TComponent GetObject()
    {
        if (!IsReady)
            return null;
        return TakeFreeObject() ?? RegisterInstance(_template.Instantiate(new(_root)));
    }

    /// <summary>Stops creating objects. The existing objects are destroyed with their parent, not here.</summary>
    public override void Dispose()
    {
        _template = null;
        _initOperation.Release();
        base.Dispose();
    }
}
