namespace Korvo.Engine;

/// <summary>A picture that a camera draws into. It lives on the graphics card, until it is read.</summary>
public sealed class RenderTexture(int width, int height) : Texture
{
    public override int Width { get; } = width;
    public override int Height { get; } = height;

    /// <summary>Grows each time a camera has drawn into it.</summary>
    public int Version { get; internal set; }

    /// <summary>The OpenGL texture, premultiplied, its first row at the bottom; 0 until something was drawn.</summary>
    public uint TextureId { get; internal set; }
    internal bool IsDisposed { get; private set; }

    /// <summary>All that it shows where nothing is drawn.</summary>
    internal Color Background { get; set; }

    /// <summary>Sums up what was drawn last, so that the same is not drawn again.</summary>
    internal int Fingerprint { get; set; }

    /// <summary>
    /// A copy of what was drawn last, which belongs to the caller. Without a window it has the same size and shows only
    /// the camera's background, so the game goes the same way.
    /// </summary>
    public Sprite Read(string name) =>
        WorldPainter.Current?.Read(this, name) ?? Sprite.Plain(name, Width, Height, Background);

    /// <summary>The graphics card frees its copy with the next picture.</summary>
    public override void Dispose() => IsDisposed = true;
}
