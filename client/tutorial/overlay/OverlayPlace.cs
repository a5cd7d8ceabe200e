namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;

/// <summary>Finds where on the overlay something is seen, be it a part of a window or a thing in the world.</summary>
static class OverlayPlace
{
    /// <summary>The object's own place, in units of the canvas from its lower left corner.</summary>
    public static Vector2 Of(SceneObject seen)
    {
        if (seen.Layer == Names.Ui)
            return UiSpace.ToUnits(seen.Transform.Position);
        return Camera.Main is { } camera ? camera.WorldToUnits(seen.Transform.Position) : default;
    }

    /// <summary>The middle of a part of a window, or a thing's own place in the world.</summary>
    public static Vector2 MiddleOf(SceneObject seen) =>
        seen.Rect is { } rect ? Of(seen) + SizeOf(seen) * (new Vector2(0.5f) - rect.Pivot) : Of(seen);

    /// <summary>Scrolls the list in which it stands: nobody follows a hand beyond the edge.</summary>
    public static void BringIntoView(SceneObject seen)
    {
        if (seen?.Rect is { } part)
            seen.GetUp<ScrollView>()?.Show(part);
    }

    /// <summary>How large a part of a window is seen; nothing for a thing in the world.</summary>
    public static Vector2 SizeOf(SceneObject seen)
    {
        if (seen.Rect is not { } rect)
            return default;
        var scale = rect.LossyScale * (UiSpace.Size.Y / UiSpace.WorldHeight);
        return rect.Size * new Vector2(MathF.Abs(scale.X), MathF.Abs(scale.Y));
    }
}
