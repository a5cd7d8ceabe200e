namespace Korvo.Tools;

using System.Numerics;
using Korvo.Engine;

/// <summary>Animates the spacing of a layout. The tween ends when the layout is destroyed.</summary>
[Unused]
public static class LayoutSpacingTweens
{
    public static Tween DOSpacing(this Grid target, Vector2 endValue, float duration, bool snapping = false) =>
        Move(target, endValue, duration, snapping);

    /// <summary>Animates the spacing of a row or a column.</summary>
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
