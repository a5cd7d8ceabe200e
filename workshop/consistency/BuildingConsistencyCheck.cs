namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>
/// Checks that client and server agree on the level, state and speed of each building, and the workers in it. The
/// client calculates the speed itself.
/// </summary>
sealed class BuildingConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) =>
        [
            .. player.Houses.AllHouses.Select(house =>
                DescribeHouse(house.ID, (int)house.Status, house.ModifiedEfficiency)
            ),
            .. player.UnitStorage.AllWorkers.Select(worker =>
                DescribeWorker(worker.Id, worker.WorkerSlotData.BuildingType)
            ),
        ];

    public IEnumerable<string> DescribeServerState(Account account) =>
        [
            .. account.Houses.Select(house => DescribeHouse(house.ID, house.Status, house.CraftEffective)),
            .. account.Workers.Select(worker => DescribeWorker(worker.Id, worker.WorkBuildId)),
        ];

    static string DescribeHouse(string id, int status, int efficiency) =>
        $"the building {id} in the state {status}, at the speed {efficiency}";

    static string DescribeWorker(string id, string building) => $"the worker {id} in '{building}'";
}
