namespace Korvo.CityTraffic;

using System.Numerics;
using Newtonsoft.Json;

/// <summary>The height of the ground at the corners of a grid; 0 where the map has no entry.</summary>
public sealed class HeighMap
{
    [JsonProperty]
    float _cellSize = 1;

    [JsonProperty]
    readonly MyDictionary<(int, int), float> _heights = new();

    public float TryGet((int X, int Z) cell) => _heights.GetValueOrDefault(cell);

    public float GetY(Vector3 position)
    {
        float u = position.X / _cellSize;
        float v = position.Z / _cellSize;
        int left = (int)MathF.Floor(u);
        int right = (int)MathF.Ceiling(u);
        int near = (int)MathF.Floor(v);
        int far = (int)MathF.Ceiling(v);
        return float.Lerp(GetHeightInRow(near), GetHeightInRow(far), v - near);

        float GetHeightInRow(int z) => float.Lerp(TryGet((left, z)), TryGet((right, z)), u - left);
    }
}

/// <summary>Serialized as a list of entries, because the keys are not strings.</summary>
[JsonArray]
public sealed class MyDictionary<TKey, TValue> : Dictionary<TKey, TValue>;
