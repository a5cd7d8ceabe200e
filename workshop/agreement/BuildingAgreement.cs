namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>
/// The level of each building, whether it is being raised, what it gets done by the client's own sum, and where the
/// workers are.
/// </summary>
sealed class BuildingAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) =>
        [
            .. player.Houses.AllHouses.Select(house => House(house.ID, (int)house.Status, house.ModifiedEfficiency)),
            .. player.UnitStorage.AllWorkers.Select(worker => Worker(worker.Id, worker.WorkerSlotData.BuildingType)),
        ];

    public IEnumerable<string> Real(Account account) =>
        [
            .. account.Houses.Select(house => House(house.ID, house.Status, house.CraftEffective)),
            .. account.Workers.Select(worker => Worker(worker.Id, worker.WorkBuildId)),
        ];

    static string House(string id, int status, int efficiency) =>
        $"the building {id} in the state {status}, at the speed {efficiency}";

    static string Worker(string id, string building) => $"the worker {id} in '{building}'";
}
