namespace Korvo.Presentation;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Where one counter is: a named place of a window or, while that is not there, a fixed one.</summary>
public sealed class FlyResourceTargetData
{
    [Authored("target")]
    public FlyingResourceTarget TargetType;

    [Authored("else")]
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
