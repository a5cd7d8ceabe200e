namespace Korvo.Game.DTO;

using Newtonsoft.Json;

/// <summary>A configured value that players of some test groups get differently.</summary>
public sealed class SplitTestingContainer<T>
{
    public Dictionary<string, SplitTestingGroup<T>> Groups = [];
    public T DefaultValue;

    /// <summary>It is asked for more than one player, so that no answer holds for the next one.</summary>
    [JsonIgnore]
    public bool IsForAllPlayers;

    bool _useCache;
    T _cachedValue;

    /// <summary>The value of the first of the groups that has one. A player's first answer holds from then on.</summary>
    public T GetValue(List<string> ids)
    {
        if (_useCache)
            return _cachedValue;
        var group = ids?.FirstOrDefault(id => id != null && Groups.ContainsKey(id));
        var value = group == null ? DefaultValue : Groups[group].Value;
        if (IsForAllPlayers)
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
