namespace Korvo.Settings;

using System.Numerics;
using Korvo.Const;
using Korvo.Game.DTO;

/// <summary>The positions of the cameras in the city, and for close-ups of a hero.</summary>
public sealed class CameraSettings
{
    /// <summary>The order in which the arrows on a building's screen lead from one building to the next.</summary>
    public List<CameraPointType> BuildingsRing = [];
    public List<CameraHouseData> CameraHouseDatas = [];
    public List<CameraSlotPosition> CameraSlotPositions = [];

    /// <summary>The type of the building at a camera point; empty if there is none.</summary>
    public string GetHouseType(CameraPointType pointType) =>
        CameraHouseDatas.Find(x => x.PointType == pointType)?.HouseType ?? "";

    public CameraPointType GetPointType(string houseType, CameraPointType defaultPoint) =>
        CameraHouseDatas.Find(x => x.HouseType == houseType)?.PointType ?? defaultPoint;

    public CameraSlotPosition GetSlotData(ArtifactSlot slot) => CameraSlotPositions.Find(x => x.SlotType == slot);
}

/// <summary>The camera point that shows a building.</summary>
public sealed class CameraHouseData
{
    public string HouseType;
    public CameraPointType PointType;
}

/// <summary>The position of the camera for an item slot of a hero.</summary>
public sealed class CameraSlotPosition
{
    public ArtifactSlot SlotType;
    public Vector3 Position;
    public Vector3 CameraParentAngle;
}
