namespace Korvo.UI;

/// <summary>Names a place in a window.</summary>
public sealed class TransformFindData
{
    public string ViewName;
    public string ObjectName;
}
