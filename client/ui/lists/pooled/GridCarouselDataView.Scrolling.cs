namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

// How the list scrolls. The player can scroll it, except while it moves to an object (_animationSequence) or is held at
// one of its ends (_heldAt). The next update can also move it: to an object that was missing before (_objectToSelect),
// or to a stored position (_scrollCorrectionFunc).
//
// Scroll positions are normalised: 0 is the end of a vertical list, and 1 its beginning. Positions of the content are
// in units.
public sealed partial class GridCarouselDataView
{
    const float End = 0;
    const float Beginning = 1;

    /// <summary>The longest scroll step that has no effect, as a fraction of the whole list.</summary>
    const float MaxIgnoredStep = 0.0005f;

    /// <summary>The longest distance, in units, from where the elements were last updated to an ignored step.</summary>
    const float MaxIgnoredDistance = 50;

    /// <summary>
    /// If less than this is hidden below the view, in units, the list is treated as scrolled to its end.
    /// </summary>
    const float EndTolerance = 30;

    /// <summary>The scroll position of the last reported step. Smaller steps leave it, so that they add up.</summary>
    Vector2 lastScrollValue;

    /// <summary>The scroll position for which the elements were last updated.</summary>
    Vector2 _rangeScrollValue;

    Tween _animationSequence;

    /// <summary>The end at which the list stays until its rows are measured; null if it can move.</summary>
    float? _heldAt;

    /// <summary>The object to which the list scrolls as soon as it is at this index.</summary>
    object _objectToSelect;
    int _indexToSelect = -1;

    /// <summary>Returns the stored position for the next update; null if none has to be restored.</summary>
    Func<float, float, (bool isInitaialized, float lastContentPostion)> _scrollCorrectionFunc;

    /// <summary>Only for <see cref="IsPinnedToEnd"/>, which nothing uses yet.</summary>
    bool _isPinnedToEnd = true;

    /// <summary>Raised after each scroll step, with the normalised position along the list.</summary>
    public event Action<float> OnScrollChanged;

    /// <summary>Whether the list stays at its end until its rows are measured.</summary>
    public bool IsDataViewBusy => _isNeedScrollToEnd;

    [Unused]
    public bool IsPinnedToEnd => _isPinnedToEnd;
    public bool IsScrollingAnimationPlaying => _animationSequence != null;

    /// <summary>
    /// Whether a vertical list is at its end, or is scrolling by itself. This does not use the position of the last
    /// step, because the mouse wheel may have moved the list since then.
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
    bool _isNeedScrollToEnd => _heldAt == End;
    bool _isNeedScrollToBegin => _heldAt == Beginning;
    bool _isNeedSetTargetScroll => _scrollCorrectionFunc != null;

    void OnScroll(Vector2 value)
    {
        if (!_hasList)
            return;

        int axis = _scrollRect.Vertical ? 1 : 0;
        bool isTinyStep = Math.Abs(value[axis] - lastScrollValue[axis]) <= MaxIgnoredStep;
        if (isTinyStep)
        {
            // In a very long list, even a tiny step can be several rows. And the first jump to the end is no step at
            // all, because lastScrollValue starts there.
            float distance = Math.Abs(value[axis] - _rangeScrollValue[axis]) * Content.Size[axis];
            if (distance > MaxIgnoredDistance)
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
        {
            Content.AnchoredPosition = default;
            return;
        }

        float contentPosition = _carouselLayout.GetScrollValueForElement(index);
        if (isInstant)
            MoveContentTo(contentPosition);
        else
            PlayScroolAnimation(contentPosition);
    }

    bool IsItemAt(object item, int index) => index >= 0 && index < _carouselData.Count && _carouselData[index] == item;

    void MoveContentTo(float contentPosition)
    {
        var position = Content.AnchoredPosition;
        position[Axis] = contentPosition;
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

    void PlayScroolAnimation(float contentPosition)
    {
        _scrollRect.AcceptsInput = false;
        float distance = Math.Abs(contentPosition - Content.AnchoredPosition[Axis]);
        float seconds = Math.Clamp(distance / 10_000, 0.35f, 0.7f);
        _animationSequence = Tween
            .To(() => Content.AnchoredPosition[Axis], MoveContentTo, contentPosition, seconds, Ease.Linear)
            .Unscaled()
            .OwnedBy(this)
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
    public void ScrollToEnd() => HoldAt(End);

    /// <exception cref="InvalidCastException">The layout is no <see cref="CarouselLayoutFlex"/>.</exception>
    public void ScrollToBegin() => HoldAt(Beginning);

    void HoldAt(float end)
    {
        SetHeldAt(end);
        StopMoving();
        _scrollRect.AcceptsInput = false;
        _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { Y = end };

        // The new position usually updates the elements, and the list is released when they are complete. If the list
        // was there already, that has to start here.
        bool isStillHeld = _heldAt != null;
        if (isStillHeld && _hasList && _loadQueue.Count == 0)
            UpdateRequiredElements(_scrollRect.NormalizedPosition, isForced: true);
    }

    /// <summary>Lets the player scroll again if the list was held at one of its ends.</summary>
    void StopHolding()
    {
        if (_heldAt == null)
            return;
        _scrollRect.AcceptsInput = true;
        SetHeldAt(null);
    }

    void SetHeldAt(float? end)
    {
        var flex = (CarouselLayoutFlex)_carouselLayout;
        _heldAt = end;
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
    ) => _scrollCorrectionFunc = correction;

    /// <summary>
    /// Scrolls to the object or the position that was waiting for this update. If both were, the position counts.
    /// </summary>
    void ProcessScroll()
    {
        if (!_isNeedScrollToEnd && IsItemAt(_objectToSelect, _indexToSelect))
            ScrollToElement(_objectToSelect, _indexToSelect, isInstant: true);
        if (!_isNeedSetTargetScroll)
            return;

        var correction = _scrollCorrectionFunc;
        _scrollCorrectionFunc = null;
        StopMoving();
        float content = Content.Size[Axis];
        float view = _scrollRect.VisibleRect.Size[Axis];
        var (hasStoredPosition, distanceFromStart) = correction(content, view);

        float hidden = content - view;
        if (hidden <= 0)
        {
            SetPosition(Beginning);
            return;
        }

        float position = (hidden - distanceFromStart) / hidden;
        if (!hasStoredPosition)
        {
            ScrollToEnd();
            SetPosition(position); // Also the end, as the function has returned it.
        }
        else if (_carouselLayout is CarouselLayoutFlex flex)
        {
            flex.IsHandControlled = true; // Rows that are measured meanwhile must not move the list beyond its ends.
            SetPosition(position);
            flex.IsHandControlled = false;
        }
    }

    void SetPosition(float along) =>
        _scrollRect.NormalizedPosition = _carouselLayout.IsVertical ? new(0, along) : new(along, 0);
}
