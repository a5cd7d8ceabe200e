namespace Korvo.UI;

/// <summary>The data names that the views of one window can use.</summary>
public sealed class DataContext
{
    public string ContextName;
    public List<Data> Data = [];
}
