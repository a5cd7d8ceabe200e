namespace Korvo.CityTraffic;

/// <summary>A fixed route of a citizen.</summary>
public sealed class CustomPath
{
    public List<CustomPathPoint> Points = [];
    public bool Looped;
    public bool RandomStart;
}

/// <summary>A named node on a route, and the seconds to wait there.</summary>
public struct CustomPathPoint
{
    public string Name;
    public TwoValueRandom Wait;
}
