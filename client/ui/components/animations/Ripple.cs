namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Draws attention to an object: a frame around it expands and fades out, again and again.</summary>
public sealed class Ripple : Component
{
    float _seconds = 1.6f;

    /// <summary>How far the frame expands on each side.</summary>
    [Authored]
    float _reach = 39;

    /// <summary>A head start, as a fraction of the cycle. It keeps several frames from expanding in step.</summary>
    [Authored("ahead")]
    float _headStart;

    // Scales the frame instead of resizing it, because the image of a box with a glow is cached for each size.
    protected override void Frame()
    {
        float progress = (float)((Clock.UnscaledTime / _seconds + _headStart) % 1);
        float expansion = _reach * Ease.OutCubic.Evaluate(progress);
        var scale = Vector2.One + new Vector2(2 * expansion) / Object.Rect.Size;
        Transform.LocalScale = new(scale, 1);
        GetComponent<Graphic>().RenderAlpha = 1 - progress;
    }
}
