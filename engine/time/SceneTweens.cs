/*
 * Builds ready-made Motion tweens by handing Tween a getter, a setter and an end value. The getter
 * runs when the tween starts playing, so one placed late in a Sequence begins from the value
 * current then. OwnedBy stores the changed object as owner, which also lets Tween.KillAll find the
 * tween by that object.
 */
namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Common tweens for screens and scenes. Each belongs to the object that it changes, and ends with it.
/// </summary>
public static class SceneTweens
{
    extension(Transform transform)
    {
        // Writes the whole vector at each step, so two of these on one transform overwrite each
        // other. Tween.AddOverTime adds instead.
        public Motion MoveTo(Vector3 end, float seconds, Ease ease = default) =>
            Tween.To(() => transform.Position, v => transform.Position = v, end, seconds, ease).OwnedBy(transform);

        public Motion MoveLocalTo(Vector3 end, float seconds, Ease ease = default) =>
            Tween
                .To(() => transform.LocalPosition, v => transform.LocalPosition = v, end, seconds, ease)
                .OwnedBy(transform);

        public Motion ScaleTo(Vector3 end, float seconds, Ease ease = default) =>
            Tween.To(() => transform.LocalScale, v => transform.LocalScale = v, end, seconds, ease).OwnedBy(transform);

        public Motion ScaleTo(float end, float seconds, Ease ease = default) =>
            transform.ScaleTo(new Vector3(end), seconds, ease);

        /// <summary>Rotates to local angles, in the shorter direction for each axis.</summary>
        public Motion RotateTo(Vector3 degrees, float seconds, Ease ease = default) =>
            Tween
                .RotateTo(() => transform.LocalEuler, v => transform.LocalEuler = v, degrees, seconds, ease)
                .OwnedBy(transform);

        // Keeps full turns: from 0, 720 degrees spins twice, while RotateTo would reduce that
        // change to 0.
        public Motion RotateBy(Vector3 degrees, float seconds, Ease ease = default) =>
            Tween
                .RotateBy(() => transform.LocalEuler, v => transform.LocalEuler = v, degrees, seconds, ease)
                .OwnedBy(transform);
    }

    extension(RectTransform rect)
    {
        /// <summary>Moves the rectangle relative to its anchors.</summary>
        public Motion SlideTo(Vector2 end, float seconds, Ease ease = default) =>
            Tween.To(() => rect.AnchoredPosition, v => rect.AnchoredPosition = v, end, seconds, ease).OwnedBy(rect);

        // Y is read now, not when the tween starts, and SlideTo drives both axes towards the
        // result.
        public Motion SlideXTo(float x, float seconds, Ease ease = default) =>
            rect.SlideTo(rect.AnchoredPosition with { X = x }, seconds, ease);

        // X is fixed at the call. If X is 0 now and a SlideXTo(100) plays first in a sequence,
        // this one slides X back to 0.
        public Motion SlideYTo(float y, float seconds, Ease ease = default) =>
            rect.SlideTo(rect.AnchoredPosition with { Y = y }, seconds, ease);

        public Motion ResizeTo(Vector2 end, float seconds, Ease ease = default) =>
            Tween.To(() => rect.SizeDelta, v => rect.SizeDelta = v, end, seconds, ease).OwnedBy(rect);
    }

    public static Motion FadeTo(this CanvasGroup group, float alpha, float seconds, Ease ease = default) =>
        Tween.To(() => group.Alpha, a => group.Alpha = a, alpha, seconds, ease).OwnedBy(group);

    /// <summary>
    /// Reads the color again at each step, so changes made to its other channels meanwhile are
    /// kept.
    /// </summary>
    public static Motion FadeTo(this Graphic graphic, float alpha, float seconds, Ease ease = default) =>
        Tween
            .To(() => graphic.Color.A, a => graphic.Color = graphic.Color.WithAlpha(a), alpha, seconds, ease)
            .OwnedBy(graphic);

    /// <summary>
    /// Sets the whole color, so it competes with a simultaneous FadeTo over alpha.
    /// </summary>
    public static Motion TintTo(this Graphic graphic, Color end, float seconds, Ease ease = default) =>
        Tween.To(() => graphic.Color, c => graphic.Color = c, end, seconds, ease).OwnedBy(graphic);
}
