namespace Korvo.CityTraffic;

using Korvo.Engine;

/// <summary>The net of paths for one level of the city's ground.</summary>
public sealed class CityWalkingWaypoints
{
    public int Level;
    public ContentReference Data;
}
