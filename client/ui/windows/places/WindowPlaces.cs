namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// The places of a window: objects that other components can find by name. Its template names some of them, and its
/// lists register others for their elements.
/// </summary>
sealed class WindowPlaces
{
    readonly List<IPrefabSpawner> _trackedPrefabSpawners = [];
    readonly Dictionary<string, RectTransform> _registeredTransforms = [];
    readonly Dictionary<string, Action<RectTransform>> _waitTransforms = [];

    public void AddStatic(List<RectObject> places, string viewName)
    {
        foreach (var place in places)
            if (!_registeredTransforms.TryAdd(place.Name, place.ObjectTransform))
                VantorLog.LogError(
                    LogCategory.UI,
                    $"Try to register static RectTransform with same name {place.Name}. UI view <{viewName}>"
                );
    }

    /// <summary>Adds the places that these lists register from now on.</summary>
    public void AddLists(IPrefabSpawner[] lists)
    {
        _trackedPrefabSpawners.AddRange(lists);
        foreach (var list in lists)
        {
            list.RegisterTransform += RegisterTransform;
            list.UnregisterTransform += UnregisterTransform;
        }
    }

    public RectTransform Find(string name) => name == null ? null : _registeredTransforms.GetValueOrDefault(name);

    /// <inheritdoc cref="BaseWindow.WaitTransform"/>
    public void WaitFor(string name, Action<RectTransform> callback)
    {
        if (Find(name) is { } known)
            callback?.Invoke(known);
        else if (!string.IsNullOrEmpty(name))
            _waitTransforms[name] = callback;
    }

    void RegisterTransform(string name, RectTransform place)
    {
        _registeredTransforms[name] = place;
        if (_waitTransforms.Remove(name, out var callback))
            callback?.Invoke(place);
    }

    void UnregisterTransform(string name) => _registeredTransforms.Remove(name);

    /// <summary>Forgets all callbacks and the places in lists.</summary>
    public void Clear()
    {
        _waitTransforms.Clear();
        foreach (var list in _trackedPrefabSpawners)
            list.ClearTransform(); // Also removes the handlers from AddLists.
    }
}
