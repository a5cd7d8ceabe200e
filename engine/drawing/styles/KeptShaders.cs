namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Caches shaders by the rectangle that they fill. The same boxes are drawn again whenever something moves beside them.
/// </summary>
sealed class KeptShaders
{
    const int Most = 64;

    readonly Dictionary<SKRect, SKShader> _kept = [];

    public SKShader Find(SKRect box) => _kept.GetValueOrDefault(box);

    public SKShader Keep(SKRect box, SKShader shader)
    {
        // Limits the memory for a box that is animated, because it needs a new shader in each frame.
        if (_kept.Count == Most)
        {
            foreach (var old in _kept.Values)
                old.Dispose();
            _kept.Clear();
        }
        return _kept[box] = shader;
    }
}
