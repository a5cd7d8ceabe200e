/*
 * Adds up money flows from the server's events, to which the constructor subscribes, while the
 * caller hands in crafts and shortages. The three tallies are running sums that last from one
 * report to the next. ReportAndReset prints them with the current balances and then empties them,
 * so each report covers only what came after the previous one.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// Records the money of an evening: how it was earned, what it was spent on, and for how long something was missing.
/// Income and expenses come from the server's analytics events.
/// </summary>
sealed class EconomyLog
{
    static readonly string[] Currencies = ["soft", "hard", "food"];

    readonly Dictionary<(AnalyticType Direction, string Currency, string Purpose), long> _flows = [];
    readonly Dictionary<string, TimeSpan> _shortages = [];
    readonly Dictionary<string, int> _crafts = [];

    public EconomyLog(InProcessServer server) =>
        server.EventSent += socketEvent =>
        {
            if (socketEvent.name != nameof(RemoteEventName.analytic))
                return;
            var report = Json.Read<ServerAnalyticsDto>(socketEvent.data);
            if (report.Command is not (AnalyticType.spend or AnalyticType.acquire))
                return;
            foreach (var part in report.Entities.Where(part => Currencies.Contains(part.Id)))
            {
                // A null context becomes an empty purpose, because ToDictionary in FormatFlows
                // throws on a null key. Acquiring 50 and then 30 soft with the same context gives
                // one entry of 80.
                var flow = (report.Command, part.Id, report.Context ?? "");
                _flows[flow] = _flows.GetValueOrDefault(flow) + part.Value;
            }
        };

    public void RecordCraft(string recipe) => _crafts[recipe] = _crafts.GetValueOrDefault(recipe) + 1;

    public void RecordShortage(IEnumerable<string> itemIds, TimeSpan duration)
    {
        // Each id gets the full duration, so ten minutes without both soft and food count as ten
        // for each.
        foreach (string thing in itemIds)
            _shortages[thing] = _shortages.GetValueOrDefault(thing) + duration;
    }

    public void ReportAndReset(Func<string, long> getBalance, Action<string> report)
    {
        foreach (string money in Currencies)
            report(
                $"{money}: {getBalance(money):N0} left, earned {FormatFlows(AnalyticType.acquire, money)}, spent {FormatFlows(AnalyticType.spend, money)}"
            );
        report($"short of: {FormatLargest(_shortages, time => $"{time:h\\:mm}")}");
        report($"crafted {_crafts.Values.Sum()} items: {FormatLargest(_crafts, count => $"{count}")}");
        _flows.Clear();
        _shortages.Clear();
        _crafts.Clear();
    }

    string FormatFlows(AnalyticType direction, string currency)
    {
        // With direction and currency fixed, the purpose alone is unique, so ToDictionary meets no
        // duplicate key.
        var all = _flows
            .Where(flow => flow.Key.Direction == direction && flow.Key.Currency == currency)
            .ToDictionary(flow => flow.Key.Purpose, flow => flow.Value);
        return $"{all.Values.Sum():N0} ({FormatLargest(all, count => $"{count:N0}")})";
    }

    /// <summary>
    /// Only the eight largest are listed, so they can add up to less than the total printed before
    /// them.
    /// </summary>
    static string FormatLargest<T>(Dictionary<string, T> amounts, Func<T, string> format) =>
        string.Join(
            ", ",
            amounts.OrderByDescending(one => one.Value).Take(8).Select(one => $"{one.Key} {format(one.Value)}")
        );
}
