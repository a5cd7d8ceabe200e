namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Something to click. One that does something, rather than lead somewhere, is <see cref="Careful"/>: it takes a tap only
/// when it has been seen there for half a second, saying what it says now. So the second click of a double one never does
/// what the first has brought under the finger. What the player has chosen elsewhere, he need not wait for.
/// </summary>
public class Button : Selectable, IPointerClick
{
    const double TimeToRead = 0.5;
    const double TimeToLookUp = 1.2;
    const double ShortestRepeat = 0.25;

    bool? _careful;
    bool _isWaiting;
    double _asked = double.NegativeInfinity;
    Vector2 _place;

    public event Action Clicked;

    /// <summary>A click is taken. For what only goes with it, such as its sound.</summary>
    public event Action Taken;

    /// <summary>
    /// Unless a template says so, whatever does more than lead to another window is. "no" is for what is tapped quickly
    /// on purpose, again and again.
    /// </summary>
    public bool Careful
    {
        get => _careful ?? (Deliberate || IsDeed);
        set => _careful = value;
    }

    /// <summary>
    /// It costs something, leads into a fight or cannot be taken back. Whoever knows the way taps on at one place, every half
    /// second to second, and must not do that by it: where it has come under his resting hand, it gives him time to look up.
    /// </summary>
    public bool Deliberate { get; set; }

    /// <summary>It is tapped quickly on purpose.</summary>
    internal bool IsQuick => _careful == false;

    /// <summary>
    /// Whatever its answer changes, the next click does and costs the same, or else the button itself says so. Then one can
    /// tap on quickly, and only the second click of a double one is not meant.
    /// </summary>
    public bool Repeatable { get; set; }

    private protected virtual bool IsDeed => false;

    private protected bool HasMoreThan(Action own) => Clicked != null && Clicked != own;

    /// <summary>What the last click has asked for is on its way. Until it has come, there is nothing to click.</summary>
    public bool IsWaiting
    {
        get => _isWaiting;
        set
        {
            _isWaiting = value;
            if (value)
            {
                _asked = UiEvents.TakenPressTime;
                UiEvents.ForgetTouch(); // What the server makes of it, such as a list that closes up, has to be read.
            }
            else if (!Repeatable)
                NewSince = UiEvents.News; // what has come may have changed all around it
            Refresh();
        }
    }

    /// <summary>Whether a tap now would be taken, as far as time is concerned.</summary>
    public bool IsReady => IsReadyAt(UiEvents.SeenTime);

    bool IsReadyAt(double time) =>
        !Careful
        || !_isWaiting
            && time - _asked >= ShortestRepeat
            && time - OfferedSince >= TimeToRead
            && (!Deliberate || time - Unread(UiEvents.Surprise(Object)) >= TimeToLookUp);

    double OfferedSince
    {
        get
        {
            double since = Math.Max(Unread(NewSince), SaidSince(Object));
            if (UiEvents.Arrival.Object == Object)
                since = Math.Max(since, UiEvents.Arrival.Time);
            for (var at = Transform; at != null; at = at.Parent)
                foreach (var part in at.Object.Components)
                    if (part is IRenewed renewed)
                        since = Math.Max(since, Unread(renewed.NewSince));
            return since;
        }
    }

    /// <summary>A double click happens at one place, so what a press elsewhere has brought holds up nothing.</summary>
    double Unread(News news) => news.Press is { } place && !IsAt(place) ? 0 : news.Time;

    bool IsAt(Vector2 place) =>
        Object.Rect.ToLocalPoint(place, out var point) && Object.Rect.Rect.Grow(UiEvents.UnsteadyHand).Contains(point);

    /// <summary>What hangs on a canvas of its own, such as a tooltip, only lies over it.</summary>
    double SaidSince(SceneObject o)
    {
        double since = 0;
        if (o.Graphic is { IsActiveAndEnabled: true } graphic)
            since = graphic.IsSeen ? Unread(graphic.NewSince) : UiEvents.SeenTime;
        foreach (var child in o.Transform.Children)
            if (child.Object.ActiveSelf && child.Object.Get<Canvas>() == null)
                since = Math.Max(since, SaidSince(child.Object));
        return since;
    }

    /// <summary>It lights up when it can be tapped, so nobody wonders why it does not answer.</summary>
    private protected override bool IsInviting => IsReady;

    public void OnPointerClick(PointerEvent e)
    {
        if (IsReadyAt(UiEvents.TakenPressTime))
            Tap();
    }

    private protected virtual void Tap() => Click();

    /// <summary>From now on a click does nothing but what is added later.</summary>
    public void ForgetClicks() => Clicked = null;

    /// <summary>What a click does, unless the button is off.</summary>
    public void Click()
    {
        if (!IsInteractable)
            return;
        var before = UiEvents.Clicked;
        UiEvents.Clicked = this;
        try
        {
            Taken?.Invoke();
            Clicked?.Invoke();
        }
        finally
        {
            UiEvents.Clicked = before;
        }
    }

    protected override void LateFrame()
    {
        if (IsOver && State == ControlState.Normal)
            Refresh();
        var place = UiSpace.ToScreen(Transform.Position);
        if (Vector2.Distance(place, _place) <= UiEvents.DragThreshold)
            return;
        _place = place;
        NewSince = UiEvents.News;
    }
}

/// <summary>Something above buttons that can come to be about another thing, while they say the same as before.</summary>
public interface IRenewed
{
    News NewSince { get; }
}
