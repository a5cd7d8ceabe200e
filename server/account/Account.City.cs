namespace Korvo.LocalServer;

public sealed partial class Account
{
    public List<PlayerCityHouseDTO> Houses => Get(start => start.Player.CityHouses);
    public List<AccountBuildingMaster> Masters => Get(start => start.Player.BuildingMasters);
    public List<AccountBuildStorage> HouseStorage => Get(start => start.Player.BuildStorage);
    public List<AccountPassiveResourcesModel> HouseProduction => Get(start => start.Player.BuildPassiveResource);
    public List<AccountWorkerModel> Workers => Get(start => start.Player.Workers);

    /// <summary>The building of a type, at any level; null if the player has none.</summary>
    public PlayerCityHouseDTO? FindHouse(string building) =>
        Houses.Find(house => Config.GetHouseConfig(house.ID)?.Type == building);

    public AccountBuildingMaster? FindMaster(string building) => Masters.Find(master => master.BuildType == building);

    public IEnumerable<AccountWorkerModel> GetWorkers(string building) =>
        Workers.Where(worker => worker.WorkBuildId == building);

    public int? GetHouseLevel(string building) => FindHouse(building)?.Level;

    public int? GetMasterLevel(string building) => FindMaster(building)?.Level;
}
