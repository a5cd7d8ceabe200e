namespace Korvo.Game.DTO;

using System.Runtime.Serialization;

/// <summary>
/// The whole state of a player's account. Sent after the login and after large changes. If <see cref="CityHouses"/>,
/// <see cref="Deck"/>, <see cref="PvPBattleInfo"/> or <see cref="Profile"/> is missing, the client keeps what it has.
/// </summary>
public sealed class PlayerDTO
{
    public int ID;

    /// <summary>The same player, as clans and statistics identify him.</summary>
    public string AccountId;
    public bool IsNewAccount;
    public AccountInfoDTO AccountInfo = new();
    public List<PlayerCityHouseDTO> CityHouses;
    public List<PlayerUnitDto> Deck;
    public List<InventoryItemDto> Inventory = [];
    public List<AccountWorkerModel> Workers = [];
    public List<CraftDto> CraftList = [];

    /// <summary>What the buildings have produced. Names also call it "extracted" or "passive" resources.</summary>
    public List<AccountBuildStorage> BuildStorage = [];
    public List<AccountPassiveResourcesModel> BuildPassiveResource = [];
    public List<TechnologyDto> Techs = [];
    public AccountCharacteristicsDto TechsHelper = new();

    /// <summary>The client ignores these, because it gets its recipes in an event of their own.</summary>
    public List<CraftRecipeDto> CraftRecipes = [];
    public SpellDeckClientView SpellDeck;
    public LadderRewardDto LadderReward;
    public PvPBattleInfoDto PvPBattleInfo;
    public AccountProfileClientView Profile;
    public List<AccountBuildingMaster> BuildingMasters;

    /// <summary>The production and the stored resources of each building, by building type.</summary>
    /// <param name="report">Called for each resource that the configuration does not know. It is left out.</param>
    public Dictionary<string, List<ExtractResourceDto>> GetExtractedResources(
        DynamicConfig cfg,
        List<string> abGroups,
        Action<string> report = null
    )
    {
        var buildings = new Dictionary<string, List<ExtractResourceDto>>();
        foreach (var building in BuildStorage)
        {
            if (!buildings.TryGetValue(building.HouseType, out var resources))
            {
                resources = [];
                buildings[building.HouseType] = resources;
            }
            var houseId = CityHouses?.Find(house => cfg.GetHouseConfig(house.ID)?.Type == building.HouseType)?.ID ?? "";
            foreach (var stored in building.Storage)
            {
                var entry = cfg.GetExtractedResourceConfig(houseId, stored.Id, abGroups);
                if (entry == null)
                {
                    report?.Invoke($"Can't find extracted resource config for {building.HouseType} {stored.Id}");
                    continue;
                }
                var process = GetExtractedResourceUpdateTime(building.HouseType, entry.ProcessId);
                if (process == null)
                {
                    report?.Invoke(
                        $"Can't find count update data for Primary key:{building.HouseType} Process_id:{entry.ProcessId} Resource_id:{stored.Id}"
                    );
                    continue;
                }
                // Each entry has a reward, because it was found by that. The limit can be missing.
                resources.Add(
                    new()
                    {
                        Uid = entry.ProcessId,
                        ResourceTemplate = stored.Id,
                        Speed = GetSpeed(entry.RewardPerHour.GetValue(abGroups).Value, building.HouseType),
                        Limit = entry.Limit?.GetValue(abGroups)?.Value ?? 0,
                        Count = stored.Value,
                        CountUpdateTime = process.LastCollect,
                    }
                );
            }
        }
        return buildings;
    }

    /// <summary>
    /// The production process with the time when its stored amount was last updated; null if there is none.
    /// </summary>
    public AccountPassiveResourcesModel GetExtractedResourceUpdateTime(string primaryId, string extractProcessId) =>
        BuildPassiveResource.Find(r => r.BuildType == primaryId && r.ProcessId == extractProcessId);

    /// <summary>The production per hour, with the player's technologies. Halves are rounded to even numbers.</summary>
    public int GetSpeed(float baseSpeed, string houseType)
    {
        // The last arguments are for a player without such technologies.
        float added = GetStatValue(houseType, isAdditive: true, 0);
        float factor = GetStatValue(houseType, isAdditive: false, 1);
        return (int)MathF.Round((added + baseSpeed) * factor);
    }

    public float GetStatValue(string houseType, bool isAdditive, float defualtValue)
    {
        var id = GetExtractedResourceStat(houseType, isAdditive);
        return TechsHelper.Parameters.Find(p => p.Id == id)?.Value ?? defualtValue;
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

    public List<SpellSlotDto> GetSpellSlotsData() => [.. SpellDeck?.DeckSlots ?? []];

    /// <summary>Removes entries without an id, so that no other code has to check for them.</summary>
    [OnDeserialized]
    void OnRead(StreamingContext context)
    {
        CityHouses?.RemoveAll(house => house.ID == null);
        Deck?.RemoveAll(hero => hero.Id == null);
        Inventory.RemoveAll(item => item.TemplateId == null);
        Workers.RemoveAll(worker => worker.Id == null);
        CraftList.RemoveAll(craft => craft.Uid == null);
        BuildStorage.RemoveAll(building => building.HouseType == null);
        BuildPassiveResource.RemoveAll(process => process.ProcessId == null);
        Techs.RemoveAll(technology => technology.Id == null);
        BuildingMasters?.RemoveAll(master => master.BuildType == null);
    }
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

/// <summary>A technology, and the level that the player has researched.</summary>
public sealed class TechnologyDto
{
    public string Id;
    public int Level;
}

/// <summary>The characteristics that the account gets from researched technologies.</summary>
public sealed class AccountCharacteristicsDto
{
    public List<CharacteristicModel> Parameters = [];
}

public sealed class AccountProfileClientView
{
    public List<string> craftFavorite;
    public int platformLevel;
}
