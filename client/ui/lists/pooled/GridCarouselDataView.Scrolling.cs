namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

public sealed partial class GridCarouselDataView
{
    /// <summary>The smallest scroll step that has an effect, as a fraction of the whole list.</summary>
    const float MinStep = 0.0005f;

    /// <summary>
    /// The longest scroll distance, in units, that can be ignored. In a very long list, even a small step can be
    /// several rows.
    /// </summary>
    const float MaxIgnoredDistance = 50;

    /// <summary>
    /// If less than this is hidden below the view, in units, the list is treated as scrolled to its end.
    /// </summary>
    const float EndTolerance = 30;

    /// <summary>The scroll position of the last step. Smaller steps leave it, so that they add up.</summary>
    Vector2 lastScrollValue;

    /// <summary>The scroll position for which the range was last calculated.</summary>
    Vector2 _rangeScrollValue;

    /// <summary>The object to which the list scrolls as soon as it is at this index.</summary>
    object _objectToSelect;
    int _indexToSelect = -1;

    /// <summary>The function that restores the scroll position in the next update, if this is true.</summary>
    bool _isNeedSetTargetScroll;
    Func<float, float, (bool isInitaialized, float lastContentPostion)> _scrollCorrectionFunc;

    /// <summary>
    /// The scroll position at which the list stays until its rows are measured: 0 is the end, 1 the beginning. Null if
    /// the list can move.
    /// </summary>
    float? _limit;

    Tween _animationSequence;
    bool _isPinnedToEnd = true;

    /// <summary>Raised after each scroll step, with the normalised position along the list.</summary>
    public event Action<float> OnScrollChanged;

    /// <summary>Whether the list stays at its end until its rows are measured.</summary>
    public bool IsDataViewBusy => _isNeedScrollToEnd;

    [Unused]
    public bool IsPinnedToEnd => _isPinnedToEnd;
    public bool IsScrollingAnimationPlaying => _animationSequence != null;

    /// <summary>
    /// Whether the list is at its end, or is scrolling by itself. This does not use the position of the last step,
    /// because the mouse wheel may have moved the list since then.
    /// </summary>
    public bool IsAtEnd => IsDataViewBusy || IsScrollingAnimationPlaying || HiddenHeightBelow < EndTolerance;
    float HiddenHeightBelow => Content.Size.Y - Content.AnchoredPosition.Y - _scrollRect.VisibleRect.Size.Y;

    /// <summary>
    /// The indexes of the first and the last element that are at least partly visible. Only
    /// <see cref="CarouselLayoutFlex"/> supports this.
    /// </summary>
    public (int First, int Last) GetElementsInViewport() => _carouselLayout.GetElementsInViewport(lastScrollValue);

    int Axis => _carouselLayout.IsVertical ? 1 : 0;
    RectTransform Content => _scrollRect.Content;
    bool _isNeedScrollToEnd => _limit == 0;
    bool _isNeedScrollToBegin => _limit == 1;

    void OnScroll(Vector2 value)
    {
        if (!_hasList)
            return;

        int axis = _scrollRect.Vertical ? 1 : 0;
        float sinceLastStep = Math.Abs(value[axis] - lastScrollValue[axis]);
        float sinceLastRange = Math.Abs(value[axis] - _rangeScrollValue[axis]);
        bool isTinyStep = Math.Max(sinceLastStep, sinceLastRange) <= MinStep;
        if (isTinyStep)
        {
            if (sinceLastRange * Content.Size[axis] > MaxIgnoredDistance)
                UpdateRequiredElements(value);
            return;
        }

        if (_animationSequence == null)
            _isPinnedToEnd = GetPinnedStatus(); // Before this step. IsAtEnd uses the current position.
        lastScrollValue = value;
        UpdateRequiredElements(value);
        Faults.InvokeHandlers(OnScrollChanged, value[Axis], Name);
    }

    bool GetPinnedStatus() => !_carouselLayout.IsNeedAnimateScroll() || lastScrollValue[Axis] < 0.01f;

    // ---- scrolling to an object ----

    /// <summary>
    /// Scrolls an object to the middle of the view. If the object is not at that index yet, the list jumps there when
    /// it is.
    /// </summary>
    public void ScrollToElement(object element, int index, bool isInstant)
    {
        if (!IsItemAt(element, index))
        {
            _objectToSelect = element;
            _indexToSelect = index;
            return;
        }

        _objectToSelect = null;
        _indexToSelect = -1;
        StopMoving();

        bool isAllVisible = !_carouselLayout.IsNeedAnimateScroll();
        if (isAllVisible)
            Content.AnchoredPosition = default;
        else if (isInstant)
            MoveContentTo(_carouselLayout.GetScrollValueForElement(index));
        else
            PlayScroolAnimation(_carouselLayout.GetScrollValueForElement(index));
    }

    bool IsItemAt(object item, int index) => index >= 0 && index < _carouselData.Count && _carouselData[index] == item;

    void MoveContentTo(float place)
    {
        var position = Content.AnchoredPosition;
        position[Axis] = place;
        Content.AnchoredPosition = position;
        OnScroll(_scrollRect.NormalizedPosition);
    }

    /// <summary>
    /// Stops a movement that was started before. Otherwise it would move the list away from its new position.
    /// </summary>
    void StopMoving()
    {
        _scrollRect.StopMovement();
        if (_animationSequence == null)
            return;
        _animationSequence.Kill();
        _scrollRect.AcceptsInput = true;
    }

    void PlayScroolAnimation(float place)
    {
        _scrollRect.AcceptsInput = false;
        float distance = Math.Abs(place - Content.AnchoredPosition[Axis]);
        float seconds = Math.Clamp(distance / 10_000, 0.35f, 0.7f);
        _animationSequence = Tween
            .To(() => Content.AnchoredPosition[Axis], MoveContentTo, place, seconds, Ease.Linear)
            .Unscaled()
            .OnComplete(() =>
            {
                _scrollRect.AcceptsInput = true;
                _isPinnedToEnd = GetPinnedStatus();
            })
            .OnEnd(() => _animationSequence = null);
    }

    // ---- scrolling to an end ----

    /// <summary>
    /// Scrolls to the end, and keeps the list there until the rows are measured. The last rows load first.
    /// </summary>
    /// <exception cref="InvalidCastException">The layout is no <see cref="CarouselLayoutFlex"/>.</exception>
    public void ScrollToEnd() => ScrollToLimit(0);

    /// <exception cref="InvalidCastException">The layout is no <see cref="CarouselLayoutFlex"/>.</exception>
    public void ScrollToBegin() => ScrollToLimit(1);

    void ScrollToLimit(float limit)
    {
        SetLimit(limit);
        StopMoving();
        _scrollRect.AcceptsInput = false;
        _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { Y = limit };

        // Updates the elements here, because a list that is already at this position raises no event. Otherwise, the
        // input would stay disabled.
        if (_hasList && _loadQueue.Count == 0 && _limit != null)
            UpdateRequiredElements(_scrollRect.NormalizedPosition, isForced: true);
    }

    void EndScrollToLimit()
    {
        if (_limit == null)
            return;
        _scrollRect.AcceptsInput = true;
        SetLimit(null);
    }

    void SetLimit(float? limit)
    {
        var flex = (CarouselLayoutFlex)_carouselLayout;
        _limit = limit;
        flex.IsScolledToEnd = _isNeedScrollToEnd;
        flex.IsScolledToBegin = _isNeedScrollToBegin;
    }

    // ---- restoring the position ----

    /// <summary>
    /// Sets a function that restores the scroll position in the next update. Only for <see cref="CarouselLayoutFlex"/>.
    /// </summary>
    /// <param name="correction">
    /// Receives the lengths of the content and of the view. Returns whether it has a stored position, and the distance
    /// of that position from the start. If it has none, the list scrolls to its end, and the distance must be that of
    /// the end.
    /// </param>
    public void SetScrollCorrectionMethod(
        Func<float, float, (bool isInitaialized, float lastContentPostion)> correction
    )
    {
        _scrollCorrectionFunc = correction;
        _isNeedSetTargetScroll = true;
    }

    void ProcessScroll()
    {
        if (!_isNeedScrollToEnd && IsItemAt(_objectToSelect, _indexToSelect))
            ScrollToElement(_objectToSelect, _indexToSelect, isInstant: true);
        if (!_isNeedSetTargetScroll)
            return;

        _isNeedSetTargetScroll = false;
        StopMoving();
        float content = Content.Size[Axis];
        float view = _scrollRect.VisibleRect.Size[Axis];
        float hidden = content - view;
        var (hasStoredPosition, distanceFromStart) = _scrollCorrectionFunc(content, view);
        if (hidden <= 0)
        {
            SetPosition(1);
        }
        else if (!hasStoredPosition)
        {
            ScrollToEnd();
            SetPosition((hidden - distanceFromStart) / hidden);
        }
        else if (_carouselLayout is CarouselLayoutFlex flex)
        {
            flex.IsHandControlled = true; // Rows that are measured meanwhile must not move the list beyond its ends.
            SetPosition((hidden - distanceFromStart) / hidden);
            flex.IsHandControlled = false;
        }
    }

    void SetPosition(float along) =>
        _scrollRect.NormalizedPosition = _carouselLayout.IsVertical ? new(0, along) : new(along, 0);
}
