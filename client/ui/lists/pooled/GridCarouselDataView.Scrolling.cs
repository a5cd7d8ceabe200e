namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

public sealed partial class GridCarouselDataView
{
    /// <summary>Smaller parts of the whole way are not followed.</summary>
    const float SmallestStep = 0.0005f;

    /// <summary>
    /// In a very long list such a part is several rows, so the range still follows after so many units.
    /// </summary>
    const float LongestIgnoredWay = 50;

    /// <summary>With less than this below the view, the list counts as being at its end.</summary>
    const float LeastHidden = 30;

    /// <summary>The scroll position of the last step.</summary>
    Vector2 lastScrollValue;

    /// <summary>The scroll position for which the range was last worked out.</summary>
    Vector2 _rangeScrollValue;

    int _indexToSelect = -1;
    object _objectToSelect;
    Tween _animationSequence;
    bool _isPinnedToEnd = true;
    bool _isNeedScrollToEnd;
    bool _isNeedScrollToBegin;
    bool _isNeedSetTargetScroll;
    Func<float, float, (bool isInitaialized, float lastContentPostion)> _scrollCorrectionFunc;

    /// <summary>The normalised position along the list, after each step.</summary>
    public event Action<float> OnScrollChanged;

    public bool IsDataViewBusy => _isNeedScrollToEnd;

    [Unused]
    public bool IsPinnedToEnd => _isPinnedToEnd;
    public bool IsScrollingAnimationPlaying => _animationSequence != null;

    /// <summary>
    /// Whether the list stands at its end or is on its way to somewhere. The scroll position of the last step is not
    /// asked: after a turn of the wheel the list is somewhere else.
    /// </summary>
    public bool IsAtEnd => IsDataViewBusy || IsScrollingAnimationPlaying || HiddenBelow < LeastHidden;
    float HiddenBelow => Content.Size.Y - Content.AnchoredPosition.Y - _scrollRect.Window.Size.Y;

    /// <summary>The first and the last thing of which something is seen; only a list of uneven rows knows.</summary>
    public (int First, int Last) GetElementsInViewport() => _carouselLayout.GetElementsInViewport(lastScrollValue);

    int Axis => _carouselLayout.IsVertical ? 1 : 0;
    RectTransform Content => _scrollRect.Content;

    void OnScroll(Vector2 value)
    {
        int axis = _scrollRect.Vertical ? 1 : 0;
        var step = Vector2.Max(Vector2.Abs(value - lastScrollValue), Vector2.Abs(value - _rangeScrollValue));
        if (!_hasList)
            return;
        if (step[axis] <= SmallestStep)
        {
            if (Math.Abs(value[axis] - _rangeScrollValue[axis]) * Content.Size[axis] > LongestIgnoredWay)
                UpdateRequiredElements(value);
            return;
        }
        if (_animationSequence == null)
            _isPinnedToEnd = GetPinnedStatus();
        lastScrollValue = value;
        UpdateRequiredElements(value);
        Faults.Raise(OnScrollChanged, value[Axis], Name);
    }

    bool GetPinnedStatus() => !_carouselLayout.IsNeedAnimateScroll() || 1 - lastScrollValue[Axis] > 0.99f;

    // ---- to a thing ----

    /// <summary>
    /// Brings a thing to the middle of the view. If the list does not have it at that index yet, it jumps there when it
    /// has.
    /// </summary>
    public void ScrollToElement(object element, int index, bool isInstant)
    {
        if (!IsAt(element, index))
        {
            _objectToSelect = element;
            _indexToSelect = index;
            return;
        }
        _objectToSelect = null;
        _indexToSelect = -1;
        StopMoving();
        if (!_carouselLayout.IsNeedAnimateScroll())
            Content.AnchoredPosition = default;
        else if (isInstant)
            MoveContentTo(_carouselLayout.GetScrollValueForElement(index));
        else
            PlayScroolAnimation(_carouselLayout.GetScrollValueForElement(index));
    }

    bool IsAt(object item, int index) => index >= 0 && index < _carouselData.Count && _carouselData[index] == item;

    void MoveContentTo(float place)
    {
        var position = Content.AnchoredPosition;
        position[Axis] = place;
        Content.AnchoredPosition = position;
        OnScroll(_scrollRect.NormalizedPosition);
    }

    /// <summary>Ends a way that was begun before. It would lead the list off again from where it is put.</summary>
    void StopMoving()
    {
        _scrollRect.Stop();
        if (_animationSequence == null)
            return;
        _animationSequence.Kill();
        _scrollRect.Input = true;
    }

    void PlayScroolAnimation(float place)
    {
        _scrollRect.Input = false;
        float seconds = Math.Clamp(Math.Abs(place - Content.AnchoredPosition[Axis]) / 1000 * 0.1f, 0.35f, 0.7f);
        _animationSequence = Tween
            .To(() => Content.AnchoredPosition[Axis], MoveContentTo, place, seconds, Ease.Linear)
            .Unscaled()
            .OnComplete(() =>
            {
                _scrollRect.Input = true;
                _isPinnedToEnd = GetPinnedStatus();
            })
            .OnEnd(() => _animationSequence = null);
    }

    // ---- to an end ----

    /// <summary>
    /// Holds a list of uneven rows at its end until the rows there are measured; the newest come first.
    /// </summary>
    /// <exception cref="InvalidCastException">The list has another layout.</exception>
    public void ScrollToEnd()
    {
        _isNeedScrollToEnd = true;
        ((CarouselLayoutFlex)_carouselLayout).IsScolledToEnd = true;
        ScrollToLimit(0);
    }

    /// <exception cref="InvalidCastException">The list is none of uneven rows.</exception>
    public void ScrollToBegin()
    {
        _isNeedScrollToBegin = true;
        ((CarouselLayoutFlex)_carouselLayout).IsScolledToBegin = true;
        ScrollToLimit(1);
    }

    void ScrollToLimit(float position)
    {
        StopMoving();
        _scrollRect.Input = false;
        _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { Y = position };
        // A list that is there already makes no step, and nothing else would give the input back.
        if (_hasList && _loadQueue.Count == 0 && (_isNeedScrollToEnd || _isNeedScrollToBegin))
            UpdateRequiredElements(_scrollRect.NormalizedPosition, true);
    }

    void EndScrollToLimit()
    {
        if (_isNeedScrollToEnd || _isNeedScrollToBegin)
            _scrollRect.Input = true;
        _isNeedScrollToEnd = false;
        _isNeedScrollToBegin = false;
        if (_carouselLayout is CarouselLayoutFlex flex)
        {
            flex.IsScolledToBegin = false;
            flex.IsScolledToEnd = false;
        }
    }

    // ---- to where it was ----

    /// <summary>
    /// The function is asked once, at the next update, with the lengths of content and view. It says whether it
    /// remembers a place, and how far that is from the start; if it does not, the list goes to its end.
    /// </summary>
    public void SetScrollCorrectionMethod(
        Func<float, float, (bool isInitaialized, float lastContentPostion)> correction
    )
    {
        _scrollCorrectionFunc = correction;
        _isNeedSetTargetScroll = true;
    }

    void ProcessScroll()
    {
        if (!_isNeedScrollToEnd && IsAt(_objectToSelect, _indexToSelect))
            ScrollToElement(_objectToSelect, _indexToSelect, true);
        if (!_isNeedSetTargetScroll)
            return;
        _isNeedSetTargetScroll = false;
        StopMoving();
        float content = Content.Size[Axis];
        float view = _scrollRect.Window.Size[Axis];
        float hidden = content - view;
        var (isInitaialized, offset) = _scrollCorrectionFunc(content, view);
        if (hidden <= 0)
        {
            SetPosition(1);
        }
        else if (!isInitaialized)
        {
            ScrollToEnd();
            SetPosition((hidden - offset) / hidden);
        }
        else if (_carouselLayout is CarouselLayoutFlex flex)
        {
            flex.IsHandControlled = true;
            SetPosition((hidden - offset) / hidden);
            flex.IsHandControlled = false;
        }
    }

    void SetPosition(float along) =>
        _scrollRect.NormalizedPosition = _carouselLayout.IsVertical ? new(0, along) : new(along, 0);
}
