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
    static readonly string[] Money = ["soft", "hard", "food"];

    readonly Dictionary<(AnalyticType Way, string Money, string For), long> _flows = [];
    readonly Dictionary<string, TimeSpan> _lacked = [];
    readonly Dictionary<string, int> _crafts = [];

    public EconomyLog(InProcessServer server) =>
        server.EventSent += told =>
        {
            if (told.name != nameof(RemoteEventName.analytic))
                return;
            var report = Json.Read<ServerAnalyticsDto>(told.data);
            if (report.Command is not (AnalyticType.spend or AnalyticType.acquire))
                return;
            foreach (var part in report.Entities.Where(part => Money.Contains(part.Id)))
            {
                var flow = (report.Command, part.Id, report.Context ?? "");
                _flows[flow] = _flows.GetValueOrDefault(flow) + part.Value;
            }
        };

    public void RecordCraft(string recipe) => _crafts[recipe] = _crafts.GetValueOrDefault(recipe) + 1;

    public void RecordShortage(IEnumerable<string> itemIds, TimeSpan duration)
    {
        foreach (string thing in itemIds)
            _lacked[thing] = _lacked.GetValueOrDefault(thing) + duration;
    }

    public void ReportAndReset(Func<string, long> getBalance, Action<string> report)
    {
        foreach (string money in Money)
            report(
                $"{money}: {getBalance(money):N0} left, earned {FormatFlows(AnalyticType.acquire, money)}, spent {FormatFlows(AnalyticType.spend, money)}"
            );
        report($"lacked {FormatLargest(_lacked, time => $"{time:h\\:mm}")}");
        report($"made {_crafts.Values.Sum()} things: {FormatLargest(_crafts, count => $"{count}")}");
        _flows.Clear();
        _lacked.Clear();
        _crafts.Clear();
    }

    string FormatFlows(AnalyticType direction, string money)
    {
        var all = _flows
            .Where(flow => flow.Key.Way == direction && flow.Key.Money == money)
            .ToDictionary(flow => flow.Key.For, flow => flow.Value);
        return $"{all.Values.Sum():N0} ({FormatLargest(all, count => $"{count:N0}")})";
    }

    static string FormatLargest<T>(Dictionary<string, T> amounts, Func<T, string> format) =>
        string.Join(
            ", ",
            amounts.OrderByDescending(one => one.Value).Take(8).Select(one => $"{one.Key} {format(one.Value)}")
        );
}
