namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Caches shaders by the rectangle that they fill. The same boxes are drawn again whenever something moves beside them.
/// </summary>
sealed class SkiaShaderCache
{
    const int MaxShaders = 64;

    readonly Dictionary<SKRect, SKShader> _shaders = [];

    public SKShader Find(SKRect box) => _shaders.GetValueOrDefault(box);

    public SKShader Add(SKRect box, SKShader shader)
    {
        // Limits the memory for a box that is animated, because it needs a new shader in each frame.
        if (_shaders.Count == MaxShaders)
        {
            foreach (var old in _shaders.Values)
                old.Dispose();
            _shaders.Clear();
        }
        return _shaders[box] = shader;
    }
}
