namespace Korvo.CityTraffic;

using Korvo.Engine;

/// <summary>The street network for one level of the city's terrain.</summary>
public sealed class CityWalkingWaypoints
{
    public int Level;
    public ContentReference Data;
}
