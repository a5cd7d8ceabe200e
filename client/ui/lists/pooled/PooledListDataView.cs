namespace Korvo.UI;

using System.Collections;
using Korvo.Core.Content;
using Korvo.Engine;
using Pool = Korvo.Core.Content.ContentPool<UICarouselPoolMediator>;

/// <summary>
/// Base class of the lists that reuse their elements. Each template has a pool. Missing elements are created two per
/// frame, so that a long list does not block a frame.
/// </summary>
/// <remarks>
/// <see cref="PlaceElements"/> takes the free elements of the pools, and requests the next missing one. When that has
/// loaded, its pool offers it like a free one, and PlaceElements continues.
/// </remarks>
public abstract class PooledListDataView : AbstractPrefabSpawnerDataView
{
    /// <summary>If an element has loaded in this frame, how many more can be created in the same frame.</summary>
    const int MAX_OBJECTS_PER_FRAME = 1;

    /// <summary>The maximum number of available elements that are placed in one call. No list needs more.</summary>
    protected const int MaxPerPass = 1001;

    /// <summary>An element, and the type of object for which it was taken from its pool.</summary>
    protected readonly record struct Placed(UICarouselPoolMediator Element, PrefabType Type);

    /// <summary>An element that has just loaded.</summary>
    sealed class Delivery(Pool pool, UICarouselPoolMediator element)
    {
        public Pool Pool => pool;
        public UICarouselPoolMediator Element => element;
        public bool IsTaken;

        /// <summary>How many other elements were created in the same frame.</summary>
        public int CreatedCount;
    }

    [Authored]
    Transform parent;
    protected PrefabsCollection _collection;

    /// <summary>
    /// The objects of the list. They are copied, because models can change their lists while elements are still
    /// loading.
    /// </summary>
    protected readonly List<object> _carouselData = [];
    protected bool _isAllLoaded;

    /// <summary>
    /// The elements that this update has removed from the list. They can be reused for other objects of the same type.
    /// </summary>
    protected readonly List<Placed> _cachedItems = [];
    readonly ContentPoolCollection<UICarouselPoolMediator> _pools = new();

    /// <summary>The pools by the DataType of the entries in the collection.</summary>
    readonly Dictionary<string, Pool> _loadedPools = [];
    readonly HashSet<Pool> _failedPools = [];
    Pool _defaultPool;

    /// <summary>Null, except while <see cref="PlaceElements"/> runs for an element that has loaded.</summary>
    Delivery _delivery;

    public override bool IsAllLoaded => _isAllLoaded;

    [Unused]
    public override PrefabsCollection GetPrefabsCollection() => _collection;

    /// <summary>Reads the list again.</summary>
    public void ForceRefresh() => UpdateData();

    protected override void Created()
    {
        _collection = _collection.OrNull() ?? GetComponent<PrefabsCollection>();
        parent = parent.OrNull() ?? Transform;
        if (_collection.IsCollectionHaveDefaultPrefab)
            _defaultPool = new(_collection.DefaultPrefab.Prefab, parent);
        foreach (var entry in _collection.Prefabs)
            _loadedPools.Add(entry.DataType, GetPool(entry.Prefab));
        base.Created();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _pools.Dispose();
        _defaultPool?.Dispose();
    }

    /// <summary>Copies the objects of the new list. Templates that have failed to load will be tried again.</summary>
    protected void SetItems(IEnumerable items)
    {
        _elementPlaces.UnregisterNames();
        _carouselData.Clear();
        foreach (object thing in items)
            _carouselData.Add(thing);
        _failedPools.Clear();
    }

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

    protected Pool GetPool(ContentReference template) => _pools.GetPool(template, parent);

    protected bool HasFailed(Pool pool) => _failedPools.Contains(pool);

    /// <summary>Returns null if no template can show the object. The object is then skipped.</summary>
    protected Pool GetPoolByType(object item)
    {
        if (item == null)
            return null;

        var entry = _collection.FindPrefabData(item, _prefabCollectionController, _useComplexDataTypeAlgorithm);
        var pool = entry == null ? _defaultPool : _loadedPools[entry.DataType];
        if (pool == null)
        {
            DataViewLog.Error("Unknown dataType " + item.GetType().Name);
            return null;
        }

        // If the template has failed, only the elements that exist already can be used.
        bool canProvideElement = !HasFailed(pool) || pool.IsPoolHaveFreeObject;
        return canProvideElement ? pool : null;
    }

    /// <summary>Takes a free element out of the pool and enables it. Returns null if there is none.</summary>
    protected UICarouselPoolMediator TakeFreeElement(Pool pool)
    {
        if (pool.GetObject() is not { } element)
            return null;
        if (element == _delivery?.Element)
            _delivery.IsTaken = true;

        element.Object.SetActive(true);
        return element;
    }

    /// <summary>
    /// Requests another element for the pool. Returns null if the element has to load first.
    /// <see cref="PlaceElements"/> then runs when the element has loaded, or has failed to load.
    /// </summary>
    protected UICarouselPoolMediator RequestNewElement(Pool pool)
    {
        // After an element has loaded, one more can be created at once. The others follow in later frames.
        if (_delivery?.Pool == pool && _delivery.CreatedCount < MAX_OBJECTS_PER_FRAME)
        {
            _delivery.CreatedCount++;
            if (pool.CreateImmediately() is { } element)
            {
                SubscribeToPlaces(element.Object);
                element.Object.SetActive(true);
                return element;
            }
        }

        pool.GetObjectAsync(
            loaded => OnElementLoaded(pool, loaded),
            () =>
            {
                _failedPools.Add(pool);
                PlaceElements();
            }
        );
        return null;
    }

    /// <summary>
    /// Places elements, usually including the one that has loaded. Returns false if it was not used, because the list
    /// has changed in the meantime. It then stays in its pool.
    /// </summary>
    bool OnElementLoaded(Pool pool, UICarouselPoolMediator element)
    {
        SubscribeToPlaces(element.Object);
        var delivery = new Delivery(pool, element);
        _delivery = delivery;
        try
        {
            PlaceElements();
        }
        finally
        {
            _delivery = null;
        }
        return delivery.IsTaken;
    }

    /// <summary>Places the elements that are available now, and requests the next missing one.</summary>
    protected abstract void PlaceElements();

    protected void RaiseComplete()
    {
        _isAllLoaded = true;
        RaiseCompleteUpdate();
        LoadComplete(this);
    }

    void SubscribeToPlaces(SceneObject element) =>
        _elementPlaces.Subscribe(
            element.GetComponent<TransformDataView>(),
            element.GetComponentsInChildren<IPrefabSpawner>(includeInactive: false)
        );
}
