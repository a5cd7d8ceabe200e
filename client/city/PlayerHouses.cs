/*
 * Keeps one CityHouse for each building type in step with the records from the server. Set first
 * runs UpdateAllHouses, which joins a record with its game config, its visual config and its
 * master, and then CheckNonUpdatedHouses, which reports houses that the records left out. The
 * lists are changed in place, so callers can hold on to AllHouses and to the houses in it. Lookups
 * search that list at each call.
 */
namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>The buildings of a player's city, one for each type.</summary>
public sealed class PlayerHouses(CityHouse.Factory houseFactory, DynamicConfig dynamicConfig, SpecialReactiveProperty<ClientConfigs> clientConfigs)
{
    /// <summary>In order of first appearance; a building never disappears.</summary>
    public List<CityHouse> AllHouses { get; } = [];

    /// <summary>
    /// Null until a record of this type has been processed; the same holds for the other named
    /// houses below.
    /// </summary>
    public CityHouse Forge => GetHouseByType(HousesConst.FORGE_HOUSE);
    public CityHouse TownHall => GetHouseByType(HousesConst.TOWN_HALL_HOUSE);
    public CityHouse Trader => GetHouseByType(HousesConst.TRADER_HOUSE);
    public CityHouse Workshop => GetHouseByType(HousesConst.WORKSHOP_HOUSE);
    public CityHouse Laboratory => GetHouseByType(HousesConst.LABORATORY_HOUSE);
    public CityHouse Farm => GetHouseByType(HousesConst.FARM_HOUSE);
    public CityHouse Sawmill => GetHouseByType(HousesConst.SAWMILL_HOUSE);
    public CityHouse Mine => GetHouseByType(HousesConst.MINE_HOUSE);
    public CityHouse Garden => GetHouseByType(HousesConst.GARDEN_HOUSE);
    public CityHouse Barracks => GetHouseByType(HousesConst.BARRACKS_HOUSE);
    public CityHouse Shcool => GetHouseByType(HousesConst.SCHOOL_HOUSE);

    /// <summary>
    /// At most one house can match, because UpdateAllHouses adds a house only when this search
    /// finds none for its type.
    /// </summary>
    public CityHouse GetHouseByType(string houseType) => AllHouses.Find(house => house.Type == houseType);

    /// <param name="isCanReturnOldVersion">Also finds the building whose next level has that id.</param>
    public CityHouse GetHouse(string houseId, bool isCanReturnOldVersion) =>
        AllHouses.Find(house => house.ID == houseId || isCanReturnOldVersion && house.UpgradeToId == houseId);

    /// <summary>What is known of another player's city.</summary>
    public void Set(List<PlayerCityHouseDTO> dtoHouses) => Set(dtoHouses, [], []);

    public void Set(List<PlayerCityHouseDTO> dtoHouses,
        Dictionary<string, List<ExtractResourceDto>> extractedResources, List<AccountBuildingMaster> mastersList)
    {
        // The update has to come first: the check compares the ids that the houses have afterwards
        // with those in the records.
        UpdateAllHouses(dtoHouses, extractedResources, mastersList);
        CheckNonUpdatedHouses(dtoHouses);
    }

    public void UpdateAllHouses(List<PlayerCityHouseDTO> dtoHouses,
        Dictionary<string, List<ExtractResourceDto>> extractedResources, List<AccountBuildingMaster> mastersList)
    {
        foreach (var dto in dtoHouses)
        {
            // A record without a game config or visual config is logged and skipped. A house of
            // that type that is already in the list then keeps its earlier data.
            var config = dynamicConfig.GetHouseConfig(dto.ID);
            var visual = config == null ? null : clientConfigs.Value.BuildingsConfig.GetBuilding(config.VisualId);
            if (config == null) LogError($"Can't find config for house {dto.ID}");
            else if (visual == null) LogError($"Can't find visual config for house {dto.ID} with visual id: {config.VisualId}");
            else
            {
                // Matched by type, not by id. If a record brings a new id whose config has the
                // type of a known house, that house is updated and no second one is added.
                var house = GetHouseByType(config.Type);
                if (house == null) AllHouses.Add(house = houseFactory.Create());
                // The resources are null for a type that has no entry, as with another player's
                // city, where the dictionary is empty.
                house.Update(config, dto, extractedResources.GetValueOrDefault(config.Type), GetMasterEntity(mastersList, config), visual);
            }
        }
    }

    /// <summary>
    /// Only logs; the house stays in AllHouses. With an empty list of records, each known house is
    /// reported.
    /// </summary>
    public void CheckNonUpdatedHouses(List<PlayerCityHouseDTO> dtoHouses)
    {
        foreach (var house in AllHouses)
            if (!dtoHouses.Exists(dto => dto.ID == house.ID)) LogError($"Found building that has not been updated {house.ID}. Try delete.");
    }

    /// <summary>
    /// Returns an entity even if the building has no master; its master, config and citizen are
    /// then null.
    /// </summary>
    BuildingMasterEntity GetMasterEntity(List<AccountBuildingMaster> mastersList, CityHouseUpgradeDTO houseConfig)
    {
        var master = mastersList?.Find(record => record.BuildType == houseConfig.Type);
        // The config depends on the master's level as well as on the building type, so it is
        // looked up again at each update.
        var config = master == null ? null : dynamicConfig.GetBuildingMaster(houseConfig.Type, master.Level);
        var entity = new BuildingMasterEntity(master, config, config == null ? null : clientConfigs.Value.GetCitizen(config.CitizenId));
        // The maximum comes from the house's current config, so it is also set when there is no
        // master.
        entity.SetMaxLevel(houseConfig.MasterMaxLevel);
        return entity;
    }

    static void LogError(string message) => VantorLog.LogError(LogCategory.PLAYER_STATE, message);
}
