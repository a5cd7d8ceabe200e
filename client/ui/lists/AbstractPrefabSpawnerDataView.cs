namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Base class of the lists that are bound to data.</summary>
/// <remarks>
/// Use <see cref="PrefabsDataView"/> for a short list, <see cref="PoolPrefabsDataView"/> if its objects often appear
/// and disappear, and <see cref="GridCarouselDataView"/> for a list of any length that scrolls. They take the templates
/// of their elements from a <see cref="PrefabsCollection"/>.
/// </remarks>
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
