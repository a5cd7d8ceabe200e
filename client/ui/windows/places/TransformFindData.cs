namespace Korvo.UI;

using Korvo.Engine;

/// <summary>The name of a place in a window, and the name of the window.</summary>
public sealed class TransformFindData
{
    [Names(NamesAttribute.View)]
    public string ViewName;

    [Names(RectObject.NameKind)]
    public string ObjectName;
}
