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

    /// <summary>What the windows are drawn for while they are taller than wide.</summary>
    static readonly Vector2 TallReference = new(960, 1440);

    /// <summary>Pixels to a reference unit at which texts can still be read and buttons be hit.</summary>
    const float Legible = 0.5f;

    static Vector2 Window => new(Device.Width, Device.Height);

    /// <summary>
    /// Pixels to a reference unit. The reference size fits into the window, unless it would be too small to be read:
    /// then as little as half of it does, and what needs more room is shown smaller (<see cref="Room"/>). An upright window
    /// shows all as large as its own reference size allows.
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

    /// <summary>The same where so many units have to find room (<see cref="Room"/>).</summary>
    public static Vector2 SizeFor(Vector2 needed) =>
        Size * MathF.Max(1, MathF.Max(needed.X / Size.X, needed.Y / Size.Y));

    /// <summary>Pixels to a reference unit at which so many units fit into the window.</summary>
    static float ScaleFor(Vector2 units) => MathF.Min(Device.Width / units.X, Device.Height / units.Y);

    public static Vector3 ToWorld(Vector2 screen) => new((screen - Window / 2) * (WorldHeight / Device.Height), 0);

    /// <summary>A point in reference units from the window's lower left corner.</summary>
    public static Vector2 ToUnits(Vector3 world) => ToScreen(world) / Scale;

    public static Vector2 ToScreen(Vector3 world) =>
        new Vector2(world.X, world.Y) * (Device.Height / WorldHeight) + Window / 2;
}
