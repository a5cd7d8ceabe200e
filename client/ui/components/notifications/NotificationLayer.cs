namespace Korvo.UI;

using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>
/// Base class of the layers that show notifications. They are in front of all windows and ignore the pointer. Each
/// class of notification has its own template.
/// </summary>
public abstract class NotificationLayer : Component, IPrefabCollectionOwner
{
    [Authored("elements")]
    protected Transform _elementRoot;

    [Authored("templates")]
    PrefabsCollection _collection;

    [Unused]
    bool _useComplexDataTypeAlgorithm;
    PrefabCollectionController _templateCollectionController;
    readonly Dictionary<ResourceTask<SceneObject>, Action<BaseNotificationWidget>> _waitingForInit = [];

    [Inject]
    void Construct(PrefabCollectionController templateCollectionController) =>
        _templateCollectionController = templateCollectionController;

    protected int LoadingCount => _waitingForInit.Count;

    [Unused]
    public PrefabsCollection GetPrefabsCollection() => _collection;

    protected override void Created()
    {
        var canvas = Object.GetOrAddComponent<Canvas>();
        canvas.OverrideSorting = true;
        canvas.SortingLayer = DepthLevels.Overlay.SortingLayer();
        canvas.Order = int.MaxValue;
        Object.GetOrAddComponent<CanvasGroup>().BlocksRaycasts = false;
    }

    protected override void Destroyed()
    {
        var waiting = _waitingForInit.Values.ToArray();
        _waitingForInit.Clear();
        foreach (var onCreated in waiting)
            onCreated(null);
    }

    /// <summary>
    /// Creates the widget for a notification, and always calls back: with null if that fails, or if this layer is
    /// destroyed first. The <see cref="ResourceManager"/> releases the widgets when they are destroyed.
    /// </summary>
    protected void CreateWidget(NotificationData record, Action<BaseNotificationWidget> onCreated)
    {
        var load = IsAlive
            ? _collection.GetObject(
                record,
                _elementRoot,
                OnLoaded,
                _templateCollectionController,
                _useComplexDataTypeAlgorithm
            )
            : null;
        if (load == null)
            onCreated(null);
        else
            _waitingForInit[load] = onCreated;
    }

    void OnLoaded(ResourceTask<SceneObject> load)
    {
        if (_waitingForInit.Remove(load, out var onCreated))
            onCreated(load.Handle.Result.OrNull()?.GetComponent<BaseNotificationWidget>());
    }
}
