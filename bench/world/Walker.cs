/*
 * Moves its object round a closed ring of points at a steady speed, working out place and heading
 * afresh from the distance gone in each frame.
 */
namespace Korvo.Bench;

using System.Numerics;
using Korvo.Engine;

/// <summary>Walks around a closed way for ever.</summary>
sealed class Walker : Component
{
    public Vector2[] Way;
    public float Speed = 0.9f;
    /// <summary>Where on the way it is, in metres.</summary>
    public float Gone;
    public Func<Vector2, float> Height;

    protected override void Frame()
    {
        Gone += Speed * Clock.Delta;
        float left = Gone;
        // Takes off whole sides until the rest fits: with four sides of 4 and 18 gone, 2 remain on
        // the first side.
        for (int i = 0; ; i = (i + 1) % Way.Length)
        {
            Vector2 from = Way[i], along = Way[(i + 1) % Way.Length] - from;
            float length = along.Length();
            if (left > length)
            {
                left -= length;
                continue;
            }
            var at = from + along / length * left;
            Transform.LocalPosition = new(at.X, Height(at), at.Y);
            // Yaw 0 faces along Z.
            Transform.LocalRotation = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(along.X, along.Y), 0, 0);
            return;
        }
    }
}
