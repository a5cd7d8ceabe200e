namespace Korvo.Game.Controllers;

using Korvo.Engine;
using Korvo.Settings;

/// <summary>A named point on a body, to which parts and effects can be attached.</summary>
public sealed class BindPointData
{
    [Authored]
    public string PointName;

    [Authored]
    public Transform TransformPoint;

    /// <summary>The position of parts on a woman's body; null if it is the same as on a man's.</summary>
    public AdditionalChildrenData AdditionalChildrenData;

    /// <summary>The transform for parts on a woman's body. It is created when it is first needed.</summary>
    public Transform AdditionalChildTransform;
}
