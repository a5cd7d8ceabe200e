namespace Korvo.Engine;

/// <summary>A picture that a camera draws into and that an image in the interface can show.</summary>
public sealed class RenderTexture(int width, int height) : IDisposable
{
    public int Width { get; } = width;
    public int Height { get; } = height;
    /// <summary>Grows each time a camera has drawn into it.</summary>
    public int Version { get; internal set; }
    /// <summary>The OpenGL texture, premultiplied, its first row at the bottom; 0 until something was drawn.</summary>
    public uint TextureId { get; internal set; }
    internal bool IsDisposed { get; private set; }

    /// <summary>The graphics card frees its copy with the next picture.</summary>
    public void Dispose() => IsDisposed = true;
}
