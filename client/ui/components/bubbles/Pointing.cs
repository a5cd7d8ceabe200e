namespace Korvo.UI;

using Korvo.Engine;

static class Pointing
{
    /// <summary>Turns a flat object so that its right side points at the target.</summary>
    /// <param name="degrees">An angle to add, for an object whose tip is on another side.</param>
    /// <returns>Whether the rotation has changed.</returns>
    public static bool PointAt(this Transform pointer, Transform target, float degrees = 0)
    {
        var way = target.Position - pointer.Position;
        var turn = Angles.FromEuler(
            new(0, 0, MathF.Round(float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)) + degrees))
        );
        if (pointer.LocalRotation == turn)
            return false;
        pointer.LocalRotation = turn;
        return true;
    }
}
