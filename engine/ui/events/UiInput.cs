namespace Korvo.Engine;

using System.Numerics;

/// <summary>A graphic under a point of the window.</summary>
public readonly record struct UiHit(Graphic Graphic)
{
    public SceneObject Object => Graphic.Object;
}

/// <summary>
/// Sends the player's input to the objects of the interface. An event goes to the frontmost graphic under the pointer,
/// and from there up the tree to the first object that handles it.
/// </summary>
public static class UiInput
{
    /// <summary>The distance in pixels at which a press becomes a drag.</summary>
    public static float DragThreshold { get; set; } = 10;

    /// <summary>Longer frames count only this much in <see cref="VisibleTime"/>, as they show nothing new.</summary>
    const double LongestFrame = 0.1;

    static readonly PointerEvent Event = new();
    static readonly List<SceneObject> Entered = [];
    static readonly List<UiHit> Hits = [];

    /// <summary>The control that is pressed, until it is released or a drag begins.</summary>
    static SceneObject _heldControl;
    static SceneObject _dragCandidate;

    /// <summary>The object that receives keyboard input.</summary>
    public static SceneObject Selected { get; private set; }

    /// <summary>If false, the interface receives no pointer events.</summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>The modifier keys at the time of the event. After a slow frame, they may be up again.</summary>
    public static Modifiers Modifiers { get; private set; }

    /// <summary>
    /// Whether the last press was meant for the scene. False if it hit the interface, or if it was the second press of
    /// a double click on something that has disappeared since.
    /// </summary>
    public static bool IsPressForScene { get; private set; }

    /// <summary>Whether the last press completed a double click. It must not trigger anything new.</summary>
    public static bool IsDoubleClick { get; private set; }

    /// <summary>
    /// Seconds for which the player has seen the interface. Long frames count less, because a tap during such a frame
    /// is meant for what was visible before it.
    /// </summary>
    public static double SeenTime { get; private set; }

    /// <summary>The button whose click is being handled right now; null otherwise.</summary>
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
        // Even without events, another object can have appeared under the pointer.
        if (Device.Events.Count == 0)
            Point();
    }

    internal static SceneObject Frontmost(Vector2 place)
    {
        if (!Enabled)
            return null;
        RaycastAll(place, Hits);
        return Hits.Count > 0 ? Hits[0].Object : null;
    }

    static void Point()
    {
        var target = Frontmost(Event.Position);
        TapRule.Look(Event.Position, target);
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

    static bool IsAtOrAbove(SceneObject o, SceneObject below)
    {
        for (var t = below.Transform; t != null; t = t.Parent)
            if (t.Object == o)
                return true;
        return false;
    }

    /// <summary>
    /// Handles a press. If the press is ignored, it does not count as the first one of a double click either, so that
    /// the next press can be accepted.
    /// </summary>
    static void Press(PointerButton button)
    {
        if (button != PointerButton.Left)
            return;
        Event.PressPosition = Event.Position;
        Event.PressTarget = Event.Target;
        _dragCandidate = Handler<IDrag>(Event.Target);

        var control = Control(Event.Target);
        bool isTaken = TapRule.IsRead(control) && control?.Get<Button>() is not { IsReady: false };
        IsDoubleClick = TapRule.IsSecondTap;
        IsPressForScene = isTaken && !Event.Target;
        if (!isTaken)
            return;
        TapRule.NoteTap(Event.Position);
        if (!IsDoubleClick && !IsInSelected(Event.Target))
            Select(null);
        _heldControl = control;
        Send<IPointerDown>(Event.Target, static (h, e) => h.OnPointerDown(e));
    }

    internal static SceneObject Control(SceneObject o) => Handler<IPointerDown>(o) ?? Handler<IPointerClick>(o);

    static bool IsInSelected(SceneObject target) => target && Selected && IsAtOrAbove(Selected, target);

    static void Move()
    {
        if (!Event.Dragged)
        {
            if (!_dragCandidate || Vector2.Distance(Event.Position, Event.PressPosition) < DragThreshold)
                return;
            Event.Dragged = _dragCandidate;
            _dragCandidate = null;
            TapRule.Reset(); // A drag and then a tap are no double click.
            // Cancels the press on a control inside the dragged object. This way, a list can be dragged by its buttons.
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
            Send<IDrop>(Event.Target, static (h, e) => h.OnDrop(e));
            Tell<IEndDrag>(dragged, static (h, e) => h.OnEndDrag(e));
        }
        else if (
            pressed
            && Handler<IPointerClick>(Event.Target) is { } clicked
            && clicked == Handler<IPointerClick>(Event.PressTarget)
            && TapRule.IsRead(pressed)
        )
            Tell<IPointerClick>(clicked, static (h, e) => h.OnPointerClick(e));
        Event.PressTarget = null;
        Event.Dragged = null;
    }

    /// <summary>Sends keyboard input to this object from now on, or to no object if it is null.</summary>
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

    /// <summary>Finds the nearest object that handles this kind of event, up the tree from here.</summary>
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
        IsDoubleClick = false;
        IsPressForScene = false;
        TapRule.Reset();
        Clicked = null;
        SeenTime = 0;
        Enabled = true;
    }
}
