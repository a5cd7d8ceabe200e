namespace Korvo.Presentation;

using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// The camera points of a scene. If there are several sets, the object's name identifies each of them.
/// </summary>
public sealed class CameraDirectorData : Component
{
    [Authored("background")]
    public Color backgroundColor = new(0, 0, 0);

    [Authored("points")]
    public List<CameraPointData> CameraPointDatas = [];

    public CameraPointData GetPoint(CameraPointType type) => CameraPointDatas.Find(point => point.PointType == type);
}
