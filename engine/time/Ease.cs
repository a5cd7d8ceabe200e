namespace Korvo.Engine;

/// <summary>The easing curve of a tween. The default is <see cref="OutQuad"/>.</summary>
public enum Ease
{
    OutQuad,
    InQuad,
    InOutQuad,
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InCubic,
    OutCubic,
    InOutCubic,
    InCirc,
    OutCirc,
    InOutCirc,

    /// <summary>The Back curves overshoot their start or end a little.</summary>
    InBack,
    OutBack,
    InOutBack,
}

public static class EaseCurves
{
    const float Swing = 1.70158f; // Overshoots by 10 %.

    /// <summary>Converts a fraction of the time to the progress, from 0 to 1. Back curves exceed this range.</summary>
    public static float Evaluate(this Ease ease, float t)
    {
        if (t <= 0)
            return 0;
        if (t >= 1)
            return 1;
        return ease switch
        {
            Ease.Linear => t,
            Ease.InSine => Sine(t),
            Ease.OutSine => 1 - Sine(1 - t),
            Ease.InOutSine => t < 0.5f ? Sine(2 * t) / 2 : 1 - Sine(2 - 2 * t) / 2,
            Ease.InQuad => Quad(t),
            Ease.OutQuad => 1 - Quad(1 - t),
            Ease.InOutQuad => t < 0.5f ? Quad(2 * t) / 2 : 1 - Quad(2 - 2 * t) / 2,
            Ease.InCubic => Cubic(t),
            Ease.OutCubic => 1 - Cubic(1 - t),
            Ease.InOutCubic => t < 0.5f ? Cubic(2 * t) / 2 : 1 - Cubic(2 - 2 * t) / 2,
            Ease.InCirc => Circ(t),
            Ease.OutCirc => 1 - Circ(1 - t),
            Ease.InOutCirc => t < 0.5f ? Circ(2 * t) / 2 : 1 - Circ(2 - 2 * t) / 2,
            Ease.InBack => Back(t),
            Ease.OutBack => 1 - Back(1 - t),
            Ease.InOutBack => t < 0.5f ? Back(2 * t) / 2 : 1 - Back(2 - 2 * t) / 2,
            _ => throw new ArgumentOutOfRangeException(nameof(ease)),
        };
    }

    static float Sine(float t) => 1 - MathF.Cos(t * MathF.PI / 2);

    static float Quad(float t) => t * t;

    static float Cubic(float t) => t * t * t;

    static float Circ(float t) => 1 - MathF.Sqrt(1 - t * t);

    static float Back(float t) => t * t * ((Swing + 1) * t - Swing);
}
