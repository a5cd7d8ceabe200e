namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;

/// <summary>A named camera point with settings for different aspect ratios, and the timing of a move to it.</summary>
public sealed class CameraPointData
{
    [Authored("point")]
    public CameraPointType PointType;

    /// <summary>The transform to which the camera is attached while it is at this point.</summary>
    [Authored("follows")]
    public Transform RelativeTransform;

    /// <summary>Seconds.</summary>
    [Authored("time")]
    public float MoveTime;

    [Authored]
    public Ease Ease = Ease.Linear;
    public List<AnimationClip> AnimationClips = [];

    [Authored("aspects")]
    public List<AspectPointData> aspectPointDatas = [];

    // Most points have the same settings for all aspect ratios. A template writes these directly into the point. They
    // are stored as the settings for 16:9.
    [Authored("at")]
    Vector3 SinglePosition
    {
        set => SinglePose.Position = value;
    }

    [Authored("turn")]
    Vector3 SingleRotation
    {
        set => SinglePose.Rotation = value;
    }

    [Authored("tallTurn")]
    Vector3 SingleTallRotation
    {
        set => SinglePose.TallRotation = value;
    }

    [Authored("fov")]
    float SingleFov
    {
        set => SinglePose.FOV = value;
    }

    AspectPointData SinglePose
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

    public AnimationClip GetClip(string clipName) => AnimationClips.Find(clip => clip.Name == clipName);

    /// <summary>Returns the settings for the current window. A portrait window can have its own rotation.</summary>
    public AspectPointData GetScreenPose()
    {
        // With two decimals, like the aspect ratios of the settings.
        float aspectRatio = (float)Math.Round((double)Device.Width / Device.Height, 2);
        return GetNearestAspect(aspectRatio)?.ForCurrentWindow();
    }

    /// <summary>
    /// Returns the settings for an aspect ratio, interpolated between the two nearest ones. Null if the point has none.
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
        if (below.Pose == null)
        {
            // For narrower windows, settings for 4:3 are widened, so that nothing at the sides is cut off. Other
            // settings stay the same.
            bool isFor4x3 = above.Pose.CameraAspect == CameraAspectType.Aspect_4x3_1_33;
            return isFor4x3 ? above.Pose.Widen(above.Ratio / screenAspectRatio) : above.Pose;
        }

        float fraction = (screenAspectRatio - below.Ratio) / (above.Ratio - below.Ratio);
        return AspectPointData.Blend(below.Pose, above.Pose, fraction);
    }
}
