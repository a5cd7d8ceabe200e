namespace Korvo.LocalServer;

using Citizens;
using Korvo.Game.ItemRequests;

/// <summary>Sends the citizens who are in the streets.</summary>
static class CitizenList
{
    /// <summary>
    /// All citizens who want something from the player. Only a few others are added, because each citizen replaces a
    /// hero or passer-by in the streets.
    /// </summary>
    [View(RemoteEventName.citizens)]
    static CitizensData GetCitizens(Turn turn)
    {
        var tables = turn.Content.Tables;
        var traders = turn
            .Account.Trades.Open.Where(trade => trade.TargetType == ItemRequestTargetType.citizen)
            .Select(trade => trade.TargetId);
        List<string> all = [.. tables.Couriers.Union(turn.Account.QuestGivers).Union(traders)];
        if (all.Count == tables.Couriers.Count)
            all.AddRange(tables.Strollers.Where((_, place) => place == turn.Now.DayOfYear % tables.Strollers.Count));
        return new() { Citizens = all.ConvertAll(id => new CitizetDto { Id = id, VisualId = id }) };
    }
}
