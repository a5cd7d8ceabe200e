namespace Korvo.UI;

using System.Collections;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>
/// Shows one element for each object of a list. When the list changes, the elements stay and get other objects. A new
/// element is created only for an object that needs another template. The placeholders have a file of their own.
/// </summary>
public partial class PrefabsDataView : AbstractPrefabSpawnerDataView
{
    /// <summary>
    /// The message that is raised when a list is complete. The name of the list's scene object is appended.
    /// </summary>
    public const string UpdatedMessage = "PrefabsDataViewUpdated_";

    /// <summary>An element of the list. Its instance loads later, or never if the template is missing.</summary>
    sealed class Element
    {
        public PrefabType Type;
        public object Item;
        public ResourceTask<SceneObject> Task;
        public SubDataViewModel Model;
        public SceneObject Instance;
        public bool IsWaiting = true;
        public bool IsRemoved;
    }

    PrefabsCollection collection;

    [Authored]
    bool _registerChildTransforms;

    [Unused, Optional]
    Transform parent;

    [Unused]
    bool _forceRebuildLayout;

    [Unused]
    int _siblingOffset;

    readonly List<Element> _elements = [];
    int _waiting;
    bool _firstSetSuccess;
    UIMessenger _uiMessenger;

    /// <summary>The named objects that this list has registered. The keys do not include the list's own name.</summary>
    readonly Dictionary<string, RectTransform> _namedObjects = [];

    [Inject]
    void Construct(UIMessenger uiMessenger) => _uiMessenger = uiMessenger;

    public override bool IsAllLoaded => _waiting == 0 && _firstSetSuccess;

    [Unused]
    public bool IsCollectionSetted => collection;

    /// <summary>The loading tasks of the elements; null for an element without a template.</summary>
    public List<ResourceTask<SceneObject>> CurrentObjects => [.. _elements.Select(e => e.Task)];

    [Unused]
    public override PrefabsCollection GetPrefabsCollection() => collection;

    [Unused]
    public RectTransform GetContainerTransform() => parent as RectTransform;

    [Unused]
    public string GetSpawnerName() => _spanwerName;

    Transform Container => parent ? parent : Transform;

    protected override void Created()
    {
        collection = collection.OrNull() ?? GetComponent<PrefabsCollection>();
        if (_forceRebuildLayout && Object.GetComponentInParent<LayoutChangeTracker>() is { } tracker)
            OnCompleteUpdate += tracker.OnLayoutChange;
        OnObjectRemoved += UnsubscribeFromTransformDataView;
        OnCompleteUpdate += () => LoadComplete(this);
        OnCompleteUpdate += () => _uiMessenger.Raise(UpdatedMessage + Name);
        base.Created(); // This may already show the list.
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        // First, so that the names stay: they disappear with the window, or the list around this one unregisters them.
        OnObjectRemoved -= UnsubscribeFromTransformDataView;
        ClearPreviousData();
        _placeholders.Release();
    }

    // ---- the list ----

    protected override void SetOutput(object obj)
    {
        if (obj == null || !collection || _dataProvider == null)
        {
            ClearPreviousData();
            LoadComplete(this); // The window must not wait for an empty list.
            return;
        }

        _elementPlaces.UnregisterNames();
        int position = 0;
        bool isDownloaded = true;
        foreach (object item in GetItems(obj))
        {
            if (item == null)
                continue;

            // The template for an entry of a dictionary depends on its value.
            var type = GetPrefabType(PrefabsCollection.UnwrapEntry(item) ?? item);
            if (position == _elements.Count)
            {
                Instantiate(item, type, position);
            }
            else if (_elements[position].Type == type)
            {
                Show(_elements[position], item);
            }
            else
            {
                Remove(position);
                Instantiate(item, type, position);
            }

            isDownloaded &= _elements[position].Task?.IsDownloaded ?? true;
            position++;
        }
        while (_elements.Count > position)
            Remove(_elements.Count - 1);

        UpdatePlaceholders();
        _firstSetSuccess = true;
        if (_waiting == 0)
            RaiseCompleteUpdate();
        else if (isDownloaded)
            LoadComplete(this); // The window only waits for downloads.
    }

    // For a dictionary, each element shows an entry, with Key and Value.
    static IEnumerable GetItems(object data) => data is IList or IDictionary ? (IEnumerable)data : new[] { data };

    /// <summary>Reads the list again, and can also create all elements again.</summary>
    public void ForceRefresh(bool isNeedClearPreviousData)
    {
        if (isNeedClearPreviousData)
            ClearPreviousData();
        UpdateData();
    }

    void ClearPreviousData()
    {
        while (_elements.Count > 0)
            Remove(_elements.Count - 1);
    }

    void Show(Element element, object item)
    {
        element.Item = item;
        if (!element.IsWaiting)
            element.Model?.SetData(item, DataName);
    }

    void Instantiate(object item, PrefabType type, int position)
    {
        var element = new Element { Item = item, Type = type };
        _elements.Insert(position, element);
        _waiting++;
        element.Task = collection.GetObject(
            item,
            Container,
            task => PrefabLoadTaskOnCompleted(element, task),
            _prefabCollectionController,
            _useComplexDataTypeAlgorithm
        );
        if (element.Task == null)
            StopWaitingFor(element);
        RaiseReserved(position);
    }

    void StopWaitingFor(Element element)
    {
        if (!element.IsWaiting)
            return;
        element.IsWaiting = false;
        _waiting--;
    }

    void Remove(int position)
    {
        var element = _elements[position];
        if (element.Instance is not null)
            RaiseRemoved(position, element.Instance);
        StopWaitingFor(element);
        element.IsRemoved = true;
        element.Task?.Release(); // An instance that is still loading is released when it has loaded.
        _elements.RemoveAt(position);
    }

    void PrefabLoadTaskOnCompleted(Element element, ResourceTask<SceneObject> task)
    {
        if (element.IsRemoved)
            return;
        StopWaitingFor(element);
        if (task.Handle.Result is { IsAlive: true } instance)
            AddInstance(element, instance);
        else
            DataViewLog.Error($"Cannot create prefab {task.Name}");
        if (_waiting == 0)
            RaiseCompleteUpdate();
        if (_forceRebuildLayout && Object.Rect)
            UiLayout.RebuildNow(Object.Rect);
    }

    void AddInstance(Element element, SceneObject instance)
    {
        int position = _elements.IndexOf(element);
        int siblingIndex = _siblingOffset;
        for (int i = 0; i < position; i++)
            if (_elements[i].Instance)
                siblingIndex++;
        element.Instance = instance;
        if (instance.Transform.SiblingIndex != siblingIndex)
            instance.Transform.SiblingIndex = siblingIndex;

        SubscribeOnTransforms(instance);
        element.Model = instance.GetComponent<SubDataViewModel>();
        // Without a view model, the element shows no object, so it does not count as added.
        if (element.Model)
        {
            element.Model.SetData(element.Item, DataName);
            if (_registerChildTransforms)
                UpdateRectTransformName("child_" + position, instance.Rect);
            RaiseAdded(position, instance);
        }
        MeasureForPlaceholders(instance);
    }

    // ---- named objects ----

    void SubscribeOnTransforms(SceneObject instance) =>
        _elementPlaces.Subscribe(
            instance.GetComponentInChildren<TransformDataView>(),
            instance.GetComponentsInChildren<IPrefabSpawner>()
        );

    void UnsubscribeFromTransformDataView(int position, SceneObject instance)
    {
        _elementPlaces.Unsubscribe(
            instance.GetComponentInChildren<TransformDataView>(),
            instance.GetComponentsInChildren<IPrefabSpawner>()
        );
        // Compares the objects and not the names, because another element may already use the last name of this one.
        foreach (var (name, named) in _namedObjects.ToArray())
            if (!named || named.IsChildOf(instance.Transform))
                UnregisterRectTransformName(name);
    }

    protected override void UpdateRectTransformName(string name, RectTransform transform)
    {
        _namedObjects[name] = transform;
        base.UpdateRectTransformName(name, transform);
    }

    protected override void UnregisterRectTransformName(string name)
    {
        _namedObjects.Remove(name);
        base.UnregisterRectTransformName(name);
    }

    public override void ClearTransform()
    {
        if (_registerChildTransforms)
            for (int i = 0; i < _elements.Count; i++)
                UnregisterRectTransformName("child_" + i);
        base.ClearTransform();
    }
}
