namespace Korvo.LocalServer;

using Citizens;
using Korvo.Game.ItemRequests;

/// <summary>Sends the citizens who are in the streets.</summary>
static class CitizenList
{
    /// <summary>
    /// The couriers, and all citizens who want something from the player. If there are only couriers, one other
    /// citizen is added. There are no more, because each of them replaces a hero or passer-by in the streets.
    /// </summary>
    [View(RemoteEventName.citizens)]
    static CitizensData GetCitizens(Turn turn)
    {
        var tables = turn.Content.Tables;
        var traders = turn
            .Account.Trades.Open.Where(trade => trade.TargetType == ItemRequestTargetType.citizen)
            .Select(trade => trade.TargetId);
        List<string> citizens = [.. tables.Couriers.Union(turn.Account.QuestGivers).Union(traders)];

        bool hasOnlyCouriers = citizens.Count == tables.Couriers.Count;
        if (hasOnlyCouriers && tables.Strollers.Count > 0)
        {
            // A different one each day.
            string stroller = tables.Strollers[turn.Now.DayOfYear % tables.Strollers.Count];
            citizens.Add(stroller);
        }
        return new() { Citizens = citizens.ConvertAll(id => new CitizetDto { Id = id, VisualId = id }) };
    }
}
