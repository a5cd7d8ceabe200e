namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// The shaders that one layer was laid over boxes with: the same boxes are drawn again and again, whenever something
/// moves beside them.
/// </summary>
sealed class KeptShaders
{
    const int Most = 64;

    readonly Dictionary<SKRect, SKShader> _kept = [];

    public SKShader Find(SKRect box) => _kept.GetValueOrDefault(box);

    public SKShader Keep(SKRect box, SKShader shader)
    {
        // A box that grows step by step would fill the memory.
        if (_kept.Count == Most)
        {
            foreach (var old in _kept.Values)
                old.Dispose();
            _kept.Clear();
        }
        return _kept[box] = shader;
    }
}
