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
public static class UiInput
{
    /// <summary>How far the pointer moves, in pixels, before a press becomes a drag.</summary>
    public static float DragThreshold { get; set; } = 10;

    /// <summary>A picture that stood for longer than this was not looked at meanwhile: the next one was late.</summary>
    const double LongestFrame = 0.1;

    static readonly PointerEvent Event = new();
    static readonly List<SceneObject> Entered = [];
    static readonly List<UiHit> Hits = [];

    /// <summary>The control that is held down, until it is let go or dragged along.</summary>
    static SceneObject _heldControl;
    static SceneObject _dragCandidate;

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

    /// <summary>What is refused is no first press of a double click either, so whoever taps on gets through.</summary>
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
            TapRule.Reset(); // Who pulls a list and then taps into it does not click twice.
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
        IsDoubleClick = false;
        IsPressForScene = false;
        TapRule.Reset();
        Clicked = null;
        SeenTime = 0;
        Enabled = true;
    }
}
