namespace Korvo.UI;

using Korvo.Engine;

static class Pointing
{
    /// <summary>Turns a flat object so that its right side points at the target.</summary>
    /// <param name="degrees">An angle to add, for an object whose tip is on another side.</param>
    /// <returns>Whether the rotation has changed.</returns>
    public static bool PointAt(this Transform pointer, Transform target, float degrees = 0)
    {
        var direction = target.Position - pointer.Position;
        float angle = float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X)) + degrees;

        // Whole degrees, so that a tiny movement does not redraw the pointer.
        var rotation = Angles.FromEuler(new(0, 0, MathF.Round(angle)));
        if (pointer.LocalRotation == rotation)
            return false;

        pointer.LocalRotation = rotation;
        return true;
    }
}
