namespace Korvo.Engine;

using System.Runtime.InteropServices;

/// <summary>
/// Calls the hooks of components when they are created, enabled, started, disabled and destroyed. A hook may activate
/// or disable anything, so each step reads the current state again. The flags IsCreated, IsRunning and IsStarted of a
/// component record which hooks were called.
/// </summary>
static class Lifecycle
{
    static readonly List<Component> BatchedComponents = [];
    static int _batchDepth;

    // Two lists, so that components which are enabled by a Started hook start in the next frame.
    static List<Component> _toStart = [];
    static List<Component> _starting = [];

    public static readonly HookList Fixed = new(0, Component.Hook.FixedFrame);
    public static readonly HookList Frames = new(1, Component.Hook.Frame);
    public static readonly HookList LateFrames = new(2, Component.Hook.LateFrame);

    /// <summary>
    /// Delays the hooks of new components while a tree of objects is built. <see cref="EndBatch"/> then injects all of
    /// them before it creates the first one.
    /// </summary>
    public static void BeginBatch() => _batchDepth++;

    public static void EndBatch()
    {
        _batchDepth--;
        if (_batchDepth > 0 || BatchedComponents.Count == 0)
            return;

        var built = BatchedComponents.ToArray();
        BatchedComponents.Clear();
        foreach (var c in built)
            Inject(c);
        foreach (var c in built)
            c.IsBatched = false;
        UpdateAll(built);
    }

    public static void OnComponentAdded(Component component)
    {
        if (component is Graphic graphic)
            component.Object.Graphic = graphic;
        if (_batchDepth > 0)
        {
            component.IsBatched = true;
            BatchedComponents.Add(component);
            return;
        }
        Inject(component);
        UpdateAll([component]);
    }

    static void Inject(Component c)
    {
        if (!c.IsAlive)
            return;
        var container = FindContainer(c.Object);
        if (container == null)
            return;
        try
        {
            container.Inject(c);
        }
        catch (Exception e)
        {
            Faults.Report(e, $"Injection into {c.GetType().Name} of \"{c.Name}\" failed");
        }
    }

    /// <summary>Returns null if there is no container, or if the object will be injected later.</summary>
    static Container FindContainer(SceneObject o)
    {
        for (var t = o.Transform; t != null; t = t.Parent)
        {
            if (t.Object.Container != null)
                return t.Object.Container;
            if (t.Object.IsInjectedLater)
                return null;
        }
        return o.Scene?.Container ?? Game.GlobalContainer;
    }

    /// <summary>
    /// Creates, enables or disables several components. All of them are created before the first one is enabled, so
    /// <see cref="Component.OnEnabled"/> can already use the others.
    /// </summary>
    static void UpdateAll(ReadOnlySpan<Component> components)
    {
        foreach (var c in components)
            CreateIfActive(c);
        foreach (var c in components)
            UpdateEnabled(c);
    }

    static void CreateIfActive(Component c)
    {
        if (c.IsCreated || c.IsBatched || !c.IsAlive || !c.Object.ActiveInHierarchy)
            return;

        c.IsCreated = true;
        Component.Hook.Created.Invoke(c);
    }

    /// <summary>
    /// Creates, enables or disables a component, depending on its flags and on whether its object is active.
    /// </summary>
    public static void UpdateEnabled(Component c)
    {
        if (c.IsActiveAndEnabled)
            CreateIfActive(c); // The hook of another component can enable it before UpdateAll has created it.

        bool isEnabled = c.IsActiveAndEnabled; // Read again, because the Created hook can change it.
        if (isEnabled == c.IsRunning || !c.IsCreated)
            return;

        c.IsRunning = isEnabled;
        if (isEnabled)
        {
            Component.Hook.OnEnabled.Invoke(c);
            if (!c.IsRunning)
                return; // The hook has disabled the component again.

            if (c.IsStarted)
                AddToFrameLists(c);
            else
                _toStart.Add(c);
        }
        else
        {
            Fixed.Remove(c);
            Frames.Remove(c);
            LateFrames.Remove(c);
            Component.Hook.OnDisabled.Invoke(c);
        }
    }

    static void AddToFrameLists(Component c)
    {
        Fixed.Add(c);
        Frames.Add(c);
        LateFrames.Add(c);
    }

    /// <summary>Starts the components that were enabled since the last frame.</summary>
    public static void StartPending()
    {
        (_starting, _toStart) = (_toStart, _starting);
        foreach (var c in _starting)
        {
            if (c.IsStarted || !c.IsRunning)
                continue;
            c.IsStarted = true;
            Component.Hook.Started.Invoke(c);
            if (c.IsRunning)
                AddToFrameLists(c);
        }
        _starting.Clear();
    }

    /// <summary>
    /// Updates an object and everything below it after it was activated, deactivated or given another parent.
    /// </summary>
    public static void UpdateActiveInHierarchy(SceneObject root)
    {
        bool active = root.ActiveSelf && (root.Transform.Parent?.Object.ActiveInHierarchy ?? true);
        if (active == root.ActiveInHierarchy)
            return;

        var changed = ListPool<Component>.Rent();
        SetActiveInHierarchy(root, active, changed);
        root.Transform.MarkTreeChanged();
        root.Transform.Parent?.MarkForLayout();
        UpdateAll(CollectionsMarshal.AsSpan(changed));
        ListPool<Component>.Return(changed);
    }

    /// <param name="changed">Receives all components of the changed objects.</param>
    static void SetActiveInHierarchy(SceneObject o, bool active, List<Component> changed)
    {
        o.ActiveInHierarchy = active;
        foreach (var c in o.Components)
            changed.Add(c);
        foreach (var child in o.Transform.Children)
            if (child.Object.ActiveSelf)
                SetActiveInHierarchy(child.Object, active, changed);
    }

    public static void Destroy(SceneObject o)
    {
        if (!o.IsAlive)
            return;
        if (o.ActiveInHierarchy)
            DisableAll(o);

        var destroyed = ListPool<Component>.Rent();
        o.Transform.MarkTreeChanged();
        var parent = o.Transform.Parent;
        MarkDestroyed(o, destroyed);
        foreach (var c in destroyed)
            InvokeDestroyHooks(c);
        o.Transform.Detach();
        parent?.MarkForLayout();
        ListPool<Component>.Return(destroyed);
    }

    static void DisableAll(SceneObject o)
    {
        var all = ListPool<Component>.Rent();
        SetActiveInHierarchy(o, active: false, all);
        UpdateAll(CollectionsMarshal.AsSpan(all));
        ListPool<Component>.Return(all);
    }

    // Marks the whole tree as destroyed, before the first Destroyed hook is called.
    static void MarkDestroyed(SceneObject o, List<Component> destroyed)
    {
        if (!o.IsAlive)
            return;
        foreach (var child in o.Transform.Children)
            MarkDestroyed(child.Object, destroyed);
        foreach (var c in o.Components)
        {
            c.MarkDestroyed();
            destroyed.Add(c);
        }
        o.Transform.MarkDestroyed();
        o.MarkDestroyed();
    }

    public static void Destroy(Component c)
    {
        if (!c.IsAlive)
            return;
        if (c is Transform)
        {
            c.Object.Destroy(); // An object cannot exist without its transform.
            return;
        }

        c.Enabled = false;
        if (!c.IsAlive)
            return; // The OnDisabled hook has already destroyed it.
        c.MarkDestroyed();
        InvokeDestroyHooks(c);
        if (c.Object.Graphic == c)
            c.Object.Graphic = null;
        c.Object.RemoveComponent(c);
    }

    static void InvokeDestroyHooks(Component c)
    {
        if (c.IsCreated)
            Component.Hook.Destroyed.Invoke(c);
        // Also called if the component was never created, to clean up what its injection has set up.
        Component.Hook.LetGo.Invoke(c);
    }

    public static void Reset()
    {
        BatchedComponents.Clear();
        _batchDepth = 0;
        _toStart.Clear();
        _starting.Clear();
        Fixed.Clear();
        Frames.Clear();
        LateFrames.Clear();
    }
}
