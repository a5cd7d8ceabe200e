namespace Korvo.Extensions;

public static class DictionaryExtensions
{
    /// <summary>Returns the value of a key. If there is none, a new one is added.</summary>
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
