namespace Korvo.LocalServer;

using Korvo.Game.ItemRequests;

public sealed partial class Account
{
    public CityTrades Trades => Get<CityTrades>();
}

/// <summary>Who waits to trade with the player.</summary>
public sealed class CityTrades
{
    public List<CityRequestClientView> Open = [];

    /// <summary>How much of the energy for haggling is missing; so a larger market gives some at once.</summary>
    public int SpentEnergy;

    /// <summary>The first citizens of a new town come all at once.</summary>
    public bool HasBegun;
}
