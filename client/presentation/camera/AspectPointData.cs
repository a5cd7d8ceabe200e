namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>The position, rotation and field of view of a camera point, for one aspect ratio of the window.</summary>
public sealed class AspectPointData
{
    /// <summary>The smallest angle, in degrees, by which the camera looks down in a portrait window.</summary>
    const float MinTallPitch = 56;

    [Authored("aspect")]
    public CameraAspectType CameraAspect;

    [Authored("at")]
    public Vector3 Position;

    /// <summary>In degrees.</summary>
    [Authored("turn")]
    public Vector3 Rotation;

    [Authored]
    public float FOV;

    /// <summary>The rotation in a portrait window; null to use the same rotation as in other windows.</summary>
    public Vector3? TallRotation;

    /// <summary>The part of the visible width that is needed in a portrait window.</summary>
    [Authored("upright")]
    public float ShareWhenUpright = 1;

    /// <summary>Width divided by height.</summary>
    public float Ratio =>
        CameraAspect switch
        {
            CameraAspectType.Aspect_4x3_1_33 => 1.33f,
            CameraAspectType.Aspect_16x9_1_77 => 1.77f,
            CameraAspectType.Aspect_16x8_2_00 => 2.00f,
            CameraAspectType.Aspect_19x9_2_11 => 2.11f,
            CameraAspectType.Aspect_22x9_2_44 => 2.44f,
            _ => LogUnknownRatio(),
        };

    static float LogUnknownRatio()
    {
        VantorLog.LogError(LogCategory.EDITOR, "Attention! Unknown aspect enum");
        return 1.77f;
    }

    /// <summary>
    /// Enlarges the view from top to bottom by a factor, so that a narrower window shows the same width as before. The
    /// camera looks at the same spot on the ground, but from a steeper angle, which makes room for the rows of a
    /// battlefield.
    /// </summary>
    public AspectPointData Widen(float factor)
    {
        var steeperRotation = Rotation with { X = MathF.Max(Rotation.X, MinTallPitch) };
        var oldDirection = Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(Rotation));
        var newDirection = Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(steeperRotation));

        // The camera moves on a circle around the spot on the ground at which it looks.
        float distanceToGround = oldDirection.Y < 0 ? -Position.Y / oldDirection.Y : 0;
        var move = (oldDirection - newDirection) * distanceToGround;

        // Half the height of the view, at a distance of 1. Less is enough if the sides of the view are not needed.
        float oldHalfHeight = MathF.Tan(float.DegreesToRadians(FOV) / 2);
        float newHalfHeight = oldHalfHeight * factor * ShareWhenUpright;
        return new()
        {
            Position = Position + move,
            Rotation = steeperRotation,
            FOV = 2 * float.RadiansToDegrees(MathF.Atan(newHalfHeight)),
        };
    }

    public AspectPointData ForCurrentWindow() =>
        UiSpace.IsPortrait && TallRotation is { } rotation
            ? new()
            {
                Position = Position,
                Rotation = rotation,
                FOV = FOV,
            }
            : this;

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
