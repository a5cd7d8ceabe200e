namespace Korvo.Extensions;

/// <summary>For maps whose entries are made when they are first asked for.</summary>
public static class DictionaryExtensions
{
    /// <summary>The value of a key, which gets a new one if it has none.</summary>
    public static TValue GetOrAdd<TKey, TValue>(this IDictionary<TKey, TValue> map, TKey key)
        where TValue : new()
    {
        if (!map.TryGetValue(key, out var value))
        {
            value = new();
            map.Add(key, value);
        }
        return value;
    }
}
