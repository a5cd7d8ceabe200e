namespace Korvo.ContentBuilder.Sounds;

/// <summary>White noise, of which instruments need millions of samples: any order that the ear does not find will do.</summary>
struct Noise(Random random)
{
    uint _last = (uint)random.Next();

    /// <summary>From -1 to 1.</summary>
    public double Next()
    {
        _last = _last * 1664525 + 1013904223;
        return (int)_last * (1.0 / int.MaxValue);
    }
}
