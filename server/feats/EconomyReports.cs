namespace Korvo.LocalServer;

using Korvo.Game.DTO;

/// <summary>
/// Sends the client data for its analytics that only the server knows: what each turn has cost or brought and why, and
/// the progress of daily quests.
/// </summary>
static class EconomyReports
{
    [EventHandler]
    static void ReportSpending(Turn turn, ItemsSpent spent) => AddToReport(turn, AnalyticType.spend, spent.Changes);

    [EventHandler]
    static void ReportIncome(Turn turn, ItemsGained gained) => AddToReport(turn, AnalyticType.acquire, gained.Changes);

    /// <summary>Reports only money and materials. Gear is counted when it is crafted or sold.</summary>
    static void AddToReport(Turn turn, AnalyticType command, List<InventoryItemDto> changes)
    {
        // Recipes are also listed as coins, see Grants.
        foreach (var change in changes.Where(change => change.Types.IsAmount && change.Subtypes != ItemType.RECIPE))
        {
            var report = GetOrCreateReport(turn, command);
            var total = report.Entities.Find(known => known.Id == change.TemplateId);
            if (total == null)
            {
                total = ItemType.COIN.Of(change.TemplateId, 0); // the client ignores the type
                report.Entities.Add(total);
            }
            total.Value += Math.Abs(change.Count);
        }
    }

    /// <summary>
    /// A turn has one report for all that it has cost, and one for all that it has brought. A report keeps the purpose
    /// that was set when it was created.
    /// </summary>
    static ServerAnalyticsDto GetOrCreateReport(Turn turn, AnalyticType command)
    {
        if (turn.Reports.TryGetValue(command, out var known))
            return known;

        // The context is the name of the request or timer, or "battle". The purpose is what the player pays for. It
        // also replaces the context in other turns, which have none.
        string context = turn.Transaction.AnalyticsContext;
        var report = new ServerAnalyticsDto
        {
            Command = command,
            ContextId = turn.Purpose,
            Context = context != "" ? context : turn.Purpose,
        };
        turn.Reports[command] = report;
        turn.Push(RemoteEventName.analytic, report);
        return report;
    }

    public static void ReportDailyQuest(this Turn turn, string questId, string status, int points) =>
        turn.Push(
            RemoteEventName.analytic,
            new ServerAnalyticsDto
            {
                Command = AnalyticType.daily_quests,
                ContextId = questId,
                Context = status,
                Entities = [ItemType.COIN.Of("points", points)],
            }
        );
}
