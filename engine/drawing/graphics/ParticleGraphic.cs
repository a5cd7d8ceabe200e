namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Draws the particles of a system that is part of the interface. The system adds this graphic itself.
/// </summary>
sealed class ParticleGraphic : Graphic
{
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
    bool _wasSeen;

    public ParticleGraphic(ParticleSystem system)
    {
        _system = system;
        RaycastTarget = false;
    }

    protected override void LateFrame()
    {
        SortLike(_system);
        bool isSeen = _system.Enabled && _system.IsSeen;
        if (isSeen || _wasSeen)
            MarkChanged();
        _wasSeen = isSeen;
    }

    protected internal override float Outset
    {
        get
        {
            var r = Object.Rect.Rect;
            float most = 0;
            foreach (ref readonly var p in _system.Particles)
            {
                if (p.Life <= 0)
                    continue;
                float beyond = Math.Max(
                    Math.Max(r.Left - p.At.X, p.At.X - r.Right),
                    Math.Max(r.Bottom - p.At.Y, p.At.Y - r.Top)
                );
                most = Math.Max(most, beyond + _system.SizeOf(p));
            }
            return most;
        }
    }

    protected internal override void Draw(in PaintContext to)
    {
        if (!_wasSeen)
            return;
        var sprite = _system.Picture ?? Dot.Value;
        // All particles share one image of the largest size, because vector art is rendered again for every size.
        float largest = Math.Max(_system.StartSize, _system.EndSize);
        float aspect = sprite.Size.Y / sprite.Size.X;
        int width = BoxPainter.PixelsOf(largest, to.Scale);
        int height = BoxPainter.PixelsOf(largest * aspect, to.Scale);
        if (sprite.At(width, height) is not { } image)
            return;
        var paint = Tint.Paint(_system.Color, 0, to.Alpha);
        foreach (ref readonly var p in _system.Particles)
        {
            if (p.Life <= 0)
                continue;
            float half = _system.SizeOf(p) / 2;
            to.Canvas.Save();
            to.Canvas.Translate(p.At.X, -p.At.Y);
            if (_system.Spin != 0)
                to.Canvas.RotateRadians(_system.TurnOf(p));
            to.Canvas.DrawImage(
                image,
                new SKRect(-half, -half * aspect, half, half * aspect),
                new SKSamplingOptions(SKFilterMode.Linear),
                paint
            );
            to.Canvas.Restore();
        }
    }
}
