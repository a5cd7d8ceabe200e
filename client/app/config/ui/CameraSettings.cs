namespace Korvo.Settings;

using System.Numerics;
using Korvo.Const;
using Korvo.Game.DTO;

/// <summary>Where the cameras look in the city and on a hero.</summary>
public sealed class CameraSettings
{
    /// <summary>The order in which the building screen steps from house to house.</summary>
    public List<CameraPointType> BuildingsRing = [];
    public List<CameraHouseData> CameraHouseDatas = [];
    public List<CameraSlotPosition> CameraSlotPositions = [];

    /// <summary>Empty for a point without a house.</summary>
    public string GetHouseType(CameraPointType pointType) =>
        CameraHouseDatas.Find(x => x.PointType == pointType)?.HouseType ?? "";

    public CameraPointType GetPointType(string houseType, CameraPointType defaultPoint) =>
        CameraHouseDatas.Find(x => x.HouseType == houseType)?.PointType ?? defaultPoint;

    public CameraSlotPosition GetSlotData(ArtifactSlot slot) => CameraSlotPositions.Find(x => x.SlotType == slot);
}

/// <summary>Which point shows a house.</summary>
public sealed class CameraHouseData
{
    public string HouseType;
    public CameraPointType PointType;
}

/// <summary>How the camera shows one slot of a hero's equipment.</summary>
public sealed class CameraSlotPosition
{
    public ArtifactSlot SlotType;
    public Vector3 Position;
    public Vector3 CameraParentAngle;
}
