namespace Korvo.Engine;

/// <summary>
/// Calls one of the frame hooks on all enabled components whose class overrides it, in the order in which they were
/// enabled.
/// </summary>
sealed class HookList(int slot, Component.Hook hook)
{
    readonly List<Component> _components = [];
    readonly Dictionary<Type, bool> _overridden = [];
    int _emptySlots;

    public int Count => _components.Count - _emptySlots;

    public void Add(Component c)
    {
        if (c.HookSlots[slot] >= 0 || !IsOverridden(c.GetType()))
            return;
        c.HookSlots[slot] = _components.Count;
        _components.Add(c);
    }

    bool IsOverridden(Type type)
    {
        if (_overridden.TryGetValue(type, out bool isOverridden))
            return isOverridden;
        return _overridden[type] = HookOverrides.IsOverridden(type, hook.Name);
    }

    public void Remove(Component c)
    {
        int at = c.HookSlots[slot];
        if (at < 0)
            return;
        _components[at] = null;
        c.HookSlots[slot] = -1;
        _emptySlots++;
    }

    /// <summary>
    /// Calls the hook of all components. Those that are added meanwhile are first called the next time.
    /// </summary>
    public void InvokeAll()
    {
        int count = _components.Count;
        for (int i = 0; i < count; i++)
        {
            var c = _components[i];
            if (c != null)
                hook.Invoke(c);
        }
        if (_emptySlots > 16 && _emptySlots > _components.Count / 4)
            RemoveEmptySlots();
    }

    void RemoveEmptySlots()
    {
        _components.RemoveAll(c => c == null);
        for (int i = 0; i < _components.Count; i++)
            _components[i].HookSlots[slot] = i;
        _emptySlots = 0;
    }

    public void Clear()
    {
        _components.Clear();
        _emptySlots = 0;
    }
}
