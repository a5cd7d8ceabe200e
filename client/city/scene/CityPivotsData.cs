namespace Korvo.Game.City;

using Korvo.Engine;

/// <summary>
/// The positions in the city where names and bubbles are shown, and to which the camera can move. At the start, these
/// are the children of this object. Citizens are added later.
/// </summary>
public sealed class CityPivotsData : Component
{
    public Dictionary<string, CityHouseTooltipPivot> PivotsData { get; } = [];

    protected override void Created()
    {
        foreach (var child in Transform.Children)
            if (child.GetComponent<CityHouseTooltipPivot>() is { } pivot)
                PivotsData.TryAdd(child.Name, pivot);
    }

    public void AddRuntimePivotData(string key, CityHouseTooltipPivot pivot) => PivotsData[key] = pivot;
}
