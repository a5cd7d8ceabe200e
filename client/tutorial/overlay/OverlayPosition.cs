namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Finds the position and the size of an object on the overlay, in canvas units, and scrolls to it. The object can be
/// in a window or in the world.
/// </summary>
static class OverlayPosition
{
    /// <summary>The position of the object's pivot, from the lower left corner.</summary>
    public static Vector2 GetPivot(SceneObject target)
    {
        if (target.Layer == LayerNames.Ui)
            return UiSpace.ToUnits(target.Transform.Position);
        return Camera.Main is { } camera ? camera.WorldToUnits(target.Transform.Position) : default;
    }

    /// <summary>The centre of an object in a window, or the position of an object in the world.</summary>
    public static Vector2 GetCenter(SceneObject target) =>
        target.Rect is { } rect
            ? GetPivot(target) + GetSize(target) * (new Vector2(0.5f) - rect.Pivot)
            : GetPivot(target);

    /// <summary>Scrolls the list that contains the object, because the hand cannot point outside of the list.</summary>
    public static void BringIntoView(SceneObject target)
    {
        if (target?.Rect is { } part)
            target.GetComponentInParent<ScrollView>()?.ScrollTo(part);
    }

    /// <summary>The visible size of an object in a window; 0, 0 for an object in the world.</summary>
    public static Vector2 GetSize(SceneObject target)
    {
        if (target.Rect is not { } rect)
            return default;
        float unitsPerWorldUnit = UiSpace.WindowSize.Y / UiSpace.WorldHeight;
        var scale = rect.LossyScale * unitsPerWorldUnit;
        return rect.Size * new Vector2(MathF.Abs(scale.X), MathF.Abs(scale.Y));
    }
}
