namespace Korvo.UI;

using System.Collections;
using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// A list of any length in a scroll view. Only the objects in and near the view have elements, and these are reused
/// when the list scrolls. The layout determines the positions, and which objects are near the view.
/// </summary>
public sealed partial class GridCarouselDataView : PooledListDataView
{
    [Authored("scroll")]
    ScrollView _scrollRect;

    [Authored("layout")]
    CarouselLayoutAbstract _carouselLayout;

    /// <summary>If true, the empty cells after the last element show the placeholder from the collection.</summary>
    [Authored]
    bool _fillEmptySpace;

    bool _hasList;
    bool isCollectionChanged;

    /// <summary>The indexes that must have elements. The second number is exclusive.</summary>
    (int From, int To) _currentRange;
    readonly Dictionary<int, Placed> _dataList = [];
    readonly List<int> _loadQueue = [];
    ContentPool<UICarouselPoolMediator> _dummyPool;
    readonly Dictionary<int, UICarouselPoolMediator> _displayedDummies = [];

    /// <summary>
    /// Returns the element that shows an object now; null if the object is far from the view, or if its element is
    /// still loading.
    /// </summary>
    [Unused]
    public SceneObject GetElement(int index) => _dataList.GetValueOrDefault(index).Element?.Object;

    protected override void Created()
    {
        base.Created();
        if (_fillEmptySpace && _collection.IsCollectionHaveDummyPrefab)
            _dummyPool = GetPool(_collection.DummyPrefab);
    }

    protected override void Started()
    {
        _scrollRect.Changed += OnScroll;
        _carouselLayout.OnVisibilityMayChanged += ProcessLayoutChanges;
        base.Started();
    }

    protected override void SetOutput(object obj)
    {
        if (obj is not IList list)
        {
            LoadComplete(this); // The window must not wait for an empty list.
            return;
        }

        SetItems(list);
        _hasList = true;
        // Until this is false again, released elements return to the pool at once, instead of being reused first.
        isCollectionChanged = true;
        try
        {
            // The size limits the scroll position, and this determines which objects need elements.
            _carouselLayout.SetApproximateContentSize(list.Count);
            _scrollRect.ScrollIntoBounds(); // If the list has become shorter, this scrolls back to its end.
            ProcessScroll();
            UpdateRequiredElements(_scrollRect.NormalizedPosition, isForced: true);
            UpdateLoadedElementsData();
        }
        finally
        {
            isCollectionChanged = false;
        }
    }

    /// <summary>Called when the size of the view or of the cells has changed.</summary>
    public void ProcessLayoutChanges()
    {
        if (!_hasList)
            return;
        UpdateRequiredElements(_scrollRect.NormalizedPosition);
        UpdateLoadedElementsData();
        ProcessDummies();
    }

    void UpdateLoadedElementsData()
    {
        for (int i = _currentRange.From; i < _currentRange.To; i++)
        {
            if (!_dataList.TryGetValue(i, out var placed))
                continue;
            bool isAnother = placed.Element.SubDataViewModel.OrNull()?.Object != _carouselData[i];
            Bind(placed.Element, _carouselData[i]);
            if (isAnother)
                _carouselLayout.Add(placed.Element.RectTransform, i); // The new object may need another height.
        }
    }

    // ---- which objects have elements ----

    void UpdateRequiredElements(Vector2 scroll, bool isForced = false)
    {
        _rangeScrollValue = scroll;
        var range = _carouselLayout.GetVisibleRange(scroll);
        if (range == _currentRange && !isCollectionChanged && !isForced)
            return;

        var before = _currentRange;
        _currentRange = range;
        _loadQueue.Clear();
        for (int i = before.From; i < Math.Min(before.To, range.From); i++)
            Release(i, raisesEvent: true);
        for (int i = before.To - 1; i >= Math.Max(before.From, range.To); i--)
            Release(i, raisesEvent: true);

        // The missing elements are queued from the existing ones outwards: first back to the start of the range, and
        // then on to its end.
        var (first, last) = GetPlacedRange();
        int middle = first;
        if (CheckDataTypeMismatch())
        {
            for (int i = first; i <= last; i++)
                Release(i, raisesEvent: false);
            middle = last + 1;
        }
        for (int i = middle - 1; i >= range.From; i--)
            _loadQueue.Add(i);
        for (int i = middle; i < range.To; i++)
            if (!_dataList.ContainsKey(i))
                _loadQueue.Add(i);

        _isAllLoaded = false;
        PlaceElements();
        foreach (var cached in _cachedItems)
            cached.Element.ReturnToPool();
        _cachedItems.Clear();
    }

    (int First, int Last) GetPlacedRange()
    {
        if (_dataList.Count == 0)
            return (_currentRange.From, _currentRange.From);
        int first = int.MaxValue;
        int last = 0;
        foreach (int index in _dataList.Keys)
        {
            first = Math.Min(first, index);
            last = Math.Max(last, index);
        }
        return (first, last);
    }

    bool CheckDataTypeMismatch()
    {
        foreach (var (index, placed) in _dataList)
            if (placed.Type != GetPrefabType(_carouselData[index]))
                return true;
        return false;
    }

    void Release(int index, bool raisesEvent)
    {
        if (!_dataList.Remove(index, out var placed))
            return;
        if (!_carouselLayout.Get(index))
            ReportDesync(index);
        _carouselLayout.RemoveAt(index);
        if (raisesEvent)
            RaiseRemoved(index, placed.Element.Object);
        if (isCollectionChanged)
            placed.Element.ReturnToPool();
        else
            _cachedItems.Add(placed); // Can be reused in the same update.
    }

    void ReportDesync(int index) =>
        EngineConsole.WriteError(
            index < _currentRange.From
                ? $"GridCarouselDataView Attention! _firstElement {index} desync. _currentRange.x {_currentRange.From} _currentRange.y {_currentRange.To}"
                : $"CRAOUSEL_MSG: ATTENTION. Element {index} not exist in layout"
        );

    // ---- filling ----

    protected override void PlaceElements()
    {
        // If elements are missing, RequestElement completes the list after the last of them.
        bool isNothingMissing = _loadQueue.Count == 0;
        if (isNothingMissing && !_isAllLoaded)
        {
            _scrollRect.AcceptsInput = true;
            Complete();
        }

        for (int i = 0; i < MaxPerPass && _loadQueue.Count > 0; i++)
        {
            int next = _isNeedScrollToEnd ? _loadQueue[^1] : _loadQueue[0];
            bool hasToWait = !RequestElement(next);
            if (hasToWait)
                break;
        }
        ProcessDummies();
    }

    void Complete()
    {
        StopHolding();
        RaiseComplete();
    }

    /// <summary>Returns false if the object has to wait for its element.</summary>
    bool RequestElement(int index)
    {
        object item = _carouselData[index];
        var type = GetPrefabType(item);
        var pool = GetPoolByType(item);
        var element = TakeCached(type) ?? (pool == null ? null : TakeFreeElement(pool));
        if (element == null && pool != null)
        {
            if (pool.IsLoadingExist)
                return false;
            RaiseReserved(index);
            element = RequestNewElement(pool);
            if (element == null)
                return false;
        }

        _loadQueue.Remove(index);
        if (element != null)
        {
            Bind(element, item); // This comes first, because the layout may measure the element.
            _carouselLayout.Add(element.RectTransform, index);
            _dataList[index] = new(element, type);
        }
        if (_loadQueue.Count == 0)
            Complete();
        if (element != null)
            RaiseAdded(index, element.Object);
        return true;
    }

    protected override UICarouselPoolMediator TakeCached(PrefabType type)
    {
        var element = base.TakeCached(type);
        element?.UnregisterNames(); // Scrolling has left them registered.
        return element;
    }

    // ---- placeholders ----

    void ProcessDummies()
    {
        if (_dummyPool == null || _loadQueue.Count > 0)
            return;
        int from = _carouselData.Count;
        int to = from;
        if (_currentRange.To == from)
        {
            to += _carouselLayout.GetRequiredDummiesCount();
            _carouselLayout.SetDummiesCount(to - from);
        }
        foreach (var (cell, dummy) in _displayedDummies)
        {
            if (cell >= from && cell < to)
                continue;
            _displayedDummies.Remove(cell);
            _carouselLayout.RemoveDummyAt(cell);
            dummy.ReturnToPool();
        }
        for (int cell = from; cell < Math.Min(to, from + MaxPerPass); cell++)
        {
            var dummy = _displayedDummies.GetValueOrDefault(cell) ?? TakeFreeElement(_dummyPool);
            if (dummy == null && !_dummyPool.IsLoadingExist && !HasFailed(_dummyPool))
                dummy = RequestNewElement(_dummyPool);
            if (dummy == null)
                return;
            _displayedDummies[cell] = dummy;
            _carouselLayout.AddDummy(dummy.RectTransform, cell);
        }
    }
}
