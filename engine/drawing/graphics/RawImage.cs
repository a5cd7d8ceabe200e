namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Shows a texture, such as the render target of a camera, stretched over the rectangle.</summary>
public class RawImage : Graphic
{
    // Constants of OpenGL.
    const uint GlTexture2D = 0x0DE1;
    const uint GlRgba8 = 0x8058;

    Texture _texture;
    float _gray;

    /// <summary>The <see cref="RenderTexture.Version"/> that was drawn last.</summary>
    int _version;

    /// <summary>Skia's wrapper around the texture. It also shows what a camera renders later.</summary>
    SKImage _image;

    public Texture Texture
    {
        get => _texture;
        set
        {
            if (_texture == value)
                return;
            _texture = value;
            _version = 0;
            ReleaseImage();
            MarkChanged();
        }
    }

    /// <summary>From 0 (in colour) to 1 (grey).</summary>
    public float Gray
    {
        get => _gray;
        set
        {
            if (_gray == value)
                return;
            _gray = value;
            MarkChanged();
        }
    }

    /// <summary>
    /// Checks before each frame whether a camera has rendered into the texture, because textures do not report that.
    /// </summary>
    internal void CheckForChanges()
    {
        if (_texture is RenderTexture rendered && rendered.Version != _version)
        {
            _version = rendered.Version;
            MarkChanged();
        }
    }

    protected internal override void Draw(in PaintContext context)
    {
        var paint = TintedPaint.GetPaint(Color, _gray, context.Alpha);
        if (_texture is Sprite sprite)
            DrawSprite(sprite, context, paint);
        else if (_texture is RenderTexture { TextureId: > 0 } rendered && context.Gpu != null)
            DrawRendered(rendered, context, paint);
    }

    static void DrawSprite(Sprite sprite, in PaintContext context, SKPaint paint)
    {
        var image = sprite.GetImage(
            ImagePainter.ToPixels(context.Box.Width, context.Scale),
            ImagePainter.ToPixels(context.Box.Height, context.Scale)
        );
        ImagePainter.Draw(context.Canvas, image, context.Box, context.Scale, paint);
    }

    void DrawRendered(RenderTexture rendered, in PaintContext context, SKPaint paint)
    {
        if (_image == null)
        {
            using var backend = new GRBackendTexture(
                rendered.Width,
                rendered.Height,
                mipmapped: false,
                new GRGlTextureInfo(GlTexture2D, rendered.TextureId, GlRgba8)
            );
            _image = SKImage.FromTexture(
                context.Gpu,
                backend,
                GRSurfaceOrigin.BottomLeft,
                SKColorType.Rgba8888,
                SKAlphaType.Premul
            );
        }
        // Without mipmaps, which Skia would have to generate again for each frame.
        ImagePainter.Draw(
            context.Canvas,
            _image,
            context.Box,
            context.Scale,
            paint,
            new SKSamplingOptions(SKFilterMode.Linear)
        );
    }

    void ReleaseImage()
    {
        _image?.Dispose();
        _image = null;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        ReleaseImage();
    }
}
