namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Moves an image along the same path again and again, for instance smoke. The position depends only on the time, so a
/// backdrop can be replaced by an identical one without a jump.
/// </summary>
public sealed class Drift : Component
{
    [Authored]
    float _seconds = 1;

    /// <summary>A head start, as a fraction of the cycle. It keeps several images from moving in step.</summary>
    [Authored]
    float _ahead;

    [Authored]
    Vector2 _way;

    [Unused]
    float _degrees;

    [Authored]
    float _grows;

    /// <summary>How transparent the image is at both ends of the path: from 0 (opaque) to 1 (invisible).</summary>
    [Authored]
    float _fades;

    Vector2 _startPosition;
    Graphic _graphic;

    protected override void Started()
    {
        _startPosition = Object.Rect.AnchoredPosition;
        _graphic = GetComponent<Graphic>();
    }

    protected override void Frame()
    {
        float progress = (float)((Clock.UnscaledTime / _seconds + _ahead) % 1);
        Object.Rect.AnchoredPosition = _startPosition + _way * progress;
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(
            Vector3.UnitZ,
            float.DegreesToRadians(_degrees * progress)
        );
        Transform.LocalScale = new(1 + _grows * progress);
        _graphic.RenderAlpha = 1 - _fades * (1 - MathF.Sin(MathF.PI * progress));
    }
}
