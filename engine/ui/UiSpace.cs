namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Converts between pixels of the window, reference units, and the world in which the interface stands. The camera of
/// that world shows 10 units of height around the origin. Pixels count from the window's lower left corner.
/// </summary>
public static class UiSpace
{
    public const float WorldHeight = 10;
    public static readonly Vector2 Reference = new(1920, 1080);

    /// <summary>The reference size for windows that are taller than wide.</summary>
    static readonly Vector2 TallReference = new(960, 1440);

    /// <summary>
    /// The smallest scale, in pixels per reference unit, at which texts can be read and buttons be hit.
    /// </summary>
    const float Legible = 0.5f;

    static Vector2 Window => new(Device.Width, Device.Height);

    /// <summary>
    /// Pixels per reference unit. Normally all of the reference size fits into the window. Where it would be too small
    /// to read, the scale is up to twice as large, and what needs more room is scaled down (<see cref="Room"/>). In a
    /// window that is taller than wide, the scale also grows to what <see cref="TallReference"/> allows.
    /// </summary>
    public static float Scale
    {
        get
        {
            float whole = ScaleFor(Reference);
            return Math.Clamp(IsTall ? MathF.Max(Legible, ScaleFor(TallReference)) : Legible, whole, 2 * whole);
        }
    }

    /// <summary>The window is taller than wide.</summary>
    public static bool IsTall => Device.Height > Device.Width;

    /// <summary>The window's size in reference units.</summary>
    public static Vector2 Size => Window / Scale;

    /// <summary>The window's size in the units of a <see cref="Room"/> that needs this much.</summary>
    public static Vector2 SizeFor(Vector2 needed) =>
        Size * MathF.Max(1, MathF.Max(needed.X / Size.X, needed.Y / Size.Y));

    /// <summary>The scale at which an area of this size just fits into the window.</summary>
    static float ScaleFor(Vector2 units) => MathF.Min(Device.Width / units.X, Device.Height / units.Y);

    public static Vector3 ToWorld(Vector2 screen) => new((screen - Window / 2) * (WorldHeight / Device.Height), 0);

    /// <summary>
    /// Converts a point of the interface's world to reference units from the window's lower left corner.
    /// </summary>
    public static Vector2 ToUnits(Vector3 world) => ToScreen(world) / Scale;

    public static Vector2 ToScreen(Vector3 world) =>
        new Vector2(world.X, world.Y) * (Device.Height / WorldHeight) + Window / 2;
}
