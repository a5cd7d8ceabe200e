namespace Korvo.Engine;

/// <summary>A texture that a camera renders into. It stays on the graphics card until it is copied.</summary>
public sealed class RenderTexture(int width, int height) : Texture
{
    public override int Width { get; } = width;
    public override int Height { get; } = height;

    /// <summary>Increases each time a camera has rendered into the texture.</summary>
    public int Version { get; internal set; }

    /// <summary>
    /// The OpenGL texture, with premultiplied alpha and the bottom row first; 0 until something was rendered.
    /// </summary>
    public uint TextureId { get; internal set; }
    internal bool IsDisposed { get; private set; }

    /// <summary>The colour of a copy if nothing was rendered, as without a window.</summary>
    internal Color Background { get; set; }

    /// <summary>A hash of what was rendered last, so that an unchanged view is not rendered again.</summary>
    internal int RenderedHash { get; set; }

    /// <summary>
    /// Returns a copy of the last image, which the caller must dispose. Without a window, the copy has the same size
    /// but only shows the camera's background colour, so that the game works in the same way.
    /// </summary>
    public Sprite ToSprite(string name) =>
        WorldPainter.Current?.ReadSprite(this, name) ?? Sprite.CreateSolid(name, Width, Height, Background);

    /// <summary>The memory on the graphics card is freed in the next frame.</summary>
    public override void Dispose() => IsDisposed = true;
}
