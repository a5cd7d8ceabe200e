namespace Korvo.Game.DTO;

// The resources that buildings produce. Names also call them "extracted" or "passive" resources.
public sealed partial class PlayerDTO
{
    /// <summary>
    /// The production of each building, by building type. The amounts come from <see cref="BuildStorage"/>, their times
    /// from <see cref="BuildPassiveResource"/>, and everything else from the configuration.
    /// </summary>
    /// <param name="report">
    /// Called for each resource that is left out, because its time or its configuration is missing.
    /// </param>
    public Dictionary<string, List<ExtractResourceDto>> GetExtractedResources(
        DynamicConfig cfg,
        List<string> abGroups,
        Action<string> report = null
    )
    {
        var buildings = new Dictionary<string, List<ExtractResourceDto>>();
        foreach (var building in BuildStorage)
        {
            buildings.TryAdd(building.HouseType, []);
            foreach (var stored in building.Storage)
                if (CreateProduction(building.HouseType, stored, cfg, abGroups, report) is { } production)
                    buildings[building.HouseType].Add(production);
        }
        return buildings;
    }

    ExtractResourceDto CreateProduction(
        string houseType,
        ShortItemDto stored,
        DynamicConfig cfg,
        List<string> abGroups,
        Action<string> report
    )
    {
        var house = CityHouses?.Find(house => cfg.GetHouseConfig(house.ID)?.Type == houseType);
        var entry = cfg.GetExtractedResourceConfig(house?.ID ?? "", stored.Id, abGroups);
        if (entry == null)
        {
            report?.Invoke($"Can't find extracted resource config for {houseType} {stored.Id}");
            return null;
        }

        var process = GetExtractedResourceUpdateTime(houseType, entry.ProcessId);
        if (process == null)
        {
            report?.Invoke(
                $"Can't find count update data for Primary key:{houseType} Process_id:{entry.ProcessId} Resource_id:{stored.Id}"
            );
            return null;
        }

        // Each entry has a reward, because it was found by that. The limit can be missing.
        return new()
        {
            Uid = entry.ProcessId,
            ResourceTemplate = stored.Id,
            Speed = GetSpeed(entry.RewardPerHour.GetValue(abGroups).Value, houseType),
            Limit = entry.Limit?.GetValue(abGroups)?.Value ?? 0,
            Count = stored.Value,
            CountUpdateTime = process.LastCollect,
        };
    }

    /// <summary>
    /// The production process with the time when its stored amount was last updated; null if there is none.
    /// </summary>
    /// <param name="primaryId">The type of the building.</param>
    public AccountPassiveResourcesModel GetExtractedResourceUpdateTime(string primaryId, string extractProcessId) =>
        BuildPassiveResource.Find(process => process.BuildType == primaryId && process.ProcessId == extractProcessId);

    /// <summary>The production per hour, with the player's technologies.</summary>
    public int GetSpeed(float baseSpeed, string houseType)
    {
        float added = GetStatValue(houseType, isAdditive: true, defualtValue: 0);
        float factor = GetStatValue(houseType, isAdditive: false, defualtValue: 1);
        return (int)MathF.Round((added + baseSpeed) * factor);
    }

    /// <param name="defualtValue">The value for a player without such technologies.</param>
    public float GetStatValue(string houseType, bool isAdditive, float defualtValue)
    {
        string id = GetExtractedResourceStat(houseType, isAdditive);
        return TechsHelper.Parameters.Find(parameter => parameter.Id == id)?.Value ?? defualtValue;
    }

    /// <summary>The id of the parameter that contains the bonus of technologies to a building's production.</summary>
    public static string GetExtractedResourceStat(string houseType, bool isAdditive) =>
        (houseType, isAdditive) switch
        {
            (HousesConst.FARM_HOUSE, true) => "tech_farm_passive_profit_additive",
            (HousesConst.FARM_HOUSE, false) => "tech_farm_passive_profit_multiply",
            (HousesConst.MINE_HOUSE, true) => "tech_mine_passive_profit_additive",
            (HousesConst.MINE_HOUSE, false) => "tech_mine_passive_profit_multiply",
            (HousesConst.GARDEN_HOUSE, true) => "tech_magicgarden_passive_profit_additive",
            (HousesConst.GARDEN_HOUSE, false) => "tech_magicgarden_passive_profit_multiply",
            (HousesConst.SAWMILL_HOUSE, true) => "tech_sawmill_passive_profit_additive",
            (HousesConst.SAWMILL_HOUSE, false) => "tech_sawmill_passive_profit_multiply",
            _ => "",
        };
}

/// <summary>The production of one resource in a building.</summary>
public sealed class ExtractResourceDto
{
    /// <summary>The id of the production process.</summary>
    public string Uid;
    public string ResourceTemplate;

    /// <summary>The amount that is produced per hour.</summary>
    public int Speed;
    public long Limit;

    /// <summary>The amount in the building's store at <see cref="CountUpdateTime"/>.</summary>
    public long Count;

    /// <summary>In Unix seconds.</summary>
    public int CountUpdateTime;
}
