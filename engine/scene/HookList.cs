namespace Korvo.Engine;

/// <summary>
/// Calls one of the frame hooks on all enabled components whose class overrides it, in the order in which they were
/// enabled.
/// </summary>
sealed class HookList(int listIndex, Component.Hook hook)
{
    readonly List<Component> _components = [];
    readonly Dictionary<Type, bool> _overridden = [];
    int _emptySlots;

    public int Count => _components.Count - _emptySlots;

    public void Add(Component c)
    {
        bool isInList = c.HookListPositions[listIndex] >= 0;
        if (isInList || !IsOverridden(c.GetType()))
            return;
        c.HookListPositions[listIndex] = _components.Count;
        _components.Add(c);
    }

    bool IsOverridden(Type type)
    {
        if (!_overridden.TryGetValue(type, out bool isOverridden))
        {
            isOverridden = HookOverrides.IsOverridden(type, hook.Name);
            _overridden[type] = isOverridden;
        }
        return isOverridden;
    }

    public void Remove(Component c)
    {
        int position = c.HookListPositions[listIndex];
        if (position < 0)
            return;
        _components[position] = null;
        c.HookListPositions[listIndex] = -1;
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
            _components[i].HookListPositions[listIndex] = i;
        _emptySlots = 0;
    }

    /// <summary>
    /// Clears the list. All objects must already be destroyed, so that it only contains empty slots.
    /// </summary>
    public void Clear()
    {
        _components.Clear();
        _emptySlots = 0;
    }
}
