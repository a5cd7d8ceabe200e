namespace Korvo.Engine;

/// <summary>
/// Calls the hooks of components when they are created, enabled, started, disabled and destroyed. A hook may activate
/// or disable anything, so each step reads the current state again.
/// </summary>
static class Lifecycle
{
    static readonly List<Component> Held = [];
    static int _holds;
    static List<Component> _toStart = [];
    static List<Component> _starting = [];

    public static readonly HookList Fixed = new(0, Component.Hook.FixedFrame);
    public static readonly HookList Frames = new(1, Component.Hook.Frame);
    public static readonly HookList LateFrames = new(2, Component.Hook.LateFrame);

    /// <summary>
    /// Delays the hooks of new components while a tree of objects is built. <see cref="EndBatch"/> then injects all of
    /// them before it creates the first one.
    /// </summary>
    public static void Hold() => _holds++;

    public static void Release()
    {
        _holds--;
        if (_holds > 0 || Held.Count == 0)
            return;
        var built = Held.ToArray();
        Held.Clear();
        foreach (var c in built)
            Inject(c);
        Wake(built);
    }

    public static void Added(Component component)
    {
        if (component is Graphic graphic)
            component.Object.Graphic = graphic;
        if (_holds > 0)
        {
            Held.Add(component);
            return;
        }
        Inject(component);
        Wake([component]);
    }

    static void Inject(Component c)
    {
        if (!c.IsAlive)
            return;
        var container = ContainerFor(c.Object);
        if (container == null)
            return;
        try
        {
            container.Inject(c);
        }
        catch (Exception e)
        {
            Faults.Report(e, $"Injecting {c.GetType().Name} of \"{c.Name}\"");
        }
    }

    static Container ContainerFor(SceneObject o)
    {
        for (var t = o.Transform; t != null; t = t.Parent)
            if (t.Object.Container != null || t.Object.WaitsForContainer)
                return t.Object.Container;
        return o.Scene?.Container ?? Game.Project;
    }

    static void Wake(ReadOnlySpan<Component> components)
    {
        foreach (var c in components)
            Create(c);
        foreach (var c in components)
            Sync(c);
    }

    static void Create(Component c)
    {
        if (c.IsCreated || !c.IsAlive || !c.Object.ActiveInHierarchy)
            return;
        c.IsCreated = true;
        Component.Hook.Created.Run(c);
    }

    /// <summary>
    /// Creates, enables or disables a component, depending on its flags and on whether its object is active.
    /// </summary>
    public static void Sync(Component c)
    {
        bool on = c.IsActiveAndEnabled;
        if (on)
            Create(c);
        if (on == c.IsLive || !c.IsCreated)
            return;
        c.IsLive = on;
        if (on)
        {
            Component.Hook.OnEnabled.Run(c);
            if (!c.IsLive)
                return;
            if (c.IsStarted)
                Hook(c);
            else
                _toStart.Add(c);
        }
        else
        {
            Fixed.Remove(c);
            Frames.Remove(c);
            LateFrames.Remove(c);
            Component.Hook.OnDisabled.Run(c);
        }
    }

    static void Hook(Component c)
    {
        Fixed.Add(c);
        Frames.Add(c);
        LateFrames.Add(c);
    }

    /// <summary>Starts the components that were enabled since the last frame.</summary>
    public static void StartNew()
    {
        (_starting, _toStart) = (_toStart, _starting);
        foreach (var c in _starting)
        {
            if (c.IsStarted || !c.IsLive)
                continue;
            c.IsStarted = true;
            Component.Hook.Started.Run(c);
            if (c.IsLive)
                Hook(c);
        }
        _starting.Clear();
    }

    /// <summary>
    /// Updates an object and everything below it after it was activated, deactivated or given another parent.
    /// </summary>
    public static void RefreshActive(SceneObject o)
    {
        bool active = o.ActiveSelf && (o.Transform.Parent?.Object.ActiveInHierarchy ?? true);
        if (active == o.ActiveInHierarchy)
            return;
        var changed = ListPool<Component>.Rent();
        Collect(o, active, changed);
        o.Transform.MarkOrder();
        o.Transform.Parent?.MarkLayout();
        if (active)
            foreach (var c in changed)
                Create(c);
        foreach (var c in changed)
            Sync(c);
        ListPool<Component>.Return(changed);
    }

    static void Collect(SceneObject o, bool active, List<Component> changed)
    {
        o.ActiveInHierarchy = active;
        foreach (var c in o.Components)
            changed.Add(c);
        foreach (var child in o.Transform.Children)
            if (child.Object.ActiveSelf)
                Collect(child.Object, active, changed);
    }

    public static void Destroy(SceneObject o)
    {
        if (!o.IsAlive)
            return;
        if (o.ActiveInHierarchy)
            Off(o);
        var dying = ListPool<Component>.Rent();
        o.Transform.MarkOrder();
        var parent = o.Transform.Parent;
        Bury(o, dying);
        foreach (var c in dying)
            End(c);
        o.Transform.Detach();
        parent?.MarkLayout();
        ListPool<Component>.Return(dying);
    }

    static void Off(SceneObject o)
    {
        var all = ListPool<Component>.Rent();
        Collect(o, false, all);
        foreach (var c in all)
            Sync(c);
        ListPool<Component>.Return(all);
    }

    // Marks the whole tree as destroyed, before the first Destroyed hook is called.
    static void Bury(SceneObject o, List<Component> dying)
    {
        if (!o.IsAlive)
            return;
        foreach (var child in o.Transform.Children)
            Bury(child.Object, dying);
        foreach (var c in o.Components)
        {
            c.Die();
            dying.Add(c);
        }
        o.Transform.Die();
        o.Die();
    }

    public static void Destroy(Component c)
    {
        if (!c.IsAlive)
            return;
        if (c is Transform)
        {
            c.Object.Destroy();
            return;
        }
        c.Enabled = false;
        c.Die();
        End(c);
        if (c.Object.Graphic == c)
            c.Object.Graphic = null;
        c.Object.Forget(c);
    }

    static void End(Component c)
    {
        if (c.IsCreated)
            Component.Hook.Destroyed.Run(c);
        Component.Hook.LetGo.Run(c);
    }

    public static void Reset()
    {
        Held.Clear();
        _holds = 0;
        _toStart.Clear();
        _starting.Clear();
        Fixed.Clear();
        Frames.Clear();
        LateFrames.Clear();
    }
}
