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
    /// <summary>The prefix of all names that this list registers. Without one, it registers none.</summary>
    [Authored("spawner")]
    protected string _spanwerName = "";

    [Unused]
    protected bool _useComplexDataTypeAlgorithm;

    protected PrefabCollectionController _prefabCollectionController;
    private protected readonly ElementPlaces _elementPlaces;

    public event Action OnCompleteUpdate;
    public event Action<int, SceneObject> OnObjectAdded;
    public event Action<int> OnObjectReserved;
    public event Action<int, SceneObject> OnObjectRemoved;
    public event Action<string, RectTransform> RegisterTransform;
    public event Action<string> UnregisterTransform;

    protected AbstractPrefabSpawnerDataView() =>
        _elementPlaces = new(UpdateRectTransformName, UnregisterRectTransformName);

    [Inject]
    void Construct(PrefabCollectionController prefabCollectionController) =>
        _prefabCollectionController = prefabCollectionController;

    public abstract bool IsAllLoaded { get; }

    [Unused]
    public abstract PrefabsCollection GetPrefabsCollection();

    protected PrefabType GetPrefabType(object item) =>
        item == null ? default : new(item.GetType(), _prefabCollectionController.GetVariantIndex(item));

    protected void RaiseCompleteUpdate() => Faults.InvokeHandlers(OnCompleteUpdate, Name);

    protected void RaiseAdded(int index, SceneObject element) =>
        Faults.InvokeHandlers(OnObjectAdded, index, element, Name);

    protected void RaiseReserved(int index) => Faults.InvokeHandlers(OnObjectReserved, index, Name);

    protected void RaiseRemoved(int index, SceneObject element) =>
        Faults.InvokeHandlers(OnObjectRemoved, index, element, Name);

    // ---- named objects inside the elements ----

    protected virtual void UpdateRectTransformName(string name, RectTransform transform)
    {
        if (_spanwerName != "")
            RegisterTransform?.Invoke($"{_spanwerName}_{name}", transform);
    }

    protected virtual void UnregisterRectTransformName(string name) =>
        UnregisterTransform?.Invoke($"{_spanwerName}_{name}");

    public virtual void ClearTransform()
    {
        _elementPlaces.Clear();
        RegisterTransform = null;
        UnregisterTransform = null;
    }
}
