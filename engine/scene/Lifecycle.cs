namespace Korvo.Engine;

/// <summary>
/// Calls the hooks of components at the right moment. What an object should be (created, on, started)
/// follows from its flags; hooks may change these at any time, so every step compares anew.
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
    /// While a tree is put together, its components wait: fields and references are set first,
    /// then all are injected, then all created.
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

    /// <summary>Brings a component in line with its flags.</summary>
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

    /// <summary>First starts of all that was enabled before this frame.</summary>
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

    /// <summary>The object or one above it was switched or moved in the tree.</summary>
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

    // Everything of the tree tests as absent before the first Destroyed hook runs.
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
