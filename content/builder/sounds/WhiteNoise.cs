namespace Korvo.ContentBuilder.Sounds;

/// <summary>A fast generator of white noise. Its samples only have to sound random.</summary>
struct WhiteNoise(Random random)
{
    uint _last = (uint)random.Next();

    /// <summary>From -1 to 1.</summary>
    public double Next()
    {
        _last = _last * 1664525 + 1013904223;
        return (int)_last * (1.0 / int.MaxValue);
    }
}
