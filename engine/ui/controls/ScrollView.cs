namespace Korvo.Engine;

using System.Numerics;

/// <summary>Shows a part of a larger content that can be pulled, thrown and rolled.</summary>
public class ScrollView : Component, IBeginDrag, IDrag, IEndDrag, IPointerDown, IScroll
{
    /// <summary>Share of its speed that a thrown content keeps after one second.</summary>
    const float Glide = 0.135f;

    /// <summary>About how long the content takes to spring back, in seconds.</summary>
    const float Spring = 0.1f;
    const float SlowestThrow = 1;

    /// <summary>In how many seconds a pull forgets half of the speed that it had before.</summary>
    const float SpeedMemory = 0.02f;

    Vector2 _velocity;
    Vector2 _reported = new(float.NaN);
    Vector2 _reportedPlace;
    Vector2 _grip;
    Vector2 _contentAtGrip;
    Vector2 _draggedTo;

    /// <summary>How far the player has pulled the content in this frame.</summary>
    Vector2 _pulled;
    bool _isDragged;

    public RectTransform Content { get; set; }

    /// <summary>The window onto the content; the view's own rectangle if none is set.</summary>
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

    /// <summary>The content does not stop at its edges: whoever fills it decides where it ends.</summary>
    public bool Endless { get; set; }

    /// <summary>Off: the player cannot move the content, but code can.</summary>
    public bool Input { get; set; } = true;

    /// <summary>Reference units for one notch of the wheel.</summary>
    public float WheelStep { get; set; } = 120;

    /// <summary>The new <see cref="NormalizedPosition"/>, whoever moved the content.</summary>
    public event Action<Vector2> Changed;

    /// <summary>Where the content is seen.</summary>
    public RectTransform Window => Viewport ? Viewport : Object.Rect;

    /// <summary>In reference units a second.</summary>
    public Vector2 Velocity
    {
        get => _velocity;
        set => _velocity = value;
    }

    public void Stop() => _velocity = default;

    /// <summary>Closes at once the gap that a shorter content has left, unless the player holds it.</summary>
    public void Settle()
    {
        if (!_isDragged)
            Move(Gap());
    }

    /// <summary>Moves the content just so far that this part of it is seen, with some room around it.</summary>
    public void Show(RectTransform part)
    {
        if (Endless)
            return;
        Stop();
        var view = Window.Rect;
        var seen = part.BoundsIn(Window).Grow(MathF.Min(part.Size.X, part.Size.Y) / 2);
        float x = Horizontal ? Way(view.Left, view.Right, seen.Left, seen.Right) : 0;
        float y = Vertical ? Way(view.Bottom, view.Top, seen.Bottom, seen.Top) : 0;
        Move(new(x, y));
        Move(Gap());
    }

    static float Way(float viewLow, float viewHigh, float low, float high)
    {
        if (low < viewLow)
            return viewLow - low;
        return high > viewHigh ? Math.Max(viewHigh - high, viewLow - low) : 0;
    }

    /// <summary>
    /// How far the view is from the content's lower left corner, 0 to 1 on each axis: y is 1 at the top.
    /// </summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            var (view, content) = Areas();
            return new(
                Place(view.Left, content.Left, content.Width - view.Width),
                Place(view.Bottom, content.Bottom, content.Height - view.Height, 1)
            );
        }
        set
        {
            var (view, content) = Areas();
            var hidden = Vector2.Max(content.Size - view.Size, default);
            Move(view.Min - value * hidden - content.Min);
            Report();
        }
    }

    static float Place(float view, float content, float hidden, float none = 0) =>
        hidden <= 0.01f ? none : (view - content) / hidden;

    (Rect View, Rect Content) Areas() => (Window.Rect, Content.BoundsIn(Window));

    void Move(Vector2 by)
    {
        if (by != default)
            Content.AnchoredPosition += by;
    }

    /// <summary>How far the content must move so that no gap shows.</summary>
    Vector2 Gap()
    {
        if (Endless)
            return default;
        var (view, content) = Areas();
        return new(
            Horizontal ? Gap(view.Left, view.Right, content.Left, content.Right, true) : 0,
            Vertical ? Gap(view.Bottom, view.Top, content.Bottom, content.Top, false) : 0
        );
    }

    // Content smaller than the view rests at its start: the left or upper edge.
    static float Gap(float viewLow, float viewHigh, float low, float high, bool startsLow)
    {
        if (high - low <= viewHigh - viewLow)
            return startsLow ? viewLow - low : viewHigh - high;
        if (low > viewLow)
            return viewLow - low;
        return high < viewHigh ? viewHigh - high : 0;
    }

    public void OnPointerDown(PointerEvent e) => Stop();

    public virtual void OnBeginDrag(PointerEvent e)
    {
        // Where the pull became one, which a slow frame notices late.
        var grip = e.PressPosition + Vector2.Normalize(e.Position - e.PressPosition) * UiInput.DragThreshold;
        if (!Input || !Content || !Window.ToLocalPoint(grip, out _grip))
            return;
        _isDragged = true;
        _pulled = default;
        _contentAtGrip = Content.AnchoredPosition;
        _draggedTo = _contentAtGrip;
    }

    public virtual void OnDrag(PointerEvent e)
    {
        if (!_isDragged || !Input || !Window.ToLocalPoint(e.Position, out var p))
            return;
        var way = p - _grip;
        if (!Horizontal)
            way.X = 0;
        if (!Vertical)
            way.Y = 0;
        var before = Content.AnchoredPosition;
        _contentAtGrip += before - _draggedTo; // A layout may have moved the content under the pointer.
        Content.AnchoredPosition = _contentAtGrip + way;

        // Past its end the content follows ever more reluctantly.
        var gap = Gap();
        var view = Window.Size;
        Content.AnchoredPosition += new Vector2(gap.X - Stretch(gap.X, view.X), gap.Y - Stretch(gap.Y, view.Y));
        _draggedTo = Content.AnchoredPosition;
        _pulled += _draggedTo - before;
    }

    static float Stretch(float gap, float view) =>
        view <= 0 ? 0 : MathF.CopySign(1 - 1 / (MathF.Abs(gap) * 0.55f / view + 1), gap) * view;

    public virtual void OnEndDrag(PointerEvent e) => _isDragged = false;

    /// <summary>The pull was meant for something else: the content goes back to where it lay.</summary>
    protected void TakeBack()
    {
        if (!_isDragged)
            return;
        _isDragged = false;
        Stop();
        Content.AnchoredPosition = _contentAtGrip;
    }

    /// <summary>Who pulls a list while its window closes lets go unheard.</summary>
    protected override void OnDisabled() => _isDragged = false;

    public virtual void OnScroll(PointerEvent e)
    {
        if (!Input || !Content)
            return;
        // A wheel has one axis; a list that only moves sideways follows it too.
        float across = Vertical ? e.Scroll.X : e.Scroll.X - e.Scroll.Y;
        var way = -WheelStep * new Vector2(Horizontal ? across : 0, Vertical ? e.Scroll.Y : 0);
        if (Endless)
        {
            // A throw that goes as far: whoever fills the content goes by its speed.
            _velocity -= way * MathF.Log(Glide);
            return;
        }
        Move(way);
        Move(Gap());
        Stop();
    }

    protected override void LateFrame()
    {
        if (!Content)
            return;
        if (_isDragged)
            FeelSpeed(Clock.UnscaledDelta);
        if (!(_isDragged && Input) && (_velocity != default || Gap() != default))
            Coast(Clock.UnscaledDelta);
        Report();
    }

    /// <summary>What is held still is not thrown when it is let go.</summary>
    void FeelSpeed(float seconds)
    {
        if (seconds > 0)
            _velocity = Vector2.Lerp(_pulled / seconds, _velocity, MathF.Pow(0.5f, seconds / SpeedMemory));
        _pulled = default;
    }

    void Coast(float seconds)
    {
        var gap = Gap();
        Content.AnchoredPosition += new Vector2(
            Coast(ref _velocity.X, gap.X, seconds),
            Coast(ref _velocity.Y, gap.Y, seconds)
        );
    }

    static float Coast(ref float velocity, float gap, float seconds)
    {
        if (gap != 0)
        {
            velocity = 0;
            return MathF.Abs(gap) < 0.5f ? gap : gap * (1 - MathF.Exp(-seconds / Spring));
        }
        velocity *= MathF.Pow(Glide, seconds);
        if (MathF.Abs(velocity) < SlowestThrow)
            velocity = 0;
        return velocity * seconds;
    }

    void Report()
    {
        var now = NormalizedPosition;
        if (now == _reported && (!Endless || Content.AnchoredPosition == _reportedPlace))
            return;
        _reported = now;
        Changed?.Invoke(now);
        _reportedPlace = Content.AnchoredPosition;
    }
}
