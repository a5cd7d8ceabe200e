/*
 * Draws the live particles of a system as tinted images on the interface canvas. LateFrame takes
 * over the system's sorting and stores whether it is visible, which Draw relies on. Outset and
 * Draw both read the particles straight from the system and skip those whose lifetime has run out.
 */
namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Draws the particles of a system that is part of the interface. The system adds this graphic itself.
/// </summary>
sealed class ParticleGraphic : Graphic
{
    /// <summary>
    /// Loaded when a system without a picture is first drawn, then shared by all graphics of this
    /// type.
    /// </summary>
    static readonly Lazy<Sprite> Dot = new(() =>
        Sprite.Load(
            "dot",
            [
                .. """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">
          <radialGradient id="g"><stop offset=".3" stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
          <circle cx="32" cy="32" r="32" fill="url(#g)"/>
        </svg>
        """u8,
            ]
        )
    );

    readonly ParticleSystem _system;
    bool _isVisible;

    public ParticleGraphic(ParticleSystem system)
    {
        _system = system;
        RaycastTarget = false;
    }

    protected override void LateFrame()
    {
        UseSortingOf(_system);
        bool wasVisible = _isVisible;
        _isVisible = _system.Enabled && _system.IsVisible;
        // The first frame after the system disappears also needs a redraw, to remove the particles
        // drawn last.
        if (_isVisible || wasVisible)
            MarkChanged();
    }

    protected internal override float Outset
    {
        get
        {
            var r = Object.Rect.LocalRect;
            float maxOutset = 0;
            foreach (ref readonly var p in _system.Particles)
            {
                if (p.Lifetime <= 0)
                    continue;
                // Negative while the centre is inside the rectangle. Here y points up, so Top is
                // the larger value.
                float beyond = Math.Max(
                    Math.Max(r.Left - p.Position.X, p.Position.X - r.Right),
                    Math.Max(r.Bottom - p.Position.Y, p.Position.Y - r.Top)
                );
                // Half the size would be too little for a spinning square, whose corners reach
                // about 0.71 of its size from the centre.
                maxOutset = Math.Max(maxOutset, beyond + _system.GetSize(p));
            }
            return maxOutset;
        }
    }

    protected internal override void Draw(in PaintContext context)
    {
        if (!_isVisible)
            return;

        var sprite = _system.Picture ?? Dot.Value;
        // All particles share one image of the largest size, because vector art is rendered again for every size.
        float largest = Math.Max(_system.StartSize, _system.EndSize);
        // Height per unit of width: a 64 by 32 picture gives 0.5, so a particle of size 10 is 10
        // wide and 5 high.
        float aspect = sprite.Size.Y / sprite.Size.X;
        int width = ImagePainter.ToPixels(largest, context.Scale);
        int height = ImagePainter.ToPixels(largest * aspect, context.Scale);
        var image = sprite.GetImage(width, height);
        if (image == null)
            return;

        var paint = TintedPaint.GetPaint(_system.Color, gray: 0, context.Alpha);
        foreach (ref readonly var p in _system.Particles)
        {
            if (p.Lifetime <= 0)
                continue;

            float half = _system.GetSize(p) / 2;
            context.Canvas.Save();
            // The particle's centre becomes the origin, so the rotation below turns it in place.
            // Save and Restore keep these transforms from adding up across particles.
            context.Canvas.Translate(p.Position.X, -p.Position.Y);
            if (_system.Spin != 0)
                context.Canvas.RotateRadians(_system.GetRotation(p));
            context.Canvas.DrawImage(
                image,
                new SKRect(-half, -half * aspect, half, half * aspect),
                new SKSamplingOptions(SKFilterMode.Linear),
                paint
            );
            context.Canvas.Restore();
        }
    }
}
