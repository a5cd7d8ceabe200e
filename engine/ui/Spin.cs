/*
 * Adds Z rotation each frame in proportion to elapsed time.
 */
namespace Korvo.Engine;

/// <summary>Rotates its object continuously.</summary>
public sealed class Spin : Component
{
    /// <summary>
    /// The default makes one full turn per second.
    /// </summary>
    public float DegreesPerSecond { get; set; } = -360;

    protected override void Frame() => Transform.Rotate(new(0, 0, DegreesPerSecond * Clock.UnscaledDelta));
}
