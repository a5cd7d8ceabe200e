/*
 * Adds up what the server's analytic reports say was earned and spent, and what callers note as
 * made or lacking, until Close tells the sums and empties all three tables. The constructor
 * subscribes to the server, so the flows fill by themselves, while Craft and Lack must be called.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// The money of an evening: where it came from, where it went, and for how long there was too little of what. The
/// server tells all of it to the client's statistics.
/// </summary>
sealed class Ledger
{
    /// <summary>
    /// Only these ids are counted, and Close tells them in this order.
    /// </summary>
    static readonly string[] Money = ["soft", "hard", "food"];

    readonly Dictionary<(AnalyticType Way, string Money, string For), long> _flows = [];
    readonly Dictionary<string, TimeSpan> _lacked = [];
    readonly Dictionary<string, int> _crafts = [];

    public Ledger(InlineServer server) =>
        server.Told += told =>
        {
            // Checked before the data is read, since only this event is read as a
            // ServerAnalyticsDto.
            if (told.name != nameof(RemoteEventName.analytic))
                return;
            var report = Json.Read<ServerAnalyticsDto>(told.data);
            if (report.Command is not (AnalyticType.spend or AnalyticType.acquire))
                return;
            foreach (var part in report.Entities.Where(part => Money.Contains(part.Id)))
            {
                // A report without a context is kept under the empty string.
                var flow = (report.Command, part.Id, report.Context ?? "");
                _flows[flow] = _flows.GetValueOrDefault(flow) + part.Value;
            }
        };

    public void Craft(string thing) => _crafts[thing] = _crafts.GetValueOrDefault(thing) + 1;

    /// <summary>
    /// Each thing gets the full time: two things lacked for ten minutes add ten to both.
    /// </summary>
    public void Lack(IEnumerable<string> things, TimeSpan time)
    {
        foreach (string thing in things)
            _lacked[thing] = _lacked.GetValueOrDefault(thing) + time;
    }

    /// <summary>Tells it, and begins a new page.</summary>
    public void Close(Func<string, long> left, Action<string> tell)
    {
        foreach (string money in Money)
            tell(
                $"{money}: {left(money):N0} left, earned {Sum(AnalyticType.acquire, money)}, spent {Sum(AnalyticType.spend, money)}"
            );
        tell($"lacked {Most(_lacked, time => $"{time:h\\:mm}")}");
        tell($"made {_crafts.Values.Sum()} things: {Most(_crafts, count => $"{count}")}");
        _flows.Clear();
        _lacked.Clear();
        _crafts.Clear();
    }

    string Sum(AnalyticType way, string money)
    {
        // Way and money are fixed by the filter, so For alone is a unique key.
        var all = _flows
            .Where(flow => flow.Key.Way == way && flow.Key.Money == money)
            .ToDictionary(flow => flow.Key.For, flow => flow.Value);
        return $"{all.Values.Sum():N0} ({Most(all, count => $"{count:N0}")})";
    }

    /// <summary>
    /// Lists the eight largest, while the totals beside it count everything.
    /// </summary>
    static string Most<T>(Dictionary<string, T> all, Func<T, string> write) =>
        string.Join(
            ", ",
            all.OrderByDescending(one => one.Value).Take(8).Select(one => $"{one.Key} {write(one.Value)}")
        );
}
