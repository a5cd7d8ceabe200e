namespace Korvo.UI;

using Korvo.Engine;

static class Pointing
{
    /// <summary>Turns a flat thing so that its right side, turned on by so many degrees, faces the target.</summary>
    /// <returns>Whether it had to be turned.</returns>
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
