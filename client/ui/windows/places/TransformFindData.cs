namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Names a place in a window.</summary>
public sealed class TransformFindData
{
    [Names(NamesAttribute.View)]
    public string ViewName;

    [Names(RectObject.NameKind)]
    public string ObjectName;
}
