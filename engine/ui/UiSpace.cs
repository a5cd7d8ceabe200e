namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Converts between window pixels, reference units, and the world coordinates of the interface. The window always shows
/// 10 world units from top to bottom, with the origin in the middle. Pixels and reference units start at the lower left
/// corner.
/// </summary>
public static class UiSpace
{
    public const float WorldHeight = 10;
    public static readonly Vector2 ReferenceSize = new(1920, 1080);

    /// <summary>The reference size for portrait windows.</summary>
    static readonly Vector2 PortraitReferenceSize = new(960, 1440);

    /// <summary>The minimum scale at which texts are readable and buttons are large enough.</summary>
    const float MinLegibleScale = 0.5f;

    static Vector2 WindowPixels => new(Device.Width, Device.Height);

    /// <summary>
    /// Pixels per reference unit. Normally, the whole reference size fits into the window. If that were too small to
    /// read, the scale is up to twice as large, and a <see cref="Room"/> scales down what needs more space. In a
    /// portrait window, the scale can also be as large as <see cref="PortraitReferenceSize"/> allows.
    /// </summary>
    public static float Scale
    {
        get
        {
            float wantedScale = MinLegibleScale;
            if (IsPortrait)
                wantedScale = MathF.Max(wantedScale, GetScaleToFit(PortraitReferenceSize));

            float scaleToFit = GetScaleToFit(ReferenceSize);
            return Math.Clamp(wantedScale, scaleToFit, 2 * scaleToFit);
        }
    }

    /// <summary>Whether the window is taller than wide.</summary>
    public static bool IsPortrait => Device.Height > Device.Width;

    /// <summary>The window's size in reference units.</summary>
    public static Vector2 WindowSize => WindowPixels / Scale;

    /// <summary>Returns the window's size in the units of a <see cref="Room"/> that needs this size.</summary>
    public static Vector2 GetWindowSizeFor(Vector2 neededSize)
    {
        // A room that is too large for the window is scaled down, so its units become smaller by this factor.
        var ratio = neededSize / WindowSize;
        float reduction = MathF.Max(1, MathF.Max(ratio.X, ratio.Y));
        return WindowSize * reduction;
    }

    /// <summary>Returns the scale at which an area of this size just fits into the window.</summary>
    static float GetScaleToFit(Vector2 neededSize) =>
        MathF.Min(Device.Width / neededSize.X, Device.Height / neededSize.Y);

    public static Vector3 ToWorld(Vector2 screenPoint) =>
        new((screenPoint - WindowPixels / 2) * (WorldHeight / Device.Height), 0);

    /// <summary>Converts world coordinates of the interface to reference units.</summary>
    public static Vector2 ToUnits(Vector3 worldPoint) => ToScreen(worldPoint) / Scale;

    public static Vector2 ToScreen(Vector3 worldPoint) =>
        new Vector2(worldPoint.X, worldPoint.Y) * (Device.Height / WorldHeight) + WindowPixels / 2;
}
