namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>The level of each building, and whether it is being raised.</summary>
sealed class BuildingAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) =>
        player.Houses.AllHouses.Select(house => $"the building {house.ID} in the state {(int)house.Status}");

    public IEnumerable<string> Real(Account account) =>
        account.Houses.Select(house => $"the building {house.ID} in the state {(int)house.Status}");
}
