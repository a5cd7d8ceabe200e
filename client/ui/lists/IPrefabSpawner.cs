namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A list of any kind, for those who decorate its elements, wait for it, or look for a place in it.</summary>
public interface IPrefabSpawner
{
    /// <summary>No element is on its way any more.</summary>
    event Action OnCompleteUpdate;

    /// <summary>An element stands and shows its thing.</summary>
    event Action<int, SceneObject> OnObjectAdded;

    /// <summary>An element will come to this position.</summary>
    event Action<int> OnObjectReserved;
    event Action<int, SceneObject> OnObjectRemoved;

    /// <summary>A place inside an element became known by a name, or is no more.</summary>
    event Action<string, RectTransform> RegisterTransform;
    event Action<string> UnregisterTransform;

    [Unused]
    bool IsAllLoaded { get; }

    /// <summary>Takes back all names, and forgets who listened to them.</summary>
    void ClearTransform();
}
