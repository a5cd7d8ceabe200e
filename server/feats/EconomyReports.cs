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
        foreach (var change in changes.Where(change => change.Types.IsAmount && change.Subtypes != ItemType.RECIPE))
        {
            // A turn without a request, timer or battle has no context. In this case, the purpose of the payment
            // replaces it.
            if (!turn.Reports.TryGetValue(command, out var report))
            {
                report = new()
                {
                    Command = command,
                    ContextId = turn.Purpose,
                    Context = turn.Transaction.AnalyticsContext is { Length: > 0 } occasion ? occasion : turn.Purpose,
                };
                turn.Reports[command] = report;
                turn.Push(RemoteEventName.analytic, report);
            }
            if (report.Entities.Find(known => known.Id == change.TemplateId) is not { } entity)
            {
                entity = ItemType.COIN.Of(change.TemplateId, 0);
                report.Entities.Add(entity);
            }
            entity.Value += Math.Abs(change.Count);
        }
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
