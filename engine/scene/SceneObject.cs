namespace Korvo.Engine;

/// <summary>A named object in the scene tree, with a transform and the components that define its behaviour.</summary>
public sealed class SceneObject : EngineObject
{
    readonly List<Component> _components = [];
    bool _activeSelf = true;
    int _layer;

    public SceneObject(string name = "", Transform parent = null, bool isUi = false)
        : this(name, isUi ? new RectTransform() : new Transform())
    {
        if (parent != null)
            Transform.SetParent(parent, keepWorld: false);
        else
            Scenes.SceneForNewObjects.AddRoot(this);
    }

    SceneObject(string name, Transform transform)
    {
        Name = name;
        Transform = transform;
        transform.Object = this;
        if (transform is RectTransform)
            _layer = LayerNames.Ui;
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "";
    public Transform Transform { get; }
    public RectTransform Rect => Transform as RectTransform;

    /// <summary>All components except the transform.</summary>
    public ReadOnlyList<Component> Components => new(_components);

    /// <summary>
    /// Provides the dependencies of this object and everything below it. If null, the nearest parent with a container
    /// does.
    /// </summary>
    public Container Container { get; set; }

    /// <summary>
    /// If true, new components below this object are not injected yet. The objects will later move to a parent with a
    /// container, and are injected there.
    /// </summary>
    public bool IsInjectedLater { get; set; }

    /// <summary>The graphic among the components, or null. Set by <see cref="Lifecycle"/>.</summary>
    internal Graphic Graphic;

    public Scene Scene => Transform.Root.OwnScene;

    public int Layer
    {
        get => _layer;
        set
        {
            if (_layer == value)
                return;
            _layer = value;
            Transform.MarkGraphicsChanged();
        }
    }

    public bool ActiveSelf => _activeSelf;
    public bool ActiveInHierarchy { get; internal set; } = true;

    public void SetActive(bool active)
    {
        if (_activeSelf == active || !IsAlive)
            return;
        _activeSelf = active;
        Lifecycle.UpdateActiveInHierarchy(this);
    }

    /// <summary>The first component of this type, which can be a class or an interface.</summary>
    public T GetComponent<T>()
        where T : class
    {
        if (Transform is T transform)
            return transform;
        foreach (var c in _components)
            if (c is T found)
                return found;
        return null;
    }

    public Component GetComponent(Type type)
    {
        if (type.IsInstanceOfType(Transform))
            return Transform;
        foreach (var c in _components)
            if (type.IsInstanceOfType(c))
                return c;
        return null;
    }

    public T GetOrAddComponent<T>()
        where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    /// <summary>The nearest component of this type on this object or above it.</summary>
    public T GetComponentInParent<T>()
        where T : class
    {
        for (var t = Transform; t != null; t = t.Parent)
            if (t.Object.GetComponent<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>The first component of this type on this object or below it, depth first.</summary>
    public T GetComponentInChildren<T>(bool includeInactive = true)
        where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return null;
        if (GetComponent<T>() is { } own)
            return own;
        foreach (var child in Transform.Children)
            if (child.Object.GetComponentInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    /// <summary>All components of this type on this object and below it, depth first.</summary>
    public T[] GetComponentsInChildren<T>(bool includeInactive = true)
        where T : class
    {
        var found = new List<T>();
        GetComponentsInChildren(found, includeInactive);
        return [.. found];
    }

    public void GetComponentsInChildren<T>(List<T> results, bool includeInactive = true)
        where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return;
        if (Transform is T transform)
            results.Add(transform);
        foreach (var c in _components)
            if (c is T t)
                results.Add(t);
        foreach (var child in Transform.Children)
            child.Object.GetComponentsInChildren(results, includeInactive);
    }

    /// <summary>
    /// Adds a component and injects its dependencies. On an active object, it is also created before this returns. Both
    /// are delayed while a whole tree is being built.
    /// </summary>
    public T AddComponent<T>()
        where T : Component, new() => (T)AddComponent(new T());

    public Component AddComponent(Type type) => AddComponent((Component)Activator.CreateInstance(type));

    internal Component AddComponent(Component component)
    {
        component.Object = this;
        _components.Add(component);
        Lifecycle.OnComponentAdded(component);
        return component;
    }

    internal void RemoveComponent(Component component) => _components.Remove(component);

    /// <summary>Destroys this object and everything below it immediately, not at the end of the frame.</summary>
    public void Destroy() => Lifecycle.Destroy(this);

    public void DestroyAfter(float seconds) => Clock.After(seconds, Destroy, owner: this);

    internal void MarkDestroyed() => IsAlive = false;

    /// <summary>The first active object with this name in all loaded scenes.</summary>
    public static SceneObject Find(string name) => Scenes.FindActiveObject(o => o.Name == name);

    /// <summary>
    /// Finds an object below this one, even an inactive one. In a path such as "list/row", each name is searched for at
    /// any depth below the one before it.
    /// </summary>
    public SceneObject FindDescendant(string path)
    {
        var at = this;
        foreach (string name in path.Split('/'))
        {
            at = at.FindDescendantByName(name);
            if (at == null)
                return null;
        }
        return at;
    }

    SceneObject FindDescendantByName(string name)
    {
        foreach (var child in Transform.Children)
            if (child.Object.Name == name)
                return child.Object;
        foreach (var child in Transform.Children)
            if (child.Object.FindDescendantByName(name) is { } found)
                return found;
        return null;
    }

    /// <summary>All components of this type on active objects, in all scenes.</summary>
    public static T[] FindActiveComponents<T>()
        where T : class
    {
        var found = new List<T>();
        foreach (var scene in Scenes.All)
        foreach (var root in scene.Roots)
            root.GetComponentsInChildren(found, includeInactive: false);
        return [.. found];
    }

    public void SetLayerRecursively(int layer)
    {
        Layer = layer;
        foreach (var child in Transform.Children)
            child.Object.SetLayerRecursively(layer);
    }

    public override string ToString() => Name;
}
