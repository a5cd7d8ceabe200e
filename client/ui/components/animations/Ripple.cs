namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Lets a frame run outwards and fade, again and again, to draw the eye to what it surrounds.</summary>
public sealed class Ripple : Component
{
    float _seconds = 1.6f;
    float _reach = 39;

    /// <summary>The part of the way that it is ahead of the others.</summary>
    [Authored]
    float _ahead;

    // It is stretched rather than resized: the picture of a box with a glow is kept for each size.
    protected override void Frame()
    {
        float part = (float)((Clock.UnscaledTime / _seconds + _ahead) % 1);
        var grown = Vector2.One + new Vector2(2 * _reach * Ease.OutCubic.At(part)) / Object.Rect.Size;
        Transform.LocalScale = new(grown, 1);
        Get<Graphic>().RenderAlpha = 1 - part;
    }
}
