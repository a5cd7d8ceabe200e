namespace Korvo.Engine;

/// <summary>An image for the interface or for materials: either from a file, or rendered by a camera.</summary>
public abstract class Texture : IDisposable
{
    /// <summary>In pixels.</summary>
    public abstract int Width { get; }
    public abstract int Height { get; }

    public abstract void Dispose();
}
