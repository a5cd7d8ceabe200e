namespace Korvo.Tools;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Moves the elements of a layout apart or together. The layout is the tween's owner, so it can be stopped by it.
/// </summary>
[Unused]
public static class LayoutSpacingTweens
{
    public static Tween DOSpacing(this Grid target, Vector2 endValue, float duration, bool snapping = false) =>
        Move(target, endValue, duration, snapping);

    /// <summary>For a row or a column, which have one spacing.</summary>
    public static Tween DOSpacing(this LineGroup target, float endValue, float duration, bool snapping = false) =>
        Move(target, new Vector2(endValue), duration, snapping);

    static Motion Move(LayoutGroup target, Vector2 endValue, float duration, bool snapping) =>
        Tween
            .To(
                () => target.Spacing,
                spacing => target.Spacing = snapping ? new(MathF.Round(spacing.X), MathF.Round(spacing.Y)) : spacing,
                endValue,
                duration
            )
            .OwnedBy(target);
}
