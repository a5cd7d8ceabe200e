namespace Korvo.Engine;

using System.Numerics;

/// <summary>One thing under a point of the window.</summary>
public readonly record struct UiHit(Graphic Graphic)
{
    public SceneObject Object => Graphic.Object;
}

/// <summary>
/// Brings what the player does to the objects of the interface. An event goes to the frontmost graphic under the
/// pointer and rises from there to the first object that answers to it.
/// </summary>
public static class UiEvents
{
    /// <summary>How far the pointer moves, in pixels, before a press becomes a drag.</summary>
    public static float DragThreshold { get; set; } = 10;

    /// <summary>A picture that stood for longer than this was not looked at meanwhile: the next one was late.</summary>
    const double LongestFrame = 0.1;

    const double TimeToRead = 0.5;
    const double TimeToLookUp = 1.2;

    /// <summary>The most seconds between the presses of a double click; people who mean two clicks take longer.</summary>
    const double DoubleClickTime = 0.45;

    /// <summary>As many lie between two taps where one goes on.</summary>
    const double ShortestRepeat = 0.25;

    /// <summary>How far apart, in reference units, the presses of a double click may be.</summary>
    internal const float UnsteadyHand = 12;

    static readonly PointerEvent Event = new();
    static readonly List<SceneObject> Entered = [];
    static readonly List<UiHit> Hits = [];

    /// <summary>The control that is held down, until it is let go or dragged along.</summary>
    static SceneObject _heldControl;
    static SceneObject _dragCandidate;

    /// <summary>When and where the player last tapped, on which control, and what that said then; null where nothing answers.</summary>
    static (double Time, Vector2 Place, SceneObject Control, int Says) _tap;

    /// <summary>Where the hand rests, which control a tap there would get to, what that says, and from when on it takes one.</summary>
    static (Vector2 Place, SceneObject Control, int Says, double From) _offer;

    /// <summary>The object that has the keyboard.</summary>
    public static SceneObject Selected { get; private set; }

    /// <summary>Off while nothing may be touched.</summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>
    /// As they were held at the event that is being handled; by the end of a slow frame they may be up again.
    /// </summary>
    public static Modifiers Modifiers { get; private set; }

    /// <summary>The last press has met nothing of the interface, and is no second one for what has gone since.</summary>
    public static bool IsPressForScene { get; private set; }

    /// <summary>The last press was the second of a double click, so it asks for nothing new.</summary>
    public static bool IsDoubleClick { get; private set; }

    /// <summary>
    /// For how many seconds the player has had the interface before his eyes. What he taps while a frame takes long is
    /// meant for what he saw before it.
    /// </summary>
    public static double SeenTime { get; private set; }

    /// <summary>The button whose click is being answered just now; null otherwise.</summary>
    public static Button Clicked { get; internal set; }

    /// <summary>Finds all graphics under a point, frontmost first.</summary>
    public static void RaycastAll(Vector2 screen, List<UiHit> hits)
    {
        hits.Clear();
        var order = Canvas.InDrawOrder;
        for (int i = order.Count - 1; i >= 0; i--)
        {
            var g = order[i];
            if (
                g.IsActiveAndEnabled
                && g.RaycastTarget
                && g.Inherited.BlocksRaycasts
                && g.Object.Rect.Contains(screen)
                && IsInMasks(g, screen)
            )
                hits.Add(new(g));
        }
    }

    static bool IsInMasks(Graphic g, Vector2 screen)
    {
        for (var mask = g.Inherited.Mask; mask != null; mask = mask.Outer)
            if (mask.Enabled && mask.Object.Rect.ToLocalPoint(screen, out var p) && !mask.Clip.Contains(p))
                return false;
        return true;
    }

    internal static void Run()
    {
        SeenTime += Math.Min(Clock.UnscaledDelta, LongestFrame);
        // What has gone without ever answering was only in his way.
        if (_tap.Control == null && Event.PressTarget is { ActiveInHierarchy: false })
            _tap.Time = double.NegativeInfinity;
        // They would keep all of their place in memory until the next press.
        if (Event.PressTarget is { IsAlive: false })
            Event.PressTarget = null;
        if (_tap.Control is { IsAlive: false } && SeenTime - _tap.Time > TimeToLookUp)
            _tap.Control = null;
        foreach (var e in Device.Events)
        {
            Event.Delta = e.Position - Event.Position;
            Event.Position = e.Position;
            Event.Button = e.Button;
            Modifiers = e.Modifiers;
            Point();
            switch (e.Kind)
            {
                case InputKind.Move:
                    Move();
                    break;
                case InputKind.Press:
                    Press(e.Button);
                    break;
                case InputKind.Release:
                    Release(e.Button);
                    break;
                case InputKind.Scroll:
                    Event.Scroll = e.Steps;
                    Send<IScroll>(Event.Target, static (h, e) => h.OnScroll(e));
                    break;
                case InputKind.KeyDown:
                    Keyboard(e, static (k, e) => k.OnKey(e.Key));
                    break;
                case InputKind.Text:
                    Keyboard(e, static (k, e) => k.OnText(e.Text));
                    break;
            }
        }
        // What lies under a resting pointer may have changed too.
        if (Device.Events.Count == 0)
            Point();
    }

    static SceneObject Frontmost(Vector2 place)
    {
        if (!Enabled)
            return null;
        RaycastAll(place, Hits);
        return Hits.Count > 0 ? Hits[0].Object : null;
    }

    static void Point()
    {
        var target = Frontmost(Event.Position);
        NoteOffer(target);
        if (target == Event.Target && (target == null || target.IsAlive))
            return;
        Event.Target = target;

        for (int i = Entered.Count - 1; i >= 0; i--)
        {
            var o = Entered[i];
            if (o && target != null && IsAtOrAbove(o, target))
                continue;
            Entered.RemoveAt(i);
            if (o)
                Tell<IPointerExit>(o, static (h, e) => h.OnPointerExit(e));
        }
        for (var t = target?.Transform; t != null; t = t.Parent)
        {
            if (Entered.Contains(t.Object))
                continue;
            Entered.Add(t.Object);
            Tell<IPointerEnter>(t.Object, static (h, e) => h.OnPointerEnter(e));
        }
    }

    /// <summary>What the hand moves to, the player means. What comes or changes under it, he has to read.</summary>
    static void NoteOffer(SceneObject target)
    {
        var control = Offered(target);
        int says = control?.Get<Button>()?.Says() ?? 0;
        if (!IsNear(Event.Position, _offer.Place))
            _offer = (Event.Position, control, says, double.NegativeInfinity);
        else if (control != _offer.Control && Offered(Frontmost(_offer.Place)) == _offer.Control)
            _offer = (Event.Position, control, says, _offer.From);
        else if ((control, says) != (_offer.Control, _offer.Says))
            _offer = (_offer.Place, control, says, TakenFrom(control, says));
    }

    /// <summary>What fades in comes when it can be seen.</summary>
    static SceneObject Offered(SceneObject target) => target?.Graphic.IsSeen == true ? Control(target) : null;

    /// <summary>
    /// Whoever knows the way taps on at one place, every half second to second, before he has seen what came there; so he needs
    /// time to look up. What is not careful only has to know that the second press of a double click is none for it.
    /// </summary>
    static double TakenFrom(SceneObject control, int says)
    {
        var button = control?.Get<Button>();
        bool isCareful = button is { Careful: true };
        bool isSurprise =
            IsNear(Event.Position, _tap.Place)
            && SeenTime - _tap.Time <= TimeToLookUp
            && (control != _tap.Control || isCareful && says != _tap.Says)
            && button is not { GoesOn: true };
        if (isCareful)
            return SeenTime + (isSurprise ? TimeToLookUp : TimeToRead);
        return isSurprise ? _tap.Time + DoubleClickTime : double.NegativeInfinity;
    }

    internal static bool IsRead(SceneObject control) => control != _offer.Control || SeenTime >= _offer.From;

    /// <summary>
    /// What the server has made of a click may have changed all around the button. Until then the player has waited for it, so
    /// it is as if he had tapped just now.
    /// </summary>
    internal static void NoteAnswer(Button button)
    {
        if (button.Object == _offer.Control)
            _offer.From = Math.Max(_offer.From, button.GoesOn ? _tap.Time + ShortestRepeat : SeenTime + TimeToRead);
        if (button.Object == _tap.Control)
            _tap.Time = SeenTime;
    }

    static bool IsNear(Vector2 a, Vector2 b) => Vector2.Distance(a, b) <= UnsteadyHand * UiSpace.Scale;

    static bool IsAtOrAbove(SceneObject o, SceneObject below)
    {
        for (var t = below.Transform; t != null; t = t.Parent)
            if (t.Object == o)
                return true;
        return false;
    }

    /// <summary>What is refused is no first press of a double click either, so whoever taps on gets through.</summary>
    static void Press(PointerButton button)
    {
        if (button != PointerButton.Left)
            return;
        Event.PressPosition = Event.Position;
        Event.PressTarget = Event.Target;
        _dragCandidate = Handler<IDrag>(Event.Target);

        var control = Control(Event.Target);
        bool isTaken = SeenTime >= _offer.From && control?.Get<Button>() is not { IsReady: false };
        IsDoubleClick =
            control == _tap.Control && SeenTime - _tap.Time <= DoubleClickTime && IsNear(Event.Position, _tap.Place);
        IsPressForScene = isTaken && !Event.Target;
        if (!isTaken)
            return;
        _tap = (SeenTime, Event.Position, control, _offer.Says);
        _offer.Place = Event.Position;
        if (!IsDoubleClick && !IsInSelected(Event.Target))
            Select(null);
        _heldControl = control;
        Send<IPointerDown>(Event.Target, static (h, e) => h.OnPointerDown(e));
    }

    static SceneObject Control(SceneObject target) => Handler<IPointerDown>(target) ?? Handler<IPointerClick>(target);

    static bool IsInSelected(SceneObject target) => target && Selected && IsAtOrAbove(Selected, target);

    static void Move()
    {
        if (!Event.Dragged)
        {
            if (!_dragCandidate || Vector2.Distance(Event.Position, Event.PressPosition) < DragThreshold)
                return;
            Event.Dragged = _dragCandidate;
            _dragCandidate = null;
            // A drag takes the press away from what lies on the dragged object, so a list can be pulled by its buttons.
            if (_heldControl && _heldControl != Event.Dragged)
            {
                Tell<IPointerUp>(_heldControl, static (h, e) => h.OnPointerUp(e));
                _heldControl = null;
            }
            Tell<IBeginDrag>(Event.Dragged, static (h, e) => h.OnBeginDrag(e));
        }
        if (Event.Dragged)
            Tell<IDrag>(Event.Dragged, static (h, e) => h.OnDrag(e));
    }

    static void Release(PointerButton button)
    {
        if (button != PointerButton.Left)
            return;
        var pressed = _heldControl;
        var dragged = Event.Dragged;
        _dragCandidate = null;
        _heldControl = null;
        if (pressed)
            Tell<IPointerUp>(pressed, static (h, e) => h.OnPointerUp(e));
        if (dragged)
        {
            _tap.Time = double.NegativeInfinity; // Who pulls a list and then taps into it does not click twice.
            Send<IDrop>(Event.Target, static (h, e) => h.OnDrop(e));
            Tell<IEndDrag>(dragged, static (h, e) => h.OnEndDrag(e));
        }
        else if (
            pressed
            && Handler<IPointerClick>(Event.Target) is { } clicked
            && clicked == Handler<IPointerClick>(Event.PressTarget)
            && _offer.From <= _tap.Time
        )
            Tell<IPointerClick>(clicked, static (h, e) => h.OnPointerClick(e));
        Event.Dragged = null;
    }

    /// <summary>Gives the keyboard to an object, or to nobody.</summary>
    public static void Select(SceneObject o)
    {
        if (Selected == o)
            return;
        var before = Selected;
        Selected = o;
        if (before)
            Tell<IKeyboard>(before, static (h, _) => h.OnSelected(false));
        if (o)
            Tell<IKeyboard>(o, static (h, _) => h.OnSelected(true));
    }

    static void Keyboard(InputEvent e, Action<IKeyboard, InputEvent> act)
    {
        if (!Selected || !Selected.ActiveInHierarchy)
            return;
        foreach (var c in Selected.Components)
            if (c is IKeyboard k)
            {
                Faults.Guard(() => act(k, e));
                return;
            }
    }

    /// <summary>The nearest object, from <paramref name="from"/> upwards, that answers to an event.</summary>
    static SceneObject Handler<T>(SceneObject from)
        where T : class
    {
        if (!from)
            return null;
        for (var t = from.Transform; t != null; t = t.Parent)
            foreach (var c in t.Object.Components)
                if (c is T && c.IsActiveAndEnabled)
                    return t.Object;
        return null;
    }

    static SceneObject Send<T>(SceneObject from, Action<T, PointerEvent> call)
        where T : class
    {
        var handler = Handler<T>(from);
        if (handler)
            Tell(handler, call);
        return handler;
    }

    static void Tell<T>(SceneObject o, Action<T, PointerEvent> call)
        where T : class
    {
        for (int i = 0; i < o.Components.Count; i++)
        {
            var c = o.Components[i];
            if (c is not T handler || !c.IsActiveAndEnabled)
                continue;
            try
            {
                call(handler, Event);
            }
            catch (Exception e)
            {
                Faults.Report(e, $"{typeof(T).Name} of \"{o.Name}\"");
            }
        }
    }

    internal static void ForgetPointer() => Event.Position = default;

    internal static void Reset()
    {
        Entered.Clear();
        Hits.Clear();
        Selected = null;
        _dragCandidate = null;
        _heldControl = null;
        Event.Target = null;
        Event.PressTarget = null;
        Event.Dragged = null;
        _tap = (double.NegativeInfinity, default, null, 0);
        IsDoubleClick = false;
        IsPressForScene = false;
        _offer = default;
        Clicked = null;
        SeenTime = 0;
        Enabled = true;
    }
}
