namespace Korvo.UI;

using System.Collections;
using Korvo.Engine;

/// <summary>
/// Shows one element for each object of a list that changes often. The elements are always placed in the order of the
/// list.
/// </summary>
public sealed class PoolPrefabsDataView : PooledListDataView
{
    [Unused]
    int _siblingOffset;

    [Unused]
    bool _forceRebuildLayout;

    [Unused]
    bool _resetElementsPosition;

    /// <summary>
    /// The elements, in the order of their objects in <see cref="PooledListDataView._carouselData"/>. Those of the last
    /// objects may still be loading.
    /// </summary>
    readonly List<Placed> _dataList = [];

    /// <summary>The number of elements, without the objects that have no template.</summary>
    [Unused]
    public int ElementsCount => _carouselData.Count;

    bool IsWaiting => _dataList.Count < _carouselData.Count;

    protected override void Created()
    {
        if (_forceRebuildLayout && Object.GetComponentInParent<LayoutChangeTracker>() is { } tracker)
            OnCompleteUpdate += tracker.OnLayoutChange;
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        IEnumerable things = obj switch
        {
            IList list => list,
            IDictionary map => map.Values, // PrefabsDataView shows the entries instead.
            null => Array.Empty<object>(),
            _ => new[] { obj },
        };
        SetItems(things);
        _carouselData.RemoveAll(item => GetPoolByType(item) == null);
        RemoveElements();
        _isAllLoaded = false;
        PlaceElements();
        ReturnAll(_cachedItems);
        CompleteIfFilled();

        // For the elements that have stayed. New ones already show their objects.
        for (int i = 0; i < _dataList.Count; i++)
            Bind(_dataList[i].Element, _carouselData[i]);
    }

    /// <summary>Removes the elements that are too many or, if any object needs another template, all.</summary>
    void RemoveElements()
    {
        int count = _carouselData.Count;
        while (_dataList.Count > count)
        {
            var removed = _dataList[count];
            _dataList.RemoveAt(count);
            _cachedItems.Add(removed);
            RaiseRemoved(count, removed.Element.Object);
        }
        // Raises no OnObjectRemoved, because OnObjectAdded follows for the same positions.
        if (IsAnyOfAnotherType())
            ReturnAll(_dataList);
    }

    bool IsAnyOfAnotherType()
    {
        for (int i = 0; i < _dataList.Count; i++)
        {
            var was = _dataList[i].Type;
            var now = GetPrefabType(_carouselData[i]);
            if (was.ObjectType != now.ObjectType)
                return true;
            if (was == now)
                continue;
            bool canVariantsDiffer = _collection.IsCollectionContainTargetVariant(
                _carouselData[i],
                _prefabCollectionController,
                _useComplexDataTypeAlgorithm
            );
            if (canVariantsDiffer)
                return true;
        }
        return false;
    }

    static void ReturnAll(List<Placed> elements)
    {
        foreach (var placed in elements)
            placed.Element.ReturnToPool();
        elements.Clear();
    }

    protected override void PlaceElements()
    {
        for (int i = 0; i < MaxPerPass && IsWaiting; i++)
        {
            bool hasToWait = !RequestElement(_dataList.Count);
            if (hasToWait)
                return;
        }
    }

    /// <summary>Returns false if this position has to wait for its element.</summary>
    bool RequestElement(int position)
    {
        object item = _carouselData[position];
        if (GetPoolByType(item) is not { } pool)
        {
            // The object has changed since SetOutput, and now has no template.
            _carouselData.RemoveAt(position);
            CompleteIfFilled();
            return true;
        }

        var type = GetPrefabType(item);
        var element = TakeCached(type) ?? TakeFreeElement(pool);
        if (element == null)
        {
            if (pool.IsLoadingExist)
                return false;
            RaiseReserved(position);
            element = RequestNewElement(pool);
            if (element == null)
                return false;
        }
        Place(new(element, type), position);
        return true;
    }

    void Place(Placed placed, int position)
    {
        var element = placed.Element;
        Bind(element, _carouselData[position]);
        _dataList.Add(placed);
        element.Transform.SiblingIndex = position + _siblingOffset;
        if (_resetElementsPosition)
            element.RectTransform.AnchoredPosition = default;
        RaiseAdded(position, element.Object);
        CompleteIfFilled();
        if (_forceRebuildLayout)
            UiLayout.RebuildNow(Object.Rect);
    }

    /// <summary>
    /// Reports that the list is complete, if it is. It does so twice for an update that fills the list at once: after
    /// the last element, and at the end of the update.
    /// </summary>
    void CompleteIfFilled()
    {
        if (!IsWaiting)
            RaiseComplete();
    }
}
