namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Receives the named objects inside the elements of a list, so that the list can register them under its own name.
/// </summary>
sealed class ElementPlaces(Action<string, RectTransform> register, Action<string> unregister)
{
    Action _clearAll;
    Action _unregisterAll;

    /// <param name="view">Null if the element itself has no named object.</param>
    public void Subscribe(TransformDataView view, IEnumerable<IPrefabSpawner> lists)
    {
        if (view is not null)
        {
            view.RegisterName += register;
            view.UnregisterName += unregister;
            _clearAll += view.Clear;
            _unregisterAll += view.UnregisterAllTransforms;
        }

        // Lists unregister their names themselves when they show other data.
        foreach (var list in lists)
        {
            list.RegisterTransform += register;
            list.UnregisterTransform += unregister;
            _clearAll += list.ClearTransform;
        }
    }

    public void Unsubscribe(TransformDataView view, IEnumerable<IPrefabSpawner> lists)
    {
        if (view is not null)
        {
            view.RegisterName -= register;
            view.UnregisterName -= unregister;
            _clearAll -= view.Clear;
            _unregisterAll -= view.UnregisterAllTransforms;
        }
        foreach (var list in lists)
        {
            list.RegisterTransform -= register;
            list.UnregisterTransform -= unregister;
            _clearAll -= list.ClearTransform;
        }
    }

    /// <summary>
    /// Unregisters the names before the elements show other data. This must be done for all elements first, because an
    /// element may get a name that another element had.
    /// </summary>
    public void UnregisterNames() => _unregisterAll?.Invoke();

    /// <summary>Unregisters all names, and ends the subscriptions to the elements.</summary>
    public void Clear() => _clearAll?.Invoke();
}
