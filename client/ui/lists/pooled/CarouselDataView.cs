namespace Korvo.UI;

using System.Collections;
using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;
using Pool = Korvo.Core.Content.ContentPoolSync<UICarouselPoolMediator>;

/// <summary>
/// Shows a long list with a fixed number of elements. An element that leaves the view on one side is used again on the
/// other side, for the next object. Component of a scroll view whose content has a carousel layout.
/// </summary>
public sealed class CarouselDataView : AbstractDataView, IPrefabCollectionOwner
{
    /// <summary>The parent of new elements. It is as high as the visible part of the list.</summary>
    [Authored]
    RectTransform parent;

    [Authored]
    PrefabsCollection _collection;

    [Authored]
    int _poolSize;

    ScrollView _scrollRect;
    CarouselLayoutAbstract _carouselLayout;
    int _firstElement;

    /// <summary>The objects of the last update, without those that have no template.</summary>
    List<object> _carouselData = [];
    bool _sendScrollToLimits;
    readonly ContentPoolCollectionSync<UICarouselPoolMediator> _pools = new();
    readonly Dictionary<string, Pool> _loadedPools = [];

    /// <summary>
    /// Raised when the player scrolls beyond the last, or the first, object; only once until the list has moved again.
    /// </summary>
    public event Action OnScrollToEnd,
        OnScrollToStart;

    [Unused]
    public PrefabsCollection GetPrefabsCollection() => _collection;

    List<RectTransform> Children => _carouselLayout.Children;
    int _lastElement => _firstElement + Children.Count - 1;

    protected override void Started()
    {
        _scrollRect = GetComponent<ScrollView>();
        _carouselLayout = _scrollRect.Content.GetComponent<CarouselLayoutAbstract>();
        _scrollRect.Changed += OnScroll;
        foreach (var entry in _collection.Prefabs)
        {
            var pool = _pools.GetPool(entry.Prefab, parent, _poolSize);
            _loadedPools[entry.DataType] = pool;
            pool.OnReady += _ => ExecuteOnPoolReady();
            pool.OnFailed += () =>
            {
                _loadedPools.Remove(entry.DataType); // The list continues without this template.
                ExecuteOnPoolReady();
            };
        }
        base.Started();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _pools.Dispose();
    }

    protected override void SetOutput(object obj)
    {
        // An empty list leaves the elements as they are.
        if (obj is not IList { Count: > 0 } list)
            return;

        _carouselData = [.. list.Cast<object>()];
        if (!_carouselLayout || _loadedPools.Values.Any(pool => !pool.IsReady))
            return;

        _carouselData.RemoveAll(item => GetPoolByType(item) == null);
        for (int i = Children.Count; i < Math.Min(_carouselData.Count, _poolSize); i++)
            _carouselLayout.Add(GetNewObject(GetPoolByType(_carouselData[i])).RectTransform);
        for (int i = 0; i < Children.Count; i++)
            Show(Children[i], _firstElement + i); // If the list is shorter now, the last elements get null.
    }

    void ExecuteOnPoolReady() => SetOutput(_carouselData);

    Pool GetPoolByType(object item)
    {
        var pool = item == null ? null : _loadedPools.GetValueOrDefault(item.GetType().Name);
        if (pool == null)
            DataViewLog.Error("Unknown dataType " + item?.GetType().Name);
        return pool;
    }

    static UICarouselPoolMediator GetNewObject(Pool pool)
    {
        var element = pool.GetObject();
        element.Object.SetActive(true);
        element.Object.GetOrAddComponent<CarouselLayoutElement>();
        return element;
    }

    void Show(RectTransform element, int index) =>
        element
            .GetComponent<SubDataViewModel>()
            .SetData(index < _carouselData.Count ? _carouselData[index] : null, DataName);

    // ---- scrolling ----

    void OnScroll(Vector2 position)
    {
        var half = _carouselLayout.GetMargin() / 2;
        var speed = _scrollRect.Velocity;
        for (int i = 0; i < Children.Count; i++)
        {
            var place = Children[i].GetMatrixTo(Transform).Translation;
            // Inverts the signs for a horizontal list, because it runs against the direction of its axis.
            bool canMoveOn = MoveList(GetDirection(half.X, -place.X, -speed.X));
            if (canMoveOn)
                MoveList(GetDirection(half.Y, place.Y, speed.Y));
        }
        ClampContent(half, speed);
    }

    /// <summary>
    /// Returns 1 if the element has left the view and the list must move on, -1 if it must move back, otherwise 0.
    /// </summary>
    /// <param name="half">
    /// Half the length of the area that the elements cover. Its sign shows the direction in which the list runs.
    /// </param>
    static int GetDirection(float half, float place, float speed)
    {
        int listDirection = Math.Sign(half);
        place *= listDirection;
        speed *= listDirection;
        float limit = Math.Abs(half);
        if (place > limit && speed > 0)
            return 1;
        return place < -limit && speed < 0 ? -1 : 0;
    }

    /// <summary>Moves the list by one element. Returns false if there is no further object in that direction.</summary>
    bool MoveList(int direction)
    {
        if (direction == 0)
            return true;
        int next = direction > 0 ? _lastElement + 1 : _firstElement - 1;
        // After the list has become shorter, it can still move back, even if the next object is also behind its end.
        if (next < 0 || direction > 0 && next >= _carouselData.Count)
        {
            var limitReached = direction > 0 ? OnScrollToEnd : OnScrollToStart;
            bool isAlreadyRaised = _sendScrollToLimits;
            if (!isAlreadyRaised)
                limitReached?.Invoke();
            _sendScrollToLimits = true;
            return false;
        }
        var leaving = Children[direction > 0 ? 0 : ^1];
        var element = leaving; // Reused as it is if the list has become shorter.
        if (next < _carouselData.Count)
        {
            leaving.GetComponent<UICarouselPoolMediator>().ReturnToPool();
            element = GetNewObject(GetPoolByType(_carouselData[next])).RectTransform;
        }
        Show(element, next);
        if (direction > 0)
        {
            _carouselLayout.AddToLast(element);
            _carouselLayout.RemoveFirst();
        }
        else
        {
            _carouselLayout.AddToFirst(element);
            _carouselLayout.RemoveLast();
        }
        _firstElement += direction;
        _sendScrollToLimits = false;
        return true;
    }

    /// <summary>Stops the content at the first and at the last element.</summary>
    void ClampContent(Vector2 half, Vector2 speed)
    {
        var content = _scrollRect.Content;
        if (Children.Count == 0)
        {
            content.AnchoredPosition = default;
            return;
        }
        Vector2 was = content.AnchoredPosition;
        Vector2 now = was;
        Vector2 first = Children[0].AnchoredPosition;
        Vector2 last = Children[^1].AnchoredPosition;
        if (speed.Y != 0 && half.Y < 0)
        {
            float lowest = -(last.Y + Math.Max(0, Children[^1].Height - parent.Height));
            if (was.Y > -first.Y)
                now.Y = -first.Y;
            if (was.Y < lowest)
                now.Y = lowest;
        }
        if (speed.Y != 0 && half.Y > 0)
        {
            if (was.Y < first.Y)
                now.Y = first.Y;
            if (was.Y > -last.Y)
                now.Y = -last.Y;
        }
        if (speed.X != 0 && half.X < 0)
        {
            if (was.X < -first.X)
                now.X = -first.X;
            if (was.X > -last.X)
                now.X = -last.X;
        }
        if (speed.X != 0 && half.X > 0)
        {
            if (was.X > first.X)
                now.X = first.X;
            if (was.X < -last.X)
                now.X = -last.X;
        }
        content.AnchoredPosition = now;
    }
}
