namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// The interface stands in a world of its own: its camera sees 10 units of height around the origin.
/// Points of the window count in pixels from the lower left corner.
/// </summary>
public static class UiSpace
{
    public const float WorldHeight = 10;
    public static readonly Vector2 Reference = new(1920, 1080);

    static Vector2 Window => new(Device.Width, Device.Height);

    /// <summary>Pixels to a reference unit, so that at least the reference size fits into the window.</summary>
    public static float Scale => MathF.Min(Device.Width / Reference.X, Device.Height / Reference.Y);

    /// <summary>The window's size in reference units.</summary>
    public static Vector2 Size => Window / Scale;

    public static Vector3 ToWorld(Vector2 screen) => new((screen - Window / 2) * (WorldHeight / Device.Height), 0);

    /// <summary>A point in reference units from the window's lower left corner.</summary>
    public static Vector2 ToUnits(Vector3 world) => ToScreen(world) / Scale;

    public static Vector2 ToScreen(Vector3 world) =>
        new Vector2(world.X, world.Y) * (Device.Height / WorldHeight) + Window / 2;
}
