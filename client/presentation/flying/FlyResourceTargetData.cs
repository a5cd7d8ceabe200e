namespace Korvo.Presentation;

using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// Where one counter is: a named place of a window or, while that is not seen, a fixed one. Without either, what belongs
/// there does not fly.
/// </summary>
public sealed class FlyResourceTargetData
{
    [Authored("target")]
    public FlyingResourceTarget TargetType;

    [Authored("else"), Optional]
    public RectTransform Transform;
    public TransformFindData FindData = new();

    [Authored("view"), Names(NamesAttribute.View)]
    string ViewName
    {
        set => FindData.ViewName = value;
    }

    [Authored("place"), Names(RectObject.NameKind)]
    string ObjectName
    {
        set => FindData.ObjectName = value;
    }
}
