namespace Korvo.Game.ItemRequests;

/// <summary>The trades that citizens and buildings offer the player, and the energy for haggling.</summary>
public sealed class PlayerCityRequestsClientView
{
    public int Energy;
    public int EnergyMax;
    public List<CityRequestClientView> Requests;
}
