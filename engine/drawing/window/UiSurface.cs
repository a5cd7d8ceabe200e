namespace Korvo.Engine;

using Raylib_cs;
using SkiaSharp;

/// <summary>
/// The texture, as large as the window, that Skia draws the interface into. While nothing changes, Skia is not called
/// at all, and raylib draws the texture over the world.
/// </summary>
internal sealed unsafe class UiSurface : IDisposable
{
    const uint Texture2D = 0x0DE1;
    const uint Rgba8 = 0x8058;

    /// <summary>
    /// The limit of Skia's own cache, as a number of images as large as the window. By default, it would be 256 MB.
    /// </summary>
    const long CachedWindowCount = 14;

    readonly GRContext _gpu;
    readonly UiPainter _painter = new();
    SKSurface _surface;
    GRBackendTexture _backend;
    Texture2D _texture;

    public bool HasContent => _painter.CoveredAreas.Count > 0;

    public UiSurface()
    {
        _gpu =
            GRContext.CreateGl(GRGlInterface.Create())
            ?? throw new WindowException("The game's interface cannot be drawn: this computer's OpenGL is too old.");
        GlState.RestoreDefaults(); // Creating the context disables depth writing.
    }

    public void Draw(int width, int height)
    {
        if (_texture.Width != width || _texture.Height != height)
            Resize(width, height);
        if (_painter.UpdateChangedAreas(width, height))
        {
            // Lets the graphics card start with the world while Skia prepares the interface.
            Rlgl.DrawRenderBatchActive(); // raylib collects its shapes until this call.
            Gl.Flush();

            _gpu.ResetContext(); // raylib has changed the OpenGL state without Skia's knowledge.
            _painter.Draw(_surface.Canvas, _gpu);
            _gpu.Flush();
            GlState.RestoreDefaults();
            Rlgl.Viewport(0, 0, width, height);
        }

        Raylib.BeginBlendMode(BlendMode.AlphaPremultiply);
        // Only draws the areas that are not empty. In the town these are few, and software OpenGL is slow for every
        // pixel.
        for (int i = 0; i < _painter.CoveredAreas.Count; i++)
        {
            var area = _painter.CoveredAreas[i];
            Raylib.DrawTextureRec(
                _texture,
                new(area.Left, area.Top, area.Width, area.Height),
                new(area.Left, area.Top),
                Raylib_cs.Color.White
            );
        }
        Raylib.EndBlendMode();
    }

    void Resize(int width, int height)
    {
        ReleaseTexture();
        _gpu.SetResourceCacheLimit(ImageCacheLimit.GetByteLimit(CachedWindowCount, width, height));

        _texture = new Texture2D
        {
            Id = Rlgl.LoadTexture(data: null, width, height, PixelFormat.UncompressedR8G8B8A8, mipmapCount: 1),
            Width = width,
            Height = height,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        };
        var textureInfo = new GRGlTextureInfo(Texture2D, _texture.Id, Rgba8);
        _backend = new GRBackendTexture(width, height, mipmapped: false, textureInfo);
        _surface = SKSurface.Create(_gpu, _backend, GRSurfaceOrigin.TopLeft, SKColorType.Rgba8888);
        _painter.InvalidateAll();
    }

    void ReleaseTexture()
    {
        _surface?.Dispose();
        _backend?.Dispose();
        if (_texture.Id != 0)
            Rlgl.UnloadTexture(_texture.Id);
    }

    public void Dispose()
    {
        ReleaseTexture();
        BoxCache.Clear(_gpu);
        _gpu.Dispose();
    }
}
