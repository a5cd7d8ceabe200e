/*
 * Stores the player's town as separate documents, each starting from the new player's data, and
 * looks up buildings, masters and workers by building type. Lookups return null or an empty
 * sequence when nothing matches.
 */
namespace Korvo.LocalServer;

public sealed partial class Account
{
    public List<PlayerCityHouseDTO> Houses => Get(start => start.Player.CityHouses);
    public List<AccountBuildingMaster> Masters => Get(start => start.Player.BuildingMasters);
    public List<AccountBuildStorage> HouseStorage => Get(start => start.Player.BuildStorage);
    public List<AccountPassiveResourcesModel> HouseProduction => Get(start => start.Player.BuildPassiveResource);
    public List<AccountWorkerModel> Workers => Get(start => start.Player.Workers);

    /// <summary>The building of a type, at any level; null if the player has none.</summary>
    public PlayerCityHouseDTO? FindHouse(string buildingType) =>
        Houses.Find(house => Config.GetHouseConfig(house.ID)?.Type == buildingType);

    /// <summary>
    /// Compares the type directly, whereas a house stores only an id whose type comes from the
    /// config.
    /// </summary>
    public AccountBuildingMaster? FindMaster(string buildingType) =>
        Masters.Find(master => master.BuildType == buildingType);

    /// <summary>
    /// Evaluated lazily, so copy the result before you change Workers while looping over it.
    /// </summary>
    public IEnumerable<AccountWorkerModel> GetWorkers(string buildingType) =>
        Workers.Where(worker => worker.WorkBuildId == buildingType);

    public int? GetHouseLevel(string buildingType) => FindHouse(buildingType)?.Level;

    public int? GetMasterLevel(string buildingType) => FindMaster(buildingType)?.Level;
}
