namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A list of any kind. Other components use this to change its elements, to wait for them, or to find an object in them
/// by name.
/// </summary>
public interface IPrefabSpawner
{
    /// <summary>Raised after each update of the list, when all elements have loaded; sometimes twice.</summary>
    event Action OnCompleteUpdate;

    /// <summary>Raised when an element has loaded and shows its object.</summary>
    event Action<int, SceneObject> OnObjectAdded;

    /// <summary>Raised when an element for this index starts to load.</summary>
    event Action<int> OnObjectReserved;
    event Action<int, SceneObject> OnObjectRemoved;

    /// <summary>Raised when an object inside an element is registered under a name, or unregistered.</summary>
    event Action<string, RectTransform> RegisterTransform;
    event Action<string> UnregisterTransform;

    [Unused]
    bool IsAllLoaded { get; }

    /// <summary>Unregisters all names, and removes the subscribers of the two events above.</summary>
    void ClearTransform();
}
