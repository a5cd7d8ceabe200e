namespace Korvo.Game.DTO;

/// <summary>A configured value that players of some test groups get differently.</summary>
public sealed class SplitTestingContainer<T>
{
    public Dictionary<string, SplitTestingGroup<T>> Groups = [];
    public T DefaultValue;

    /// <summary>The value of the first of the groups that has one.</summary>
    public T GetValue(List<string> ids)
    {
        var group = ids?.FirstOrDefault(id => id != null && Groups.ContainsKey(id));
        return group == null ? DefaultValue : Groups[group].Value;
    }
}

/// <summary>The value that one test group gets.</summary>
public sealed class SplitTestingGroup<T>
{
    public string GroupId;
    public T Value;
}
