namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>
/// The buildings of a player's city, one for each type. The buildings of other players do not react to modifiers,
/// because Initialize is not called for them.
/// </summary>
public sealed class PlayerHouses(
    CityHouse.Factory houseFactory,
    DynamicConfig dynamicConfig,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    CacheDataController cacheDataController,
    Formulas formulas,
    RemoteCommunication remoteCommunication,
    GameMessenger gameMessenger
) : IInitializable, IDisposable
{
    bool _isRequestSended;

    /// <summary>In the order in which they were added. Buildings are never removed.</summary>
    public List<CityHouse> AllHouses { get; } = [];

    public CityHouse Forge => GetHouseByType(HousesConst.FORGE_HOUSE);
    public CityHouse TownHall => GetHouseByType(HousesConst.TOWN_HALL_HOUSE);

    [Unused]
    public CityHouse Trader => GetHouseByType(HousesConst.TRADER_HOUSE);
    public CityHouse Workshop => GetHouseByType(HousesConst.WORKSHOP_HOUSE);
    public CityHouse Laboratory => GetHouseByType(HousesConst.LABORATORY_HOUSE);
    public CityHouse Farm => GetHouseByType(HousesConst.FARM_HOUSE);
    public CityHouse Sawmill => GetHouseByType(HousesConst.SAWMILL_HOUSE);
    public CityHouse Mine => GetHouseByType(HousesConst.MINE_HOUSE);
    public CityHouse Garden => GetHouseByType(HousesConst.GARDEN_HOUSE);
    public CityHouse Barracks => GetHouseByType(HousesConst.BARRACKS_HOUSE);

    [Unused]
    public CityHouse Shcool => GetHouseByType(HousesConst.SCHOOL_HOUSE);

    [Unused]
    public CityHouse CurrentUpgradingBuilding => GetFirstUpgradingBuilding();

    public void Initialize()
    {
        formulas.OnBoostsUpdated += CheckEfficiency;
        gameMessenger.Subscribe<LoginSignal>(OnLogin);
    }

    public void Dispose()
    {
        formulas.OnBoostsUpdated -= CheckEfficiency;
        gameMessenger.Unsubscribe<LoginSignal>(OnLogin);
    }

    /// <summary>
    /// Allows a new request, because the reply to the last one may have been lost with the connection.
    /// </summary>
    void OnLogin(LoginSignal signal) => _isRequestSended = false;

    public CityHouse GetHouseByType(string houseType)
    {
        foreach (var house in AllHouses)
            if (house.Type == houseType)
                return house;
        return null;
    }

    /// <summary>Returns the first building that is being upgraded. Ignores the selected building.</summary>
    [Unused]
    public CityHouse GetFirstUpgradingBuilding()
    {
        string selected = (cacheDataController.GetData(UIConst.SELECTED_HOUSE_CACHE_NAME) as CityHouse)?.ID;
        return AllHouses.Find(house => house.Status == CityHouse.UpgradeStatus.Upgrading && house.ID != selected);
    }

    [Unused]
    public ExtractedResource GetExtractedResource(string uid) =>
        AllHouses.SelectMany(house => house.ExtractedResources).FirstOrDefault(resource => resource.Uid == uid);

    public static PlayerCityHouseDTO FindHouse(string id, List<PlayerCityHouseDTO> dtoHouses) =>
        dtoHouses.Find(dto => dto.ID == id);

    /// <param name="isCanReturnOldVersion">If true, also finds the building whose next level has this id.</param>
    public CityHouse GetHouse(string houseId, bool isCanReturnOldVersion) =>
        AllHouses.Find(house => house.ID == houseId || isCanReturnOldVersion && house.UpgradeToId == houseId);

    /// <summary>Sets the buildings of another player, for whom only these records are known.</summary>
    public void Set(List<PlayerCityHouseDTO> dtoHouses) => Set(dtoHouses, extractedResources: [], mastersList: []);

    public void Set(
        List<PlayerCityHouseDTO> dtoHouses,
        Dictionary<string, List<ExtractResourceDto>> extractedResources,
        List<AccountBuildingMaster> mastersList
    )
    {
        UpdateAllHouses(dtoHouses, extractedResources, mastersList);
        CheckNonUpdatedHouses(dtoHouses); // Only logs errors.
    }

    void UpdateAllHouses(
        List<PlayerCityHouseDTO> dtoHouses,
        Dictionary<string, List<ExtractResourceDto>> extractedResources,
        List<AccountBuildingMaster> mastersList
    )
    {
        foreach (var dto in dtoHouses)
        {
            var config = dynamicConfig.GetHouseConfig(dto.ID);
            if (config == null)
            {
                LogError($"Can't find config for house {dto.ID}");
                continue;
            }
            var visual = clientConfigs.Value.BuildingsConfig.GetBuilding(config.VisualId);
            if (visual == null)
            {
                LogError($"Can't find visual config for house {dto.ID} with visual id: {config.VisualId}");
                continue;
            }

            var house = GetHouseByType(config.Type);
            if (house == null)
            {
                house = houseFactory.Create();
                AllHouses.Add(house);
            }
            house.Update(
                config,
                dto,
                extractedResources.GetValueOrDefault(config.Type),
                GetMasterEntity(mastersList, config),
                visual,
                clientConfigs.Value.CityConfig.CurrentCityStyle
            );
        }
    }

    /// <summary>Logs an error for each building that is missing in the records. It is not removed.</summary>
    void CheckNonUpdatedHouses(List<PlayerCityHouseDTO> dtoHouses)
    {
        foreach (var house in AllHouses)
            if (FindHouse(house.ID, dtoHouses) == null)
                LogError($"Found building that has not been updated {house.ID}. Try delete.");
    }

    /// <summary>
    /// Updates the master of a building, the citizen who crafts there, after a craft has changed his experience or
    /// level.
    /// </summary>
    public void UpdateBuildingMaster(CityHouse house, AccountBuildingMaster buildingMaster)
    {
        if (dynamicConfig.GetBuildingMaster(house.Type, buildingMaster.Level) is { } config)
            house.UpdateMasterData(buildingMaster, config);
        else
            LogError($"Can't find master config. Building: {house.Type}. Master level: {buildingMaster.Level}");
    }

    public static int GetMaxMasterLevel(BuildingMasterClientView masterConfig, CityHouseUpgradeDTO houseConfig) =>
        masterConfig == null ? 0 : houseConfig.MasterMaxLevel;

    public BuildingMasterEntity GetMasterEntity(
        List<AccountBuildingMaster> mastersList,
        CityHouseUpgradeDTO houseConfig
    )
    {
        var master = mastersList?.Find(record => record.BuildType == houseConfig.Type);
        var config = master == null ? null : dynamicConfig.GetBuildingMaster(houseConfig.Type, master.Level);
        var citizen = config == null ? null : clientConfigs.Value.GetCitizen(config.CitizenId);
        var entity = new BuildingMasterEntity(master, config, citizen);
        entity.SetMaxLevel(GetMaxMasterLevel(config, houseConfig));
        return entity;
    }

    /// <summary>
    /// Requests the complete state if the client and the server have different efficiencies for a building. This can
    /// happen after the modifiers have changed.
    /// </summary>
    void CheckEfficiency()
    {
        if (_isRequestSended)
            return;
        bool isAnyDifferent = AllHouses.Exists(house =>
            house.IsCraftAvailable && house.Efficiency != house.ModifiedEfficiency
        );
        if (!isAnyDifferent)
            return;

        _isRequestSended = true;
        remoteCommunication.InvokeEvent(
            RemoteEventName.player_state_force,
            new SimpleStringDto(),
            _ => _isRequestSended = false // The state has arrived before this reply, so it causes no further request.
        );
    }

    static void LogError(string message) => VantorLog.LogError(LogCategory.PLAYER_STATE, message);
}
