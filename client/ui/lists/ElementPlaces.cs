namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Hears of the places that the elements of a list make known by name, so that the list can pass them on under its own
/// name.
/// </summary>
sealed class ElementPlaces(Action<string, RectTransform> register, Action<string> unregister)
{
    Action _clearAll;
    Action _withdrawAll;

    /// <param name="view">Null if the element itself has no name.</param>
    public void Follow(TransformDataView view, IEnumerable<IPrefabSpawner> lists)
    {
        if (view is not null)
        {
            view.RegisterName += register;
            view.UnregisterName += unregister;
            _clearAll += view.Clear;
            _withdrawAll += view.UnregisterAllTransforms;
        }
        foreach (var list in lists)
        {
            list.RegisterTransform += register;
            list.UnregisterTransform += unregister;
            _clearAll += list.ClearTransform;
        }
    }

    public void Forget(TransformDataView view, IEnumerable<IPrefabSpawner> lists)
    {
        if (view is not null)
        {
            view.RegisterName -= register;
            view.UnregisterName -= unregister;
            _clearAll -= view.Clear;
            _withdrawAll -= view.UnregisterAllTransforms;
        }
        foreach (var list in lists)
        {
            list.RegisterTransform -= register;
            list.UnregisterTransform -= unregister;
            _clearAll -= list.ClearTransform;
        }
    }

    /// <summary>
    /// Before the list gives its elements other things to show. All at once, because one may get the name that another
    /// had.
    /// </summary>
    public void Withdraw() => _withdrawAll?.Invoke();

    /// <summary>All elements take their names back.</summary>
    public void Clear() => _clearAll?.Invoke();
}
