namespace Korvo.DevTools;

using System.Diagnostics;
using System.Reflection;
using System.Text;
using Korvo.Extensions;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>Records the last values of each entry in the UI cache, and the code that has written the newest one.</summary>
public sealed class CacheDataControllerDebug(CacheDataController cache) : IDisposable
{
    const int CACHE_HISTORY_LIMIT = 5;

    readonly Dictionary<string, CacheDataDebug> _records = [];

    /// <summary>
    /// Raised with the name of a changed entry. Values are only recorded while this event has subscribers.
    /// </summary>
    public event Action<string> OnUpdate;
    public event Action OnDispose;

    /// <summary>The record of an entry; null if no value has been recorded for it.</summary>
    public CacheDataDebug this[string cacheName] => _records.GetValueOrDefault(cacheName);

    /// <summary>Called when an entry has changed.</summary>
    public void CacheUpdate(string cacheName)
    {
        if (OnUpdate == null || cache.GetData(cacheName) is not { } value)
            return;
        var record = _records.GetOrAdd(cacheName);
        record.CacheDatas.Insert(0, Json.Write(CreateSnapshot(value)));
        if (record.CacheDatas.Count > CACHE_HISTORY_LIMIT)
            record.CacheDatas.RemoveRange(CACHE_HISTORY_LIMIT, record.CacheDatas.Count - CACHE_HISTORY_LIMIT);
        record.StackTrace = FormatCallers(new StackTrace(fNeedFileInfo: true));
        OnUpdate(cacheName);
    }

    public void Dispose()
    {
        _records.Clear();
        OnDispose?.Invoke();
    }

    /// <summary>
    /// Copies only the simple values of a model. Copying everything could include all other models, because they
    /// reference each other.
    /// </summary>
    static object CreateSnapshot(object value)
    {
        var type = value.GetType();
        if (IsPlain(type))
            return value;
        var outline = new Dictionary<string, object> { ["$type"] = type.Name };
        foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (IsPlain(field.FieldType))
                outline[field.Name] = field.GetValue(value);
        foreach (var property in type.GetProperties(BindingFlags.Public | BindingFlags.Instance))
            if (IsPlain(property.PropertyType) && property.GetIndexParameters().Length == 0)
                outline[property.Name] = GetValue(property, value);
        return outline;
    }

    static bool IsPlain(Type type) =>
        type.IsPrimitive || type.IsEnum || type == typeof(string) || type == typeof(decimal);

    /// <summary>Returns the value of a property, or the type of the exception if it cannot be read.</summary>
    static object GetValue(PropertyInfo property, object value)
    {
        try
        {
            return property.GetValue(value);
        }
        catch (Exception e)
        {
            return (e.InnerException ?? e).GetType().Name;
        }
    }

    static string FormatCallers(StackTrace trace)
    {
        var text = new StringBuilder();
        foreach (var frame in trace.GetFrames())
            if (frame.GetMethod() is { } method && method.DeclaringType != typeof(CacheDataControllerDebug))
                text.Append(
                    $"{method.DeclaringType?.FullName}:{method.Name}() ({frame.GetFileName()}:{frame.GetFileLineNumber()})\n"
                );
        return text.ToString();
    }

    public sealed class CacheDataDebug
    {
        /// <summary>The last values as JSON, newest first.</summary>
        public List<string> CacheDatas { get; } = [];
        public string StackTrace { get; internal set; }

        /// <summary>The last value that was set. The entry may have been cleared since then.</summary>
        public string CurrentCacheData => CacheDatas.FirstOrDefault();
    }
}
