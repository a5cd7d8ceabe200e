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
    [Authored("ahead")]
    float _headStart;

    [Authored("way")]
    Vector2 _path;

    [Unused]
    float _degrees;

    [Authored("grows")]
    float _growth;

    /// <summary>How transparent the image is at both ends of the path: from 0 (opaque) to 1 (invisible).</summary>
    [Authored("fades")]
    float _transparencyAtEnds;

    Vector2 _startPosition;
    Graphic _graphic;

    protected override void Started()
    {
        _startPosition = Object.Rect.AnchoredPosition;
        _graphic = GetComponent<Graphic>();
    }

    protected override void Frame()
    {
        float progress = (float)((Clock.UnscaledTime / _seconds + _headStart) % 1);
        Object.Rect.AnchoredPosition = _startPosition + _path * progress;
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(
            Vector3.UnitZ,
            float.DegreesToRadians(_degrees * progress)
        );
        Transform.LocalScale = new(1 + _growth * progress);

        float transparency = _transparencyAtEnds * (1 - MathF.Sin(MathF.PI * progress));
        _graphic.RenderAlpha = 1 - transparency;
    }
}
