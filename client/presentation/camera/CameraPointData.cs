namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// A named place of the camera, with a pose for each shape of window that needs one, and the way to get there.
/// </summary>
public sealed class CameraPointData
{
    [Authored("point")]
    public CameraPointType PointType;

    /// <summary>While the camera is here, it goes along with this.</summary>
    [Authored("follows")]
    public Transform RelativeTransform;

    /// <summary>Seconds.</summary>
    [Authored("time")]
    public float MoveTime;

    [Authored]
    public Ease Ease = Ease.Linear;
    public List<Clip> AnimationClips = [];

    [Authored("aspects")]
    public List<AspectPointData> aspectPointDatas = [];

    // Most points have one pose for all windows; a template writes it into the point itself.
    [Authored("at")]
    Vector3 OnlyPosition
    {
        set => OnlyPose.Position = value;
    }

    [Authored("turn")]
    Vector3 OnlyRotation
    {
        set => OnlyPose.Rotation = value;
    }

    [Authored("tallTurn")]
    Vector3 OnlyTallRotation
    {
        set => OnlyPose.TallRotation = value;
    }

    [Authored("fov")]
    float OnlyFov
    {
        set => OnlyPose.FOV = value;
    }

    AspectPointData OnlyPose
    {
        get
        {
            if (aspectPointDatas.Count == 0)
                aspectPointDatas.Add(new());
            return aspectPointDatas[0];
        }
    }

    [Unused]
    public AspectPointData GetAspect(CameraAspectType aspect) =>
        aspectPointDatas.Find(pose => pose.CameraAspect == aspect);

    public Clip GetClip(string clipName) => AnimationClips.Find(clip => clip.Name == clipName);

    /// <summary>The pose for the window as it is now.</summary>
    public AspectPointData GetScreenAspect() =>
        GetNearestAspect((float)Math.Round((double)Device.Width / Device.Height, 2))?.InThisWindow();

    /// <summary>
    /// Between two shapes, a blend of their poses; beyond all of them, the nearest. Null without any.
    /// </summary>
    public AspectPointData GetNearestAspect(float screenAspectRatio)
    {
        (AspectPointData Pose, float Ratio) below = (null, float.MinValue);
        (AspectPointData Pose, float Ratio) above = (null, float.MaxValue);
        foreach (var pose in aspectPointDatas)
        {
            float ratio = pose.Ratio;
            if (ratio == screenAspectRatio)
                return pose;
            if (ratio < screenAspectRatio && ratio > below.Ratio)
                below = (pose, ratio);
            if (ratio > screenAspectRatio && ratio < above.Ratio)
                above = (pose, ratio);
        }
        if (above.Pose == null)
            return below.Pose;
        // Where a narrow window has a pose of its own, one that is narrower still loses nothing at its sides.
        if (below.Pose == null)
            return above.Pose.CameraAspect == CameraAspectType.Aspect_4x3_1_33
                ? above.Pose.Widened(above.Ratio / screenAspectRatio)
                : above.Pose;
        return AspectPointData.Blend(
            below.Pose,
            above.Pose,
            (screenAspectRatio - below.Ratio) / (above.Ratio - below.Ratio)
        );
    }
}
