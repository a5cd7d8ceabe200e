namespace Korvo.Settings.Content;

using Korvo.Logging;

/// <summary>The visuals of units in battles and in the labyrinth, and the model parts that they share.</summary>
public sealed class UnitsConfig
{
    public List<UnitConfig> Units = [];

    /// <summary>The model parts that several units share, such as weapons.</summary>
    public List<UnitModelPart> UnitsInventory = [];

    readonly Dictionary<string, UnitConfig> _unitsMap = [];
    readonly Dictionary<string, UnitModelPart> _inventoryMap = [];

    public bool TryGetUnit(string unitVisualId, out UnitConfig config)
    {
        FillMaps();
        return _unitsMap.TryGetValue(unitVisualId ?? "", out config);
    }

    public bool TryGetUnitModelPart(string visualId, out UnitModelPart modelPart)
    {
        FillMaps();
        return _inventoryMap.TryGetValue(visualId ?? "", out modelPart);
    }

    void FillMaps()
    {
        if (_unitsMap.Count > 0)
            return;
        FillMap(_unitsMap, Units, x => x.Id, "Units config has dublicate item: ");
        FillMap(
            _inventoryMap,
            UnitsInventory,
            x => x.VisualId,
            "Units config has dublicate artifact in local unit config inventory: "
        );
    }

    static void FillMap<T>(Dictionary<string, T> map, List<T> entries, Func<T, string> getKey, string errorPrefix)
    {
        map.Clear(); // If there are no units, each search fills the maps again.
        foreach (var entry in entries)
            if (!map.TryAdd(getKey(entry), entry))
                VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, errorPrefix + getKey(entry));
    }
}
