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

    /// <summary>Longer frames add only this much to <see cref="VisibleTime"/>, as they show nothing new.</summary>
    const double MaxFrameSeconds = 0.1;

    static readonly PointerEvent Event = new();
    static readonly List<SceneObject> HoveredObjects = [];
    static readonly List<UiHit> Hits = [];

    /// <summary>The control that is pressed, until it is released or a drag begins.</summary>
    static SceneObject _heldControl;

    /// <summary>The object that the player drags if he moves the pressed pointer far enough.</summary>
    static SceneObject _dragCandidate;

    /// <summary>The object that receives keyboard input.</summary>
    public static SceneObject FocusedObject { get; private set; }

    /// <summary>False during a restart. The interface then receives no pointer events.</summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>The modifier keys at the time of the event. After a slow frame, they may be up again.</summary>
    public static Modifiers Modifiers { get; private set; }

    /// <summary>
    /// Whether the last press was meant for the scene. False if it hit the interface, or if it was the second press of
    /// a double click on something that has disappeared since.
    /// </summary>
    public static bool IsPressForScene { get; private set; }

    /// <summary>
    /// Whether the last press completed a double click. Handlers that would do something else with a second press check
    /// this, and ignore it.
    /// </summary>
    public static bool IsDoubleClick { get; private set; }

    /// <summary>
    /// Seconds for which the player has seen the interface. A long frame adds only a part of its time, because a tap
    /// during such a frame is meant for what was visible before it.
    /// </summary>
    public static double VisibleTime { get; private set; }

    /// <summary>The button whose click is being handled right now; null otherwise.</summary>
    public static Button ClickedButton { get; internal set; }

    /// <summary>Finds all graphics under a point, frontmost first.</summary>
    public static void RaycastAll(Vector2 screenPoint, List<UiHit> hits)
    {
        hits.Clear();
        var order = Canvas.GraphicsInDrawOrder;
        for (int i = order.Count - 1; i >= 0; i--)
        {
            var g = order[i];
            if (
                g.IsActiveAndEnabled
                && g.RaycastTarget
                && g.Inherited.BlocksRaycasts
                && g.Object.Rect.Contains(screenPoint)
                && IsInsideMasks(g, screenPoint)
            )
                hits.Add(new(g));
        }
    }

    static bool IsInsideMasks(Graphic graphic, Vector2 screenPoint)
    {
        for (var mask = graphic.Inherited.Mask; mask != null; mask = mask.Outer)
            if (mask.Enabled && !mask.Contains(screenPoint))
                return false;
        return true;
    }

    internal static void ProcessEvents()
    {
        VisibleTime += Math.Min(Clock.UnscaledDelta, MaxFrameSeconds);
        foreach (var input in PlayerInput.Events)
        {
            Event.Delta = input.Position - Event.Position;
            Event.Position = input.Position;
            Event.Button = input.Button;
            Modifiers = input.Modifiers;
            UpdatePointerTarget();
            switch (input.Kind)
            {
                case InputKind.Move:
                    HandleMove();
                    break;
                case InputKind.Press:
                    HandlePress(input.Button);
                    break;
                case InputKind.Release:
                    HandleRelease(input.Button);
                    break;
                case InputKind.Scroll:
                    Event.Scroll = input.ScrollSteps;
                    SendToNearestHandler<IScroll>(Event.Target, static (h, e) => h.OnScroll(e));
                    break;
                case InputKind.KeyDown:
                    SendToFocused(input, static (h, input) => h.OnKey(input.Key));
                    break;
                case InputKind.Text:
                    SendToFocused(input, static (h, input) => h.OnText(input.Text));
                    break;
            }
        }
        // Also checked without events, because another object can have appeared under the pointer.
        if (PlayerInput.Events.Count == 0)
            UpdatePointerTarget();
    }

    internal static SceneObject FindFrontmostObject(Vector2 screenPoint)
    {
        if (!Enabled)
            return null;
        RaycastAll(screenPoint, Hits);
        return Hits.Count > 0 ? Hits[0].Object : null;
    }

    static void UpdatePointerTarget()
    {
        var target = FindFrontmostObject(Event.Position);
        TapFilter.UpdatePointer(Event.Position, target);
        if (target == Event.Target)
            return;
        Event.Target = target;

        for (int i = HoveredObjects.Count - 1; i >= 0; i--)
        {
            var hovered = HoveredObjects[i];
            bool isStillHovered = IsInside(target, outer: hovered);
            if (isStillHovered)
                continue;

            HoveredObjects.RemoveAt(i);
            if (hovered)
                SendTo<IPointerExit>(hovered, static (h, e) => h.OnPointerExit(e));
        }

        for (var t = target?.Transform; t != null; t = t.Parent)
        {
            if (HoveredObjects.Contains(t.Object))
                continue;
            HoveredObjects.Add(t.Object);
            SendTo<IPointerEnter>(t.Object, static (h, e) => h.OnPointerEnter(e));
        }
    }

    /// <summary>Whether the target is the outer object or below it. False if either is null or destroyed.</summary>
    static bool IsInside(SceneObject target, SceneObject outer) =>
        outer && target && target.Transform.IsChildOf(outer.Transform);

    /// <summary>
    /// Handles a press. A press that is ignored is not treated as the first one of a double click, so that the next
    /// press can be accepted.
    /// </summary>
    static void HandlePress(PointerButton button)
    {
        if (button != PointerButton.Left)
            return;
        Event.PressPosition = Event.Position;
        Event.PressTarget = Event.Target;
        _dragCandidate = FindHandler<IDrag>(Event.Target); // An ignored press can still start a drag.

        var control = FindControl(Event.Target);
        bool isReady = control?.GetComponent<Button>()?.AcceptsTaps ?? true; // Some buttons wait for a result first.
        bool isAccepted = isReady && TapFilter.HadTimeToRead(control); // Also checks the scene, if there is no control.
        IsDoubleClick = TapFilter.IsDoubleClick; // Compared with the tap before, which RecordTap replaces.
        IsPressForScene = isAccepted && !Event.Target;
        if (!isAccepted)
            return;

        TapFilter.RecordTap(Event.Position);

        // The second press of a double click keeps the focus, because the first click may have set it.
        if (!IsDoubleClick && !IsInside(Event.Target, outer: FocusedObject))
            SetFocus(null);
        _heldControl = control;
        SendToNearestHandler<IPointerDown>(Event.Target, static (h, e) => h.OnPointerDown(e));
    }

    internal static SceneObject FindControl(SceneObject target) =>
        FindHandler<IPointerDown>(target) ?? FindHandler<IPointerClick>(target);

    static void HandleMove()
    {
        if (!Event.Dragged)
        {
            if (!_dragCandidate || Vector2.Distance(Event.Position, Event.PressPosition) < DragThreshold)
                return;

            Event.Dragged = _dragCandidate;
            _dragCandidate = null;
            TapFilter.Reset(); // A drag and then a tap are no double click.

            // Cancels the press on a control inside the dragged object. This way, a list can be dragged by its buttons.
            if (_heldControl && _heldControl != Event.Dragged)
            {
                SendTo<IPointerUp>(_heldControl, static (h, e) => h.OnPointerUp(e));
                _heldControl = null;
            }
            SendTo<IBeginDrag>(Event.Dragged, static (h, e) => h.OnBeginDrag(e));
        }

        // OnBeginDrag may have destroyed the object.
        if (Event.Dragged)
            SendTo<IDrag>(Event.Dragged, static (h, e) => h.OnDrag(e));
    }

    static void HandleRelease(PointerButton button)
    {
        if (button != PointerButton.Left)
            return;
        var heldControl = _heldControl;
        var dragged = Event.Dragged;
        _dragCandidate = null;
        _heldControl = null;

        if (heldControl)
            SendTo<IPointerUp>(heldControl, static (h, e) => h.OnPointerUp(e));
        if (dragged)
        {
            SendToNearestHandler<IDrop>(Event.Target, static (h, e) => h.OnDrop(e));
            SendTo<IEndDrag>(dragged, static (h, e) => h.OnEndDrag(e));
        }
        else if (heldControl)
        {
            // It is a click if the pointer is still on the same object, and if the player has seen what he clicks: the
            // control may have changed since the press.
            var clicked = FindHandler<IPointerClick>(Event.Target);
            bool isSameObject = clicked != null && clicked == FindHandler<IPointerClick>(Event.PressTarget);
            if (isSameObject && TapFilter.HadTimeToRead(heldControl))
                SendTo<IPointerClick>(clicked, static (h, e) => h.OnPointerClick(e));
        }

        Event.PressTarget = null;
        Event.Dragged = null;
    }

    /// <summary>Sends keyboard input to this object from now on, or to no object if it is null.</summary>
    public static void SetFocus(SceneObject target)
    {
        if (FocusedObject == target)
            return;
        var previouslyFocused = FocusedObject;
        FocusedObject = target;
        if (previouslyFocused)
            SendTo<IKeyboard>(previouslyFocused, static (h, _) => h.OnFocusChanged(isFocused: false));
        if (target)
            SendTo<IKeyboard>(target, static (h, _) => h.OnFocusChanged(isFocused: true));
    }

    static void SendToFocused(InputEvent input, Action<IKeyboard, InputEvent> call)
    {
        if (FocusedObject)
            SendTo<IKeyboard>(FocusedObject, (h, _) => call(h, input));
    }

    /// <summary>Finds the nearest object that handles this kind of event, up the tree from here.</summary>
    static SceneObject FindHandler<T>(SceneObject start)
        where T : class
    {
        if (!start)
            return null;
        for (var t = start.Transform; t != null; t = t.Parent)
        {
            foreach (var c in t.Object.Components)
            {
                if (c is T && c.IsActiveAndEnabled)
                    return t.Object;
            }
        }
        return null;
    }

    static void SendToNearestHandler<T>(SceneObject start, Action<T, PointerEvent> call)
        where T : class
    {
        var handler = FindHandler<T>(start);
        if (handler)
            SendTo(handler, call);
    }

    static void SendTo<T>(SceneObject target, Action<T, PointerEvent> call)
        where T : class
    {
        for (int i = 0; i < target.Components.Count; i++)
        {
            var c = target.Components[i];
            if (c is not T handler || !c.IsActiveAndEnabled)
                continue;
            try
            {
                call(handler, Event);
            }
            catch (Exception e)
            {
                Faults.Report(e, $"{typeof(T).Name} of \"{target.Name}\" failed");
            }
        }
    }

    /// <summary>Called at the end of a <see cref="Game"/>, but not when it restarts.</summary>
    internal static void ResetPointer() => Event.Position = default;

    internal static void Reset()
    {
        HoveredObjects.Clear();
        Hits.Clear();
        FocusedObject = null;
        _dragCandidate = null;
        _heldControl = null;
        Event.Target = null;
        Event.PressTarget = null;
        Event.Dragged = null;
        IsDoubleClick = false;
        IsPressForScene = false;
        TapFilter.Reset();
        ClickedButton = null;
        VisibleTime = 0;
        Enabled = true;
    }
}
