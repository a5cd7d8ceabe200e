namespace Korvo.Game.DTO;

using Newtonsoft.Json;

/// <summary>A configured value that can be different for some test groups of players.</summary>
public sealed class SplitTestingContainer<T>
{
    public Dictionary<string, SplitTestingGroup<T>> Groups = [];
    public T DefaultValue;

    /// <summary>If true, the value is not cached, because it is requested for more than one player.</summary>
    [JsonIgnore]
    public bool IsCachingDisabled;

    bool _useCache;
    T _cachedValue;

    /// <summary>
    /// The value for the first of the player's test groups that has one, or the default. The first result is cached,
    /// and stays the same even if the groups change.
    /// </summary>
    public T GetValue(List<string> ids)
    {
        if (_useCache)
            return _cachedValue;
        var group = ids?.FirstOrDefault(id => id != null && Groups.ContainsKey(id));
        var value = group == null ? DefaultValue : Groups[group].Value;
        if (IsCachingDisabled)
            return value;
        _cachedValue = value;
        _useCache = true;
        return value;
    }
}

/// <summary>The value that one test group gets.</summary>
public sealed class SplitTestingGroup<T>
{
    public string GroupId;
    public T Value;
}
