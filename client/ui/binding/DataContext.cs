namespace Korvo.UI;

/// <summary>All that the views of one window can be bound to.</summary>
public sealed class DataContext
{
    public string ContextName;
    public List<Data> Data = [];
}
