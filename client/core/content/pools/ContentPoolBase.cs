namespace Korvo.Core.Content;

using System.Numerics;
using Korvo.Engine;

/// <summary>A pool of objects that are used often. If none is free, a new one is loaded.</summary>
public abstract class ContentPoolBase<TComponent> : IDisposable
    where TComponent : Component, IPoolReady
{
    /// <summary>The position of new objects, far away from all cameras. The caller must move them.</summary>
    const float HiddenCoordinate = 10000;

    private protected readonly string _address;
    private protected readonly Transform _root;
    private protected bool _isDisposed;
    readonly List<ResourceTask<SceneObject>> _allLoadedObjects = [];
    readonly Stack<TComponent> _objects = [];
    int _lastFrame;
    int _loadingObjectsCount;

    /// <summary>
    /// A new object, while the callback for it is running. It already counts as free, because lists place all free
    /// elements in this callback.
    /// </summary>
    TComponent _unusedObject;

    private protected ContentPoolBase(string address, Transform root)
    {
        _address = address;
        _root = root;
    }

    private protected InstantiationParameters SpawnParameters =>
        new(new Vector3(HiddenCoordinate, HiddenCoordinate, _root ? _root.Position.Z : 0), Quaternion.Identity, _root);

    /// <summary>How many objects were requested in the frame of the last request. Nothing uses it yet.</summary>
    public int LoadedInFrame { get; private set; }

    public bool IsLoadingExist => _loadingObjectsCount > 0;

    public bool IsPoolHaveFreeObject
    {
        get
        {
            // Removes objects that were destroyed with their scene.
            while (_objects.TryPeek(out var top) && !top)
                _objects.Pop();
            return _unusedObject || _objects.Count > 0;
        }
    }

    public abstract TComponent GetObject();

    /// <summary>Returns null if no object is free.</summary>
    private protected TComponent TakeFreeObject()
    {
        if (!IsPoolHaveFreeObject)
            return null;
        if (_unusedObject)
        {
            var unused = _unusedObject;
            _unusedObject = null;
            return unused;
        }
        var free = _objects.Pop();
        free.OnSpawned();
        return free;
    }

    /// <summary>Passes a free object to the callback immediately, or a new one when it is loaded.</summary>
    /// <param name="onLoadComplete">
    /// Returns whether the object is used, even if the callback has taken it from the pool itself. If not, the object
    /// goes back to the pool.
    /// </param>
    /// <param name="onFailed">Called instead of the callback if the object cannot be loaded.</param>
    public void GetObjectAsync(Func<TComponent, bool> onLoadComplete, Action onFailed = null)
    {
        CountRequest();
        if (IsPoolHaveFreeObject)
        {
            Offer(TakeFreeObject(), onLoadComplete);
            return;
        }

        _loadingObjectsCount++;
        var task = ResourceManager.Instance.Instantiate(_address, SpawnParameters);
        _allLoadedObjects.Add(task);
        task.OnLoadComplete += _ => OnInstanceLoaded(task, onLoadComplete, onFailed);
    }

    void CountRequest()
    {
        bool isSameFrame = _lastFrame == Clock.FrameCount;
        LoadedInFrame = isSameFrame ? LoadedInFrame + 1 : 1;
        _lastFrame = Clock.FrameCount;
    }

    void OnInstanceLoaded(ResourceTask<SceneObject> task, Func<TComponent, bool> onLoadComplete, Action onFailed)
    {
        _loadingObjectsCount--;
        if (_isDisposed)
            return;
        if (!task.Handle.Result)
        {
            onFailed?.Invoke();
            return;
        }
        _unusedObject = RegisterInstance(task.Handle.Result);
        Offer(_unusedObject, onLoadComplete);
        _unusedObject = null;
    }

    /// <summary>Passes an object to the callback. If the object is not used, it goes back to the pool.</summary>
    static void Offer(TComponent item, Func<TComponent, bool> onLoadComplete)
    {
        bool isAccepted = onLoadComplete?.Invoke(item) == true;
        if (!isAccepted)
            item.ReturnToPool();
    }

    /// <summary>
    /// Connects a new instance with the pool. Adds the component for pools if the instance does not have it.
    /// </summary>
    private protected virtual TComponent RegisterInstance(SceneObject instance)
    {
        var item = GetPoolComponent(instance);
        item.ReturnToPoolSignal += Return;
        item.OnSpawned();
        return item;
    }

    private protected static TComponent GetPoolComponent(SceneObject instance) =>
        instance.GetComponent<TComponent>() ?? (TComponent)instance.AddComponent(typeof(TComponent));

    void Return(IPoolReady returningObject)
    {
        returningObject.OnDespawned();
        _objects.Push((TComponent)returningObject);
    }

    /// <summary>Destroys all loaded objects. Objects that are still loading are not delivered.</summary>
    public virtual void Dispose()
    {
        _isDisposed = true;
        foreach (var task in _allLoadedObjects)
            task.Release();
    }
}
