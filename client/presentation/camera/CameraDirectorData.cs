namespace Korvo.Presentation;

using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// The camera points of a scene. If a scene has several sets, each set is found by the name of its object.
/// </summary>
public sealed class CameraDirectorData : Component
{
    [Authored("background")]
    public Color backgroundColor = new(0, 0, 0);

    [Authored("points")]
    public List<CameraPointData> CameraPointDatas = [];

    public CameraPointData GetPoint(CameraPointType type) => CameraPointDatas.Find(point => point.PointType == type);
}
