namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Identifies an object in a window by its name and the name of the window.</summary>
public sealed class TransformFindData
{
    [RefersTo(RefersToAttribute.View)]
    public string ViewName;

    [RefersTo(RectObject.NameKind)]
    public string ObjectName;
}
