namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Shows what a camera has drawn into a texture, stretched over the rectangle.</summary>
public sealed class RawImage : Graphic
{
    const uint Texture2D = 0x0DE1, Rgba8 = 0x8058;

    readonly Tint _tint = new();
    RenderTexture _texture;
    float _gray;
    int _version;
    /// <summary>Skia's view of the texture; what a camera draws later is seen through it.</summary>
    SKImage _image;
    uint _shownId;

    public RenderTexture Texture
    {
        get => _texture;
        set
        {
            if (_texture == value) return;
            _texture = value;
            MarkChanged();
        }
    }

    /// <summary>From 0, in colour, to 1, grey.</summary>
    public float Gray
    {
        get => _gray;
        set
        {
            if (_gray == value) return;
            _gray = value;
            MarkChanged();
        }
    }

    /// <summary>Textures say nothing when a camera draws into them, so the painter asks before each picture.</summary>
    internal void LookForChanges()
    {
        if (_texture == null || _texture.Version == _version) return;
        _version = _texture.Version;
        MarkChanged();
    }

    protected internal override void Draw(in PaintContext to)
    {
        if (_texture is not { TextureId: > 0 } || to.Gpu == null) return;
        if (_image == null || _shownId != _texture.TextureId)
        {
            Forget();
            _shownId = _texture.TextureId;
            using var backend = new GRBackendTexture(_texture.Width, _texture.Height, false, new GRGlTextureInfo(Texture2D, _shownId, Rgba8));
            _image = SKImage.FromTexture(to.Gpu, backend, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888, SKAlphaType.Premul);
        }
        // Without smaller copies, which Skia would have to make anew for each picture.
        to.Canvas.DrawImage(_image, to.Box, new SKSamplingOptions(SKFilterMode.Linear), _tint.Paint(Color, _gray, to.Alpha));
    }

    void Forget()
    {
        _image?.Dispose();
        _image = null;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Forget();
    }
}
