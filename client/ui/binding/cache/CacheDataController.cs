namespace Korvo.UI;

using System.Runtime.CompilerServices;
using Korvo.Core.Content;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// The UI cache. It passes the player's selections from one screen to the next, by name. Code and data paths that read
/// an entry are notified when it is written. A value that does not match the declared class of its entry is logged as
/// an error, but stored all the same.
/// </summary>
[DataRoot("Cache")]
public sealed class CacheDataController : IDisposable
{
    /// <summary>
    /// Used with <see cref="RefersToAttribute"/> for template values that contain the name of a cache entry.
    /// </summary>
    public const string NameKind = "cache entry";

    readonly Dictionary<string, DataCache> _dataMap = [];
    ResourceTask<TextAsset> _cacheLoadTask;

    /// <summary>Records all writes and their callers for testers; null unless a tester has enabled it.</summary>
    public DevTools.CacheDataControllerDebug Debug { get; set; }
    public ContextCacheData CacheInfo { get; private set; } = new();

    /// <summary>All entries, in the order of their first use.</summary>
    public List<DataCache> Data { get; } = [];

    public void LoadCacheData()
    {
        _cacheLoadTask = ResourceManager.Instance.Load<TextAsset>("ContextCacheData");
        _cacheLoadTask.OnLoadComplete += task =>
        {
            if (task.Handle.Result is not { } asset)
                return;
            try
            {
                CacheInfo = Json.Read<ContextCacheData>(asset.Text) ?? new();
            }
            catch (Newtonsoft.Json.JsonException e)
            {
                VantorLog.LogError(LogCategory.DATA_VIEW, "ContextCacheData is unreadable: " + e.Message);
            }
            CacheInfo.CalculateTypes();
        };
    }

    /// <summary>
    /// Writes a value, or null to clear the entry. All subscribers are notified, even if the value is the same as
    /// before.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)] // Testers see this method in the call stack.
    public DataCache AddCacheData(string dataName, object data)
    {
        var entry = GetOrCreateEntry(dataName);
        entry.Data = data;
        entry.InvokeUpdate();

        // A wrong type is only logged.
        if (data != null && !CheckCacheType(dataName, data))
            VantorLog.LogError(LogCategory.DATA_VIEW, "Error when push cache.");
        Debug?.CacheUpdate(dataName);
        return entry;
    }

    public object GetData(string dataName)
    {
        object data = _dataMap.GetValueOrDefault(dataName)?.Data;

        // A wrong type is only logged.
        if (data != null && !CheckCacheType(dataName, data))
            VantorLog.LogError(LogCategory.DATA_VIEW, "Error when get cache.");
        return data;
    }

    /// <summary>Returns the default of <typeparamref name="T"/> if the entry is empty or holds another type.</summary>
    public T GetData<T>(string dataName)
    {
        object data = GetData(dataName);
        if (data is T value)
            return value;
        if (data != null)
            VantorLog.LogError(
                LogCategory.DATA_VIEW,
                $"Error when get cache. Actual type {data.GetType().FullName} in cahce does not match with target type {typeof(T).FullName}"
            );
        return default;
    }

    /// <summary>Calls the handler after every later write, but not with the current value.</summary>
    public void SubscribeOnUpdate(string eventName, Action<string, object> handler)
    {
        if (string.IsNullOrEmpty(eventName))
            EngineConsole.Write("Attemption to subscribe null");
        else
            GetOrCreateEntry(eventName).OnUpdate += handler;
    }

    public void UnsubscribeOnUpdate(string eventName, Action<string, object> handler)
    {
        if (eventName != null && _dataMap.TryGetValue(eventName, out var entry))
            entry.OnUpdate -= handler;
    }

    public bool CheckCacheType(string cacheName, object dataObject)
    {
        var actual = dataObject.GetType();
        if (CacheInfo.CacheTypes.TryGetValue(cacheName, out var declared))
        {
            if (actual == declared || actual.IsSubclassOf(declared))
                return true;
            VantorLog.LogError(
                LogCategory.DATA_VIEW,
                $"Cache type mismatch. Cache name {cacheName}. Need type: {declared.FullName}. Actual type: {actual.FullName}"
            );
        }
        else
        {
            VantorLog.LogError(
                LogCategory.DATA_VIEW,
                CacheInfo.CacheTypes.Count > 0
                    ? $"Cache name {cacheName} ({actual.FullName}) does not exist in ContextCacheData"
                    : "Cache types not loaded"
            );
        }
        return false;
    }

    public void Dispose()
    {
        _cacheLoadTask?.Release();
        _cacheLoadTask = null;
        Debug?.Dispose();
        foreach (var entry in Data)
            entry.Dispose();
        Data.Clear();
        _dataMap.Clear();
    }

    DataCache GetOrCreateEntry(string name)
    {
        if (_dataMap.TryGetValue(name, out var entry))
            return entry;
        entry = new DataCache(name);
        _dataMap[name] = entry;
        Data.Add(entry);
        return entry;
    }
}
