namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Remote.RemoteData;

/// <summary>
/// What is going on in the town when the player comes: asked for as he would, once all that it requires is there.
/// </summary>
sealed class BuildersSeeder : ISeeder
{
    public int Order => 50;

    public void SeedMiddleGame(Turn turn)
    {
        var garden = turn.Config.GetHouseConfig(turn.Account.House(HousesConst.GARDEN_HOUSE).ID);
        turn.GrantBeyondLimits(garden.UpgradePrices);
        turn.ExecuteRequest(RemoteEventName.upgrade_house, new UpgradeHouseData { HouseID = garden.Id });
    }

    public void SeedLateGame(Turn turn)
    {
        // He has been away for two hours.
        turn.Account.HouseProduction.ForEach(process => process.LastCollect -= 2 * 3600);
        turn.ExecuteRequest(
            RemoteEventName.worket_set,
            new WorkerSlotModel { WorkerId = "worker_4", HouseType = HousesConst.FARM_HOUSE }
        );
        turn.ExecuteRequest(
            RemoteEventName.worket_set,
            new WorkerSlotModel { WorkerId = "worker_5", HouseType = HousesConst.FARM_HOUSE }
        );
    }
}
