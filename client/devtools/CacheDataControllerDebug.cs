namespace Korvo.DevTools;

using System.Diagnostics;
using System.Reflection;
using System.Text;
using Korvo.Extensions;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>
/// Remembers, for whoever listens, what was last written into the entries of the interface's cache, and from where.
/// </summary>
public sealed class CacheDataControllerDebug(CacheDataController cache)
{
    const int CACHE_HISTORY_LIMIT = 5;

    readonly Dictionary<string, CacheDataDebug> _records = [];

    /// <summary>Gets the name of the entry. Without listeners nothing is remembered.</summary>
    public event Action<string> OnUpdate;
    public event Action OnDispose;

    /// <summary>Null for an entry that has not been written.</summary>
    public CacheDataDebug this[string cacheName] => _records.GetValueOrDefault(cacheName);

    public void CacheUpdate(string cacheName)
    {
        if (OnUpdate == null || cache.GetData(cacheName) is not { } value)
            return;
        var record = _records.GetOrAdd(cacheName);
        record.CacheDatas.Insert(0, Json.Write(Outline(value)));
        if (record.CacheDatas.Count > CACHE_HISTORY_LIMIT)
            record.CacheDatas.RemoveRange(CACHE_HISTORY_LIMIT, record.CacheDatas.Count - CACHE_HISTORY_LIMIT);
        record.StackTrace = CallersOf(new(fNeedFileInfo: true));
        OnUpdate(cacheName);
    }

    public void Dispose()
    {
        _records.Clear();
        OnDispose?.Invoke();
    }

    /// <summary>Models know all others in the end, so only their own plain values are told.</summary>
    static object Outline(object value)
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
                outline[property.Name] = ValueOf(property, value);
        return outline;
    }

    static bool IsPlain(Type type) =>
        type.IsPrimitive || type.IsEnum || type == typeof(string) || type == typeof(decimal);

    /// <summary>Some can only be asked at the right time.</summary>
    static object ValueOf(PropertyInfo property, object value)
    {
        try
        {
            return property.GetValue(value);
        }
        catch (TargetInvocationException e)
        {
            return e.InnerException.GetType().Name;
        }
    }

    static string CallersOf(StackTrace trace)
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
        /// <summary>As JSON, the newest first.</summary>
        public List<string> CacheDatas { get; } = [];
        public string StackTrace { get; internal set; }
        public string CurrentCacheData => CacheDatas.FirstOrDefault();
    }
}
