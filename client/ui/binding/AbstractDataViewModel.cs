namespace Korvo.UI;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;

/// <summary>
/// Finds the values for the data names that the views below it use, and notifies these views when they must read them
/// again.
/// </summary>
public abstract class AbstractDataViewModel : Component
{
    bool _isAutoUpdateEnable = true;
    protected IDataProvider _dataProvider;
    protected CacheDataController _cacheDataController;
    readonly List<Action> _onInit = [];

    /// <summary>The update handlers of the views, by data name.</summary>
    protected readonly OrderedDictionary<string, List<Action>> OnUpdateList = [];

    /// <summary>Other update handlers, by any key. They run after those of the views.</summary>
    protected readonly OrderedDictionary<string, List<Action>> SimpleUpdateList = [];

    [Inject]
    void Construct(IDataProvider dataProvider, CacheDataController cacheDataController)
    {
        _dataProvider = dataProvider;
        _cacheDataController = cacheDataController;
    }

    /// <summary>True once the view model can look up data names.</summary>
    public SpecialReactiveProperty<bool> IsInited { get; } = new();

    /// <summary>Whether views update when a cache entry that they depend on is written.</summary>
    public virtual bool IsUpdateEnabled => _isAutoUpdateEnable;

    /// <summary>False while the window is hidden.</summary>
    public virtual bool IsDataViewModelActivated => true;

    public abstract Data GetDataInfo(string dataName);
    public abstract object GetData(string dataName);
    public abstract string GetCacheName(string dataName);

    public void AddOnUpdate(string dataName, Action handler)
    {
        if (!string.IsNullOrEmpty(dataName))
            Add(OnUpdateList, dataName, handler);
    }

    public void RemoveOnUpdate(string dataName, Action handler) => Remove(OnUpdateList, dataName, handler);

    public void AddToSimpleUpdateList(string key, Action handler) => Add(SimpleUpdateList, key, handler);

    public void RemoveFromSimpleUpdateList(string key, Action handler) => Remove(SimpleUpdateList, key, handler);

    static void Add(OrderedDictionary<string, List<Action>> lists, string key, Action handler)
    {
        if (!lists.TryGetValue(key, out var handlers))
        {
            handlers = [];
            lists.Add(key, handlers);
        }
        handlers.Add(handler);
    }

    static void Remove(OrderedDictionary<string, List<Action>> lists, string key, Action handler)
    {
        if (key != null && lists.TryGetValue(key, out var handlers))
            handlers.Remove(handler);
    }

    /// <summary>Calls the handler after each change of the cache entries that these data names depend on.</summary>
    public void AddOnCacheUpdate(List<string> dataNames, Action<string, object> handler)
    {
        foreach (string name in dataNames)
            if (GetDataInfo(name) is { } info && IsCanSubscribeOnOcacheUpdate(info))
                _cacheDataController.SubscribeOnUpdate(info.CacheUpdateName, handler);
    }

    public void RemoveCacheUpdate(List<string> dataNames, Action<string, object> handler)
    {
        foreach (string name in dataNames)
            if (GetDataInfo(name) is { } info && IsCanSubscribeOnOcacheUpdate(info))
                _cacheDataController.UnsubscribeOnUpdate(info.CacheUpdateName, handler);
    }

    protected virtual bool IsCanSubscribeOnOcacheUpdate(Data dataInfo) => dataInfo.IsNeedSubscribeOnCacheUpdate;

    [Unused]
    public void SubscribeOnInit(Action action)
    {
        if (IsInited.Value)
            action();
        else
            _onInit.Add(action);
    }

    protected void InvokeInitAction()
    {
        foreach (var action in _onInit.ToArray())
            Faults.RunSafely(action);
        _onInit.Clear();
    }

    [Unused]
    public void ForceUnsubscribe() { }

    /// <summary>Makes every view read its value again.</summary>
    public virtual void ExecuteUpdate()
    {
        CallHandlers(OnUpdateList);
        CallHandlers(SimpleUpdateList);
    }

    // Handlers may be added or removed while this runs. Removed ones are skipped. New ones may be missed, but they have
    // just read their value.
    void CallHandlers(OrderedDictionary<string, List<Action>> lists)
    {
        if (lists.Count == 0)
            return;

        var names = ListPool<string>.Rent();
        var handlers = ListPool<Action>.Rent();
        names.AddRange(lists.Keys);
        foreach (string name in names)
        {
            if (!lists.TryGetValue(name, out var registered))
                continue;

            handlers.AddRange(registered);
            foreach (var handler in handlers)
            {
                if (!registered.Contains(handler))
                    continue;
                try
                {
                    handler();
                }
                catch (Exception e)
                {
                    Faults.Report(
                        e,
                        $"{handler.Target?.GetType().Name} of \"{(handler.Target as Component)?.Name}\" cannot show \"{name}\""
                    );
                }
            }
            handlers.Clear();
        }

        ListPool<Action>.Return(handlers);
        ListPool<string>.Return(names);
    }

    protected AbstractDataViewModel GetParentModelComponent()
    {
        const int maxLevels = 100;
        var at = Transform.Parent;
        for (int i = 0; i < maxLevels && at != null; i++, at = at.Parent)
            if (at.Object.GetComponent<AbstractDataViewModel>() is { } model)
                return model;
        return null;
    }
}
