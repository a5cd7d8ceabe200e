namespace Korvo.Game.City;

using System.Numerics;
using Korvo.Engine;

/// <summary>Marks where a building or a citizen stands, and where its name is shown.</summary>
public sealed class CityHouseTooltipPivot : Component
{
    /// <summary>The place of the name; without one, it is <see cref="position"/> away from this object.</summary>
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
