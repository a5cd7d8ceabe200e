namespace Korvo.UI;

using System.Collections;
using Korvo.Core.Content;
using Korvo.Engine;
using Pool = Korvo.Core.Content.ContentPool<UICarouselPoolMediator>;

/// <summary>
/// A list that takes its elements from one pool for each template and gives them back instead of destroying them.
/// Missing ones are made two a frame, so that a long list stalls no frame.
/// </summary>
public abstract class PooledListDataView : AbstractPrefabSpawnerDataView
{
    /// <summary>
    /// How many more elements are made at once behind one that has come; the next comes in the next frame.
    /// </summary>
    const int MAX_OBJECTS_PER_FRAME = 1;

    /// <summary>How many elements one pass places from those that are free.</summary>
    protected const int MostInOnePass = 1001;

    /// <summary>An element, and the kind of thing that it was taken for.</summary>
    protected readonly record struct Placed(UICarouselPoolMediator Element, PrefabType Type);

    [Authored]
    Transform parent;
    protected PrefabsCollection _collection;

    [Authored("spawner")]
    string _spanwerName = "";

    [Unused]
    protected bool _useComplexDataTypeAlgorithm;

    /// <summary>
    /// The things of the last update; a copy, because models change their lists while elements are still on their way.
    /// </summary>
    protected readonly List<object> _carouselData = [];
    protected PrefabCollectionController _prefabCollectionController;
    protected bool _isAllLoaded;

    /// <summary>What this update has taken off the list. It may serve other things of the same kind.</summary>
    protected readonly List<Placed> _cachedItems = [];
    readonly ContentPoolCollection<UICarouselPoolMediator> _pools = new();
    readonly Dictionary<string, Pool> _loadedPools = [];
    readonly HashSet<Pool> _failedPools = [];
    Pool _defaultPool;
    Pool _deliveringPool;
    UICarouselPoolMediator _arrived;
    int _madeAtOnce;
    readonly ElementPlaces _elementPlaces;

    public override event Action OnCompleteUpdate;
    public override event Action<int, SceneObject> OnObjectAdded;
    public override event Action<int> OnObjectReserved;
    public override event Action<int, SceneObject> OnObjectRemoved;
    public override event Action<string, RectTransform> RegisterTransform;
    public override event Action<string> UnregisterTransform;

    protected PooledListDataView() => _elementPlaces = new(UpdateRectTransformName, UnregisterRectTransformName);

    [Inject]
    void Construct(PrefabCollectionController prefabCollectionController) =>
        _prefabCollectionController = prefabCollectionController;

    public override bool IsAllLoaded => _isAllLoaded;

    [Unused]
    public override PrefabsCollection GetPrefabsCollection() => _collection;

    /// <summary>Reads the list again.</summary>
    public void ForceRefresh() => UpdateData();

    protected override void Created()
    {
        _collection = _collection.OrNull() ?? Get<PrefabsCollection>();
        parent = parent.OrNull() ?? Transform;
        if (_collection.IsCollectionHaveDefaultPrefab)
            _defaultPool = new(_collection.DefaultPrefab.Prefab, parent);
        foreach (var entry in _collection.Prefabs)
            _loadedPools.Add(entry.DataType, PoolOf(entry.Prefab));
        base.Created();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _pools.Dispose();
        _defaultPool?.Dispose();
    }

    /// <summary>Templates that failed to load get another try with every new list.</summary>
    protected void TakeThings(IEnumerable things)
    {
        _elementPlaces.Withdraw();
        _carouselData.Clear();
        foreach (object thing in things)
            _carouselData.Add(thing);
        _failedPools.Clear();
    }

    protected PrefabType TypeOf(object item) =>
        item == null ? default : new(item.GetType(), _prefabCollectionController.GetVariantIndex(item));

    protected void Bind(UICarouselPoolMediator element, object item) =>
        element.SubDataViewModel.OrNull()?.SetData(item, DataName);

    protected virtual UICarouselPoolMediator TakeCached(PrefabType type)
    {
        for (int i = 0; i < _cachedItems.Count; i++)
        {
            var cached = _cachedItems[i];
            if (cached.Type != type)
                continue;
            _cachedItems.RemoveAt(i);
            return cached.Element;
        }
        return null;
    }

    // ---- pools ----

    protected Pool PoolOf(ContentReference template) => _pools.GetPool(template, parent);

    protected bool HasFailed(Pool pool) => _failedPools.Contains(pool);

    /// <summary>Null if nothing can show the thing: it is skipped then.</summary>
    protected Pool GetPoolByType(object item)
    {
        if (item == null)
            return null;
        string name = _prefabCollectionController.GetClassName(
            item,
            _useComplexDataTypeAlgorithm ? _collection.Prefabs : null
        );
        var pool =
            _loadedPools.GetValueOrDefault(name) ?? _loadedPools.GetValueOrDefault(item.GetType().Name) ?? _defaultPool;
        if (pool == null)
            DataViewLog.Error("Unknown dataType " + item.GetType().Name);
        return pool == null || HasFailed(pool) && !pool.IsPoolHaveFreeObject ? null : pool;
    }

    /// <summary>A free element of the pool, switched on; null if it has none.</summary>
    protected UICarouselPoolMediator TakeFree(Pool pool)
    {
        if (pool.GetObject() is not { } element)
            return null;
        if (element == _arrived)
            _arrived = null;
        element.Object.SetActive(true);
        return element;
    }

    /// <summary>
    /// Has the pool make one more element. Null if that takes until a later frame: <see cref="Fill"/> runs when it has
    /// come or failed.
    /// </summary>
    protected UICarouselPoolMediator Order(Pool pool)
    {
        if (pool == _deliveringPool && _madeAtOnce++ < MAX_OBJECTS_PER_FRAME && pool.MakeAtOnce() is { } element)
        {
            HookNames(element.Object);
            element.Object.SetActive(true);
            return element;
        }
        pool.GetObjectAsync(
            loaded => OnElementLoaded(pool, loaded),
            () =>
            {
                _failedPools.Add(pool);
                Fill();
            }
        );
        return null;
    }

    /// <summary>False sends the new element to its pool: the list may have become another one meanwhile.</summary>
    bool OnElementLoaded(Pool pool, UICarouselPoolMediator element)
    {
        HookNames(element.Object);
        _arrived = element;
        _deliveringPool = pool;
        _madeAtOnce = 0;
        try
        {
            Fill();
        }
        finally
        {
            _deliveringPool = null;
        }
        return _arrived == null;
    }

    /// <summary>Places what can be placed now, and orders what is missing next.</summary>
    protected abstract void Fill();

    // ---- telling others ----

    protected void RaiseAdded(int index, UICarouselPoolMediator element) =>
        Faults.Raise(OnObjectAdded, index, element.Object, Name);

    protected void RaiseReserved(int index) => Faults.Raise(OnObjectReserved, index, Name);

    protected void RaiseRemoved(int index, UICarouselPoolMediator element) =>
        Faults.Raise(OnObjectRemoved, index, element.Object, Name);

    protected void RaiseComplete()
    {
        _isAllLoaded = true;
        Faults.Raise(OnCompleteUpdate, Name);
        LoadComplete(this);
    }

    // ---- places known by name ----

    void HookNames(SceneObject element) =>
        _elementPlaces.Follow(element.Get<TransformDataView>(), element.GetDown<IPrefabSpawner>(false));

    void UpdateRectTransformName(string name, RectTransform transform)
    {
        if (_spanwerName != "")
            RegisterTransform?.Invoke($"{_spanwerName}_{name}", transform);
    }

    void UnregisterRectTransformName(string name) => UnregisterTransform?.Invoke($"{_spanwerName}_{name}");

    public override void ClearTransform()
    {
        _elementPlaces.Clear();
        RegisterTransform = null;
        UnregisterTransform = null;
    }
}
