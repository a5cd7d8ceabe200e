namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Shows a part of larger content. The player scrolls it by dragging, by flicking or with the mouse wheel.
/// </summary>
public class ScrollView : Component, IBeginDrag, IDrag, IEndDrag, IPointerDown, IScroll
{
    /// <summary>The fraction of the speed that is left one second after a flick.</summary>
    const float SpeedKeptPerSecond = 0.135f;

    /// <summary>The approximate time in which the content springs back to its edge.</summary>
    const float SpringBackSeconds = 0.1f;
    const float MinInertiaSpeed = 1;

    /// <summary>The half-life of older values, in seconds, when the speed of a drag is averaged.</summary>
    const float SpeedHalfLife = 0.02f;

    Vector2 _velocity;

    /// <summary>The position that <see cref="Changed"/> has reported last, and where the content was then.</summary>
    Vector2 _reportedPosition = new(float.NaN);
    Vector2 _reportedContentPosition;

    /// <summary>Where the pointer was when the drag began, in the view's space, and where the content was then.</summary>
    Vector2 _grip;
    Vector2 _contentAtGrip;

    /// <summary>Where the last movement of the drag has left the content.</summary>
    Vector2 _draggedTo;

    /// <summary>How far the player has dragged the content in this frame.</summary>
    Vector2 _movementInFrame;
    bool _isDragged;

    public RectTransform Content { get; set; }

    /// <summary>The visible area; if it is not set, the view's own rectangle.</summary>
    [Optional]
    public RectTransform Viewport { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    [Authored("sideways")]
    bool Sideways
    {
        set
        {
            Horizontal = value;
            Vertical = !value;
        }
    }

    /// <summary>If true, the content scrolls beyond its edges. The code that fills it sets the limits.</summary>
    public bool Endless { get; set; }

    /// <summary>If false, the player cannot scroll the content, but code can.</summary>
    public bool AcceptsInput { get; set; } = true;

    /// <summary>The distance in reference units for one step of the mouse wheel.</summary>
    public float WheelStep { get; set; } = 120;

    /// <summary>Raised with the new <see cref="NormalizedPosition"/>, also if code has moved the content.</summary>
    public event Action<Vector2> Changed;

    /// <summary>The rectangle in which the content is visible.</summary>
    public RectTransform VisibleRect => Viewport ? Viewport : Object.Rect;

    /// <summary>In reference units per second.</summary>
    public Vector2 Velocity
    {
        get => _velocity;
        set => _velocity = value;
    }

    public void StopMovement() => _velocity = default;

    /// <summary>Moves the content back at once if it leaves a gap at the end. Does nothing during a drag.</summary>
    public void ScrollIntoBounds()
    {
        if (!_isDragged)
            MoveContent(GetOffsetIntoBounds());
    }

    /// <summary>Scrolls just far enough to show this part of the content with some space around it.</summary>
    public void ScrollTo(RectTransform target)
    {
        if (Endless)
            return;

        StopMovement();
        var view = VisibleRect.LocalRect;
        var targetBounds = target.GetBoundsIn(VisibleRect).Grow(MathF.Min(target.Size.X, target.Size.Y) / 2);
        float x = Horizontal ? GetScrollDistance(view.Left, view.Right, targetBounds.Left, targetBounds.Right) : 0;
        float y = Vertical ? GetScrollDistance(view.Bottom, view.Top, targetBounds.Bottom, targetBounds.Top) : 0;
        MoveContent(new(x, y));
        MoveContent(GetOffsetIntoBounds());
    }

    static float GetScrollDistance(float viewLow, float viewHigh, float low, float high)
    {
        if (low < viewLow)
            return viewLow - low;
        if (high <= viewHigh)
            return 0;

        // The content moves by the shorter distance, so that the low end of a large target stays visible.
        float toShowHighEnd = viewHigh - high;
        float toAlignLowEnd = viewLow - low;
        return Math.Max(toShowHighEnd, toAlignLowEnd);
    }

    /// <summary>The scroll position, from 0 to 1 on each axis. (0, 1) shows the upper left corner.</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            var (view, content) = GetViewAndContent();
            return new(
                GetNormalizedPosition(view.Left, content.Left, content.Width - view.Width),
                GetNormalizedPosition(view.Bottom, content.Bottom, content.Height - view.Height, defaultValue: 1)
            );
        }
        set
        {
            var (view, content) = GetViewAndContent();
            var hidden = Vector2.Max(content.Size - view.Size, default);
            MoveContent(view.Min - value * hidden - content.Min);
            NotifyIfScrolled();
        }
    }

    static float GetNormalizedPosition(float view, float content, float hiddenLength, float defaultValue = 0) =>
        hiddenLength <= 0.01f ? defaultValue : (view - content) / hiddenLength;

    (Rect View, Rect Content) GetViewAndContent() => (VisibleRect.LocalRect, Content.GetBoundsIn(VisibleRect));

    void MoveContent(Vector2 offset)
    {
        if (offset != default)
            Content.AnchoredPosition += offset;
    }

    /// <summary>Returns how far the content must move so that there is no gap at its edges.</summary>
    Vector2 GetOffsetIntoBounds()
    {
        if (Endless)
            return default;
        var (view, content) = GetViewAndContent();
        return new(
            Horizontal ? GetOffsetIntoBounds(view.Left, view.Right, content.Left, content.Right, startsLow: true) : 0,
            Vertical ? GetOffsetIntoBounds(view.Bottom, view.Top, content.Bottom, content.Top, startsLow: false) : 0
        );
    }

    // Content that is smaller than the view is aligned to its start: the left or upper edge.
    static float GetOffsetIntoBounds(float viewLow, float viewHigh, float low, float high, bool startsLow)
    {
        if (high - low <= viewHigh - viewLow)
            return startsLow ? viewLow - low : viewHigh - high;
        if (low > viewLow)
            return viewLow - low;
        return high < viewHigh ? viewHigh - high : 0;
    }

    public void OnPointerDown(PointerEvent e) => StopMovement();

    public virtual void OnBeginDrag(PointerEvent e)
    {
        // The point where the press became a drag. In a slow frame, the pointer has already moved further.
        var screenGrip = e.PressPosition + Vector2.Normalize(e.Position - e.PressPosition) * UiInput.DragThreshold;
        if (!AcceptsInput || !Content || !VisibleRect.TryGetLocalPoint(screenGrip, out _grip))
            return;

        _isDragged = true;
        _movementInFrame = default;
        _contentAtGrip = Content.AnchoredPosition;
        _draggedTo = _contentAtGrip;
    }

    public virtual void OnDrag(PointerEvent e)
    {
        if (!_isDragged || !AcceptsInput || !VisibleRect.TryGetLocalPoint(e.Position, out var pointer))
            return;

        var movement = pointer - _grip;
        if (!Horizontal)
            movement.X = 0;
        if (!Vertical)
            movement.Y = 0;

        var positionBefore = Content.AnchoredPosition;
        _contentAtGrip += positionBefore - _draggedTo; // A layout may have moved the content under the pointer.
        Content.AnchoredPosition = _contentAtGrip + movement;

        // Beyond its end, the content follows the pointer less and less.
        var toBounds = GetOffsetIntoBounds();
        var view = VisibleRect.Size;
        Vector2 remainingGap = new(ApplyElasticity(toBounds.X, view.X), ApplyElasticity(toBounds.Y, view.Y));
        Content.AnchoredPosition += toBounds - remainingGap;

        _draggedTo = Content.AnchoredPosition;
        _movementInFrame += _draggedTo - positionBefore; // For the speed after the release.
    }

    /// <summary>Returns a smaller gap. However far the player drags, it stays smaller than the view.</summary>
    static float ApplyElasticity(float gap, float view)
    {
        const float elasticity = 0.55f;
        if (view <= 0)
            return 0;
        float fractionOfView = 1 - 1 / (MathF.Abs(gap) * elasticity / view + 1);
        return MathF.CopySign(fractionOfView, gap) * view;
    }

    public virtual void OnEndDrag(PointerEvent e) => _isDragged = false;

    /// <summary>Cancels a drag that was meant for something else, and moves the content back to where it was.</summary>
    protected void CancelDrag()
    {
        if (!_isDragged)
            return;
        _isDragged = false;
        StopMovement();
        Content.AnchoredPosition = _contentAtGrip;
    }

    /// <summary>Ends a drag, because a disabled view does not receive <see cref="OnEndDrag"/>.</summary>
    protected override void OnDisabled() => _isDragged = false;

    public virtual void OnScroll(PointerEvent e)
    {
        if (!AcceptsInput || !Content)
            return;

        // Most wheels have only one axis, so a horizontal list follows the vertical one too.
        float horizontalSteps = Vertical ? e.Scroll.X : e.Scroll.X - e.Scroll.Y;
        var movement = -WheelStep * new Vector2(Horizontal ? horizontalSteps : 0, Vertical ? e.Scroll.Y : 0);
        if (Endless)
        {
            // The code that fills endless content uses the speed, so this adds the speed that leads to the movement. A
            // speed v that drops to v * f in each second moves the content by -v / ln(f) in total.
            float speedPerDistance = -MathF.Log(SpeedKeptPerSecond);
            _velocity += movement * speedPerDistance;
            return;
        }

        MoveContent(movement);
        MoveContent(GetOffsetIntoBounds());
        StopMovement();
    }

    protected override void LateFrame()
    {
        if (!Content)
            return;

        if (_isDragged)
            MeasureDragSpeed(Clock.UnscaledDelta);
        bool isHeld = _isDragged && AcceptsInput;
        if (!isHeld && (_velocity != default || GetOffsetIntoBounds() != default))
            ApplyInertia(Clock.UnscaledDelta);
        NotifyIfScrolled();
    }

    /// <summary>
    /// Measures the speed of a drag, with which the content continues to move after the release. If the pointer stops
    /// before that, the speed goes down to 0.
    /// </summary>
    void MeasureDragSpeed(float seconds)
    {
        if (seconds > 0)
            _velocity = Vector2.Lerp(_movementInFrame / seconds, _velocity, MathF.Pow(0.5f, seconds / SpeedHalfLife));
        _movementInFrame = default;
    }

    void ApplyInertia(float seconds)
    {
        var toBounds = GetOffsetIntoBounds();
        Content.AnchoredPosition += new Vector2(
            ApplyInertia(ref _velocity.X, toBounds.X, seconds),
            ApplyInertia(ref _velocity.Y, toBounds.Y, seconds)
        );
    }

    /// <summary>Updates the speed, and returns how far the content moves in this time.</summary>
    static float ApplyInertia(ref float velocity, float toBounds, float seconds)
    {
        if (toBounds != 0)
        {
            velocity = 0;
            return MathF.Abs(toBounds) < 0.5f ? toBounds : toBounds * (1 - MathF.Exp(-seconds / SpringBackSeconds));
        }

        velocity *= MathF.Pow(SpeedKeptPerSecond, seconds);
        if (MathF.Abs(velocity) < MinInertiaSpeed)
            velocity = 0;
        return velocity * seconds;
    }

    void NotifyIfScrolled()
    {
        // If all of the content is visible, its normalized position is constant. Endless content can still have moved.
        var position = NormalizedPosition;
        bool hasContentMoved = Endless && Content.AnchoredPosition != _reportedContentPosition;
        if (position == _reportedPosition && !hasContentMoved)
            return;

        _reportedPosition = position;
        Changed?.Invoke(position);
        _reportedContentPosition = Content.AnchoredPosition; // The handlers can move endless content.
    }
}
