namespace Korvo.Engine;

using System.Numerics;

/// <summary>The colours with which a draw call multiplies its vertices, by <see cref="Vertex.Tint"/>.</summary>
sealed class TintColors
{
    /// <summary>The shader has room for this many colours.</summary>
    public const int MaxCount = 32;

    /// <summary>
    /// A vertex with this brightness gets exactly the material's colour. Brighter and darker vertices get lighter and
    /// darker shades of the colour.
    /// </summary>
    const float TintBase = 160 / 255f;

    readonly (MeshRenderer Renderer, MeshTint Tint)[] _tints;
    readonly (Material[] Materials, int TotalVersion)[] _sources;
    readonly Vector4[] _values;

    public TintColors((MeshRenderer, MeshTint)[] tints)
    {
        _tints = tints;
        _sources = new (Material[], int)[tints.Length];
        _values = new Vector4[tints.Length + 1];
        _values[0] = Vector4.One; // For vertices without a tint.
    }

    public ReadOnlySpan<Vector4> Values => _values;

    /// <summary>Reads the colours from the renderers' materials, if these have changed.</summary>
    public void Update()
    {
        for (int i = 0; i < _tints.Length; i++)
        {
            var (renderer, tint) = _tints[i];
            if (!renderer)
                continue;
            int totalVersion = 0;
            foreach (var material in renderer.SharedMaterials)
                totalVersion += material?.Version ?? 0;
            if (_sources[i] == (renderer.SharedMaterials, totalVersion))
                continue;

            _sources[i] = (renderer.SharedMaterials, totalVersion);
            _values[i + 1] = new(tint.GetColor(renderer.SharedMaterials) / TintBase, 1);
        }
    }
}
