namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Moves a picture along the same way again and again: smoke, a twinkle. It goes by the clock
/// alone, so a backdrop can be exchanged for its twin without a jump.
/// </summary>
public sealed class Drift : Component
{
    [Authored]
    float _seconds = 1;

    /// <summary>The part of the way that it is ahead of the others.</summary>
    [Authored]
    float _ahead;

    [Authored]
    Vector2 _way;

    [Unused]
    float _degrees;

    [Authored]
    float _grows;

    /// <summary>How much of it is invisible at both ends of the way.</summary>
    [Authored]
    float _fades;

    Vector2 _from;
    Graphic _graphic;

    protected override void Started()
    {
        _from = Object.Rect.AnchoredPosition;
        _graphic = Get<Graphic>();
    }

    protected override void Frame()
    {
        float part = (float)((Clock.UnscaledTime / _seconds + _ahead) % 1);
        Object.Rect.AnchoredPosition = _from + _way * part;
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(
            Vector3.UnitZ,
            float.DegreesToRadians(_degrees * part)
        );
        Transform.LocalScale = new(1 + _grows * part);
        _graphic.RenderAlpha = 1 - _fades * (1 - MathF.Sin(MathF.PI * part));
    }
}
