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

    /// <summary>
    /// The energy for haggling that is used up. It is not stored how much is left, so a larger market gives some at
    /// once.
    /// </summary>
    public int SpentEnergy;

    /// <summary>Whether the first citizens of the town have come. They come all at once.</summary>
    public bool HasBegun;
}
