namespace Korvo.Game.City;

using Korvo.Engine;

/// <summary>
/// The places of the city that names, bubbles and the camera go by: those directly below this object, and those that
/// come later.
/// </summary>
public sealed class CityPivotsData : Component
{
    public Dictionary<string, CityHouseTooltipPivot> PivotsData { get; } = [];

    protected override void Created()
    {
        foreach (var child in Transform.Children)
            if (child.Get<CityHouseTooltipPivot>() is { } pivot)
                PivotsData.TryAdd(child.Name, pivot);
    }

    public void AddRuntimePivotData(string key, CityHouseTooltipPivot pivot) => PivotsData[key] = pivot;
}
