namespace Korvo.CityTraffic;

/// <summary>A route that a citizen always walks.</summary>
public sealed class CustomPath
{
    public List<CustomPathPoint> Points = [];
    public bool Looped;
    public bool RandomStart;
}

/// <summary>A named place on a route, and how many seconds to stand there.</summary>
public struct CustomPathPoint
{
    public string Name;
    public TwoValueRandom Wait;
}
