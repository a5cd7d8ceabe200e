namespace Korvo.Engine;

using SkiaSharp;

/// <summary>The shaders that one layer was last laid over boxes with: a few boxes share it, and each is mostly drawn again as it was.</summary>
sealed class KeptShaders
{
    readonly (SKRect Box, SKShader Shader)[] _kept = new (SKRect, SKShader)[8];
    int _oldest;

    public SKShader Find(SKRect box)
    {
        foreach (var kept in _kept)
            if (kept.Shader != null && kept.Box == box) return kept.Shader;
        return null;
    }

    public SKShader Keep(SKRect box, SKShader shader)
    {
        _kept[_oldest].Shader?.Dispose();
        _kept[_oldest] = (box, shader);
        _oldest = (_oldest + 1) % _kept.Length;
        return shader;
    }
}
