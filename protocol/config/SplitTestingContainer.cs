namespace Korvo.Game.DTO;

/// <summary>A configured value that players of some test groups get differently.</summary>
public sealed class SplitTestingContainer<T>
{
    public Dictionary<string, SplitTestingGroup<T>> Groups = [];
    public T DefaultValue;

    bool _useCache;
    T _cachedValue;

    /// <summary>The value of the first of the groups that has one. The first answer holds from then on.</summary>
    public T GetValue(List<string> ids)
    {
        if (_useCache)
            return _cachedValue;
        var group = ids?.FirstOrDefault(id => id != null && Groups.ContainsKey(id));
        _cachedValue = group == null ? DefaultValue : Groups[group].Value;
        _useCache = true;
        return _cachedValue;
    }
}

/// <summary>The value that one test group gets.</summary>
public sealed class SplitTestingGroup<T>
{
    public string GroupId;
    public T Value;
}
