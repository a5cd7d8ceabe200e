namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Remote.RemoteData;

/// <summary>
/// The work in the town when the player arrives. It is started by ordinary requests, after granting their price.
/// </summary>
sealed class BuildersSeeder : ISeeder
{
    public int Order => 50;

    public void SeedMiddleGame(Turn turn)
    {
        var garden = turn.Config.GetHouseConfig(turn.Account.FindHouse(HousesConst.GARDEN_HOUSE).ID);
        turn.GrantBeyondLimits(garden.UpgradePrices);
        turn.ExecuteRequest(RemoteEventName.upgrade_house, new UpgradeHouseData { HouseID = garden.Id });
    }

    public void SeedLateGame(Turn turn)
    {
        // The buildings have produced for two hours.
        turn.Account.HouseProduction.ForEach(process => process.LastCollect -= 2 * 3600);
        AssignWorker(turn, "worker_4", HousesConst.FARM_HOUSE);
        AssignWorker(turn, "worker_5", HousesConst.FARM_HOUSE);
    }

    static void AssignWorker(Turn turn, string workerId, string houseType) =>
        turn.ExecuteRequest(
            RemoteEventName.worket_set,
            new WorkerSlotModel { WorkerId = workerId, HouseType = houseType }
        );
}
