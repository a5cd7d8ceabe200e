namespace Korvo.Engine;

/// <summary>
/// A picture that windows can show and surfaces can wear: one from a file, or one that a camera draws.
/// </summary>
public abstract class Texture : IDisposable
{
    /// <summary>In pixels.</summary>
    public abstract int Width { get; }
    public abstract int Height { get; }

    public abstract void Dispose();
}
