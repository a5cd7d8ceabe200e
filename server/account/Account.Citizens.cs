namespace Korvo.LocalServer;

using Korvo.Game.ItemRequests;

public sealed partial class Account
{
    public CityTrades Trades => Get<CityTrades>();
}

/// <summary>The citizens who wait to trade with the player, and the energy that he has used for haggling.</summary>
public sealed class CityTrades
{
    public List<CityRequestClientView> Open = [];

    /// <summary>The used haggling energy. An upgrade of the market raises the maximum, not this value.</summary>
    public int SpentEnergy;

    /// <summary>Whether the first citizens have appeared in the town. They all appear at once.</summary>
    public bool HasBegun;
}
