namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;

/// <summary>Calculates where the tutorial's hand touches an object, and from which direction it comes.</summary>
static class HandPlacement
{
    /// <summary>The distance from the fingertip to the centre of the hand.</summary>
    const float HandDistance = 150;

    /// <summary>The minimum distance between the centre of the hand and the edges of the window.</summary>
    const float MinEdgeDistance = 90;

    /// <summary>How far from its centre the hand can touch an object, as a fraction of the object's size.</summary>
    const float MaxTouchOffset = 0.35f;

    /// <summary>
    /// Adds the offset to the object's centre. If the object is in a window, the result is always inside the object.
    /// </summary>
    public static Vector2 GetTouchPosition(SceneObject target, Vector2 offset)
    {
        bool isInWindow = target.Rect != null;
        if (isInWindow)
        {
            var maxOffset = OverlayPosition.GetSize(target) * MaxTouchOffset;
            offset = Vector2.Clamp(offset, -maxOffset, maxOffset);
        }
        return OverlayPosition.GetCenter(target) + offset;
    }

    /// <summary>Returns the position of the fingertip for a tap, and the angle of the hand.</summary>
    /// <param name="angle">The preferred angle. It changes if the hand would leave the window or cover text.</param>
    public static (Vector2 Tip, float Angle) GetTap(SceneObject target, Vector2 offset, float angle)
    {
        var tip = GetTouchPosition(target, offset);
        bool isInWindow = target.Rect != null;
        if (!isInWindow)
            return (tip, MirrorAngleIntoWindow(tip, angle));

        var size = OverlayPosition.GetSize(target);
        bool isWide = size.X > 2 * size.Y;
        bool isNearLowerEdge = tip.Y < HandDistance + MinEdgeDistance;
        if (offset == default && isWide && isNearLowerEdge)
            return GetTapFromSide(tip, size);

        // Touches the object beside its centre, so that the hand does not cover the text, but away from its corners,
        // where another button may be near.
        angle = MirrorAngleIntoWindow(tip, angle);
        var reach = new Vector2(Math.Min(size.X, size.Y), size.Y) * MaxTouchOffset;
        return (GetTouchPosition(target, offset + GetHandDirection(angle) * reach), angle);
    }

    /// <summary>
    /// For a wide button near the lower edge of the window. From above, the hand would cover the text above the button.
    /// </summary>
    static (Vector2 Tip, float Angle) GetTapFromSide(Vector2 center, Vector2 size)
    {
        float aside = Math.Min(size.X * MaxTouchOffset, size.Y); // The visible button may be narrower.
        bool hasRoomOnRight = center.X + aside + HandDistance < UiSpace.WindowSize.X - MinEdgeDistance;
        int side = hasRoomOnRight ? 1 : -1;
        return (center + new Vector2(side * aside, 0), side * 90);
    }

    /// <summary>
    /// Returns the direction from the fingertip to the hand: downwards for an angle of 0, to the right for 90.
    /// </summary>
    static Vector2 GetHandDirection(float angle)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        return new(sin, -cos);
    }

    /// <summary>Mirrors the angle if the hand would otherwise be outside the window.</summary>
    static float MirrorAngleIntoWindow(Vector2 tip, float angle)
    {
        var middle = tip + GetHandDirection(angle) * HandDistance;
        var window = UiSpace.WindowSize;
        bool isOutsideSideways = middle.X < MinEdgeDistance || middle.X > window.X - MinEdgeDistance;
        bool isOutsideUpOrDown = middle.Y < MinEdgeDistance || middle.Y > window.Y - MinEdgeDistance;

        if (isOutsideSideways)
            angle = -angle;
        if (isOutsideUpOrDown)
            angle = 180 - angle;
        return angle;
    }
}
