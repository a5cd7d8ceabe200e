namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>How the camera stands at a point in a window of one shape.</summary>
public sealed class AspectPointData
{
    [Authored("aspect")]
    public CameraAspectType CameraAspect;

    [Authored("at")]
    public Vector3 Position;

    /// <summary>Degrees.</summary>
    [Authored("turn")]
    public Vector3 Rotation;
    public float FOV;

    /// <summary>Width to height.</summary>
    public float Ratio =>
        CameraAspect switch
        {
            CameraAspectType.Aspect_4x3_1_33 => 1.33f,
            CameraAspectType.Aspect_16x9_1_77 => 1.77f,
            CameraAspectType.Aspect_16x8_2_00 => 2.00f,
            CameraAspectType.Aspect_19x9_2_11 => 2.11f,
            CameraAspectType.Aspect_22x9_2_44 => 2.44f,
            _ => UnknownRatio(),
        };

    static float UnknownRatio()
    {
        VantorLog.LogError(LogCategory.EDITOR, "Attention! Unknown aspect enum");
        return 1.77f;
    }

    /// <summary>Sees so many times as much from top to bottom, and so in a narrower window as much as before from side to side.</summary>
    public AspectPointData Widened(float times) =>
        new()
        {
            Position = Position,
            Rotation = Rotation,
            FOV = 2 * float.RadiansToDegrees(MathF.Atan(MathF.Tan(float.DegreesToRadians(FOV) / 2) * times)),
        };

    public static AspectPointData Blend(AspectPointData from, AspectPointData to, float t) =>
        new()
        {
            Position = Vector3.Lerp(from.Position, to.Position, t),
            Rotation = Angles.ToEuler(
                Quaternion.Lerp(Angles.FromEuler(from.Rotation), Angles.FromEuler(to.Rotation), t)
            ),
            FOV = float.Lerp(from.FOV, to.FOV, t),
        };
}
