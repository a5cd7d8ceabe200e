namespace Korvo.Presentation;

using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// The position of a counter. This is the position of a named object in a window or, while that object is not visible,
/// a fixed position. If both are missing, the rewards for this counter do not fly.
/// </summary>
public sealed class FlyResourceTargetData
{
    [Authored("target")]
    public FlyingResourceTarget TargetType;

    [Authored("else"), Optional]
    public RectTransform Transform;
    public TransformFindData FindData = new();

    [Authored("view"), RefersTo(RefersToAttribute.View)]
    string ViewName
    {
        set => FindData.ViewName = value;
    }

    [Authored("place"), RefersTo(RectObject.NameKind)]
    string ObjectName
    {
        set => FindData.ObjectName = value;
    }
}
