namespace Korvo.Engine;

using Raylib_cs;
using SkiaSharp;

/// <summary>
/// A texture as large as the window that Skia keeps the interface in. While nothing changes, Skia is not called at all:
/// raylib lays the texture over the world.
/// </summary>
internal sealed unsafe class UiSurface : IDisposable
{
    const uint Texture2D = 0x0DE1;
    const uint Rgba8 = 0x8058;

    /// <summary>
    /// Skia keeps the pictures that it has drawn until they would fill the window so many times. By itself it would
    /// keep 256 MB of them.
    /// </summary>
    const long KeptWindows = 14;

    readonly GRContext _gpu;
    readonly UiPainter _painter = new();
    SKSurface _surface;
    GRBackendTexture _backend;
    Texture2D _texture;

    public bool ShowsAnything => _painter.Covered.Count > 0;

    public UiSurface()
    {
        _gpu =
            GRContext.CreateGl(GRGlInterface.Create())
            ?? throw new WindowException("The game's interface cannot be drawn: this computer's OpenGL is too old.");
        GlState.Restore(); // creating the context already turns depth writing off
    }

    public void Draw(int width, int height)
    {
        if (_texture.Width != width || _texture.Height != height)
            Resize(width, height);
        if (_painter.Update(width, height))
        {
            Rlgl.DrawRenderBatchActive(); // raylib keeps shapes back until then
            Gl.Flush(); // Skia must wait for all this at each new picture, so it had better begin now
            _gpu.ResetContext(); // raylib has changed OpenGL's state behind Skia's back
            _painter.Draw(_surface.Canvas, _gpu);
            _gpu.Flush();
            GlState.Restore();
            Rlgl.Viewport(0, 0, width, height);
        }
        Raylib.BeginBlendMode(BlendMode.AlphaPremultiply);
        // Over the town most of it is empty, and OpenGL in software pays for every pixel.
        for (int i = 0; i < _painter.Covered.Count; i++)
        {
            var area = _painter.Covered[i];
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
        Free();
        _gpu.SetResourceCacheLimit(PictureRoom.For(KeptWindows, width, height));
        _texture = new Texture2D
        {
            Id = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1),
            Width = width,
            Height = height,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        };
        _backend = new GRBackendTexture(width, height, false, new GRGlTextureInfo(Texture2D, _texture.Id, Rgba8));
        _surface = SKSurface.Create(_gpu, _backend, GRSurfaceOrigin.TopLeft, SKColorType.Rgba8888);
        _painter.Forget();
    }

    void Free()
    {
        _surface?.Dispose();
        _backend?.Dispose();
        if (_texture.Id != 0)
            Rlgl.UnloadTexture(_texture.Id);
    }

    public void Dispose()
    {
        Free();
        BoxCache.Clear(_gpu);
        _gpu.Dispose();
    }
}
