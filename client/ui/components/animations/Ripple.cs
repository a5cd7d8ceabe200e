namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Lets a frame run outwards and fade, again and again, to draw the eye to what it surrounds.</summary>
public sealed class Ripple : Component
{
    float _seconds = 1.6f, _reach = 33;

    protected override void Frame()
    {
        float part = (float)(Clock.UnscaledTime / _seconds % 1);
        Object.Rect.SizeDelta = new(2 * _reach * Ease.OutCubic.At(part));
        Get<Graphic>().RenderAlpha = 0.8f * (1 - part);
    }
}
