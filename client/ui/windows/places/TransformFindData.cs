namespace Korvo.UI;

using Korvo.Engine;

/// <summary>The name of a place in a window, and the name of the window.</summary>
public sealed class TransformFindData
{
    [RefersTo(RefersToAttribute.View)]
    public string ViewName;

    [RefersTo(RectObject.NameKind)]
    public string ObjectName;
}
