namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Base class of all lists that are bound to data.</summary>
public abstract class AbstractPrefabSpawnerDataView : AbstractDataView, IPrefabSpawner, IPrefabCollectionOwner
{
    public abstract event Action OnCompleteUpdate;
    public abstract event Action<int, SceneObject> OnObjectAdded;
    public abstract event Action<int> OnObjectReserved;
    public abstract event Action<int, SceneObject> OnObjectRemoved;
    public abstract event Action<string, RectTransform> RegisterTransform;
    public abstract event Action<string> UnregisterTransform;
    public abstract bool IsAllLoaded { get; }
    public abstract void ClearTransform();

    [Unused]
    public abstract PrefabsCollection GetPrefabsCollection();
}
