namespace Korvo.Game.City;

using System.Numerics;
using Korvo.Engine;

/// <summary>Marks the position of a building or a citizen, and the position of its name.</summary>
public sealed class CityHouseTooltipPivot : Component
{
    /// <summary>
    /// The object at which the name is shown. If null, the name is shown next to this object, at the offset
    /// <see cref="position"/>.
    /// </summary>
    [Unused, Optional]
    public Transform tooltipTransformObject;

    [Authored]
    public Vector3 position;

    [Unused]
    public Vector3 popupOffset;

    public Vector3 GetBuildingNamePosition() =>
        tooltipTransformObject ? tooltipTransformObject.Position : Transform.Position + position;

    [Unused]
    public Vector3 GetBuildingPopupPosition() => Transform.Position + popupOffset;
}
