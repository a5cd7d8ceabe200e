namespace Korvo.Game.Controllers;

using Korvo.Engine;
using Korvo.Settings;

/// <summary>A named place on a body.</summary>
public sealed class BindPointData
{
    [Authored]
    public string PointName;

    [Authored]
    public Transform TransformPoint;

    /// <summary>Where things sit on a woman; null if as on a man.</summary>
    public AdditionalChildrenData AdditionalChildrenData;

    /// <summary>Made when it is first asked for.</summary>
    public Transform AdditionalChildTransform;
}
