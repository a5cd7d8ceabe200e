namespace Korvo.LocalServer;

using Korvo.Game.InGameEvents;

/// <summary>
/// Timed events, which start and end by the calendar and are the same for all players. A new event is announced to a
/// player some minutes after he arrives or reaches a level. The client opens the announcement at once, so it must not
/// interrupt what he sees then.
/// </summary>
static class EventRules
{
    static readonly TimeSpan BeforeNews = TimeSpan.FromMinutes(2);

    [View(RemoteEventName.in_game_events)]
    static List<InGameEventDto> Events(Turn turn) =>
        [
            .. Told(turn)
                .Where(now => now.Event.Kind != TimedEventKind.Pass)
                .Select(now => Describe(new InGameEventDto(), now.Event, now.Start)),
        ];

    [View(RemoteEventName.in_game_events_custom)]
    static LegacyBattlePassDTO Passes(Turn turn) =>
        new()
        {
            LegacyBattlePass =
            [
                .. Told(turn)
                    .Where(now => now.Event.Kind == TimedEventKind.Pass)
                    .Select(now => Describe(new LegacyBattlePassSpecialEvent(), now.Event, now.Start)),
            ],
        };

    static T Describe<T>(T record, TimedEvent shown, long start)
        where T : InGameEventDto
    {
        record.EventId = shown.Id;
        record.VisualId = shown.Kind == TimedEventKind.Banner ? "platform" : shown.Id;
        record.MapRegionId = shown.Region;
        record.StartDate = start;
        record.FinishDate = start + shown.Lasts - 1; // the last second of the event
        record.SortOrder = shown.SortOrder;
        return record;
    }

    static IEnumerable<(TimedEvent Event, long Start)> Running(Turn turn) =>
        from shown in turn.Content.Rules.Shop.Events
        let start = turn.BeganAt(shown)
        where start > 0
        select (shown, start);

    static IEnumerable<(TimedEvent Event, long Start)> Told(Turn turn) =>
        Running(turn).Where(now => turn.Account.Shop.KnownEvents.Contains(now.Event.Id));

    /// <summary>When a running event has started; 0 if it is not running, or not open to this player.</summary>
    public static long BeganAt(this Turn turn, TimedEvent shown)
    {
        long start = LastStart(turn, shown);
        bool goesOn = turn.UnixNow < start + shown.Lasts && turn.Account.MeetsAll(shown.Requirements);
        return goesOn ? start : 0;
    }

    static long LastStart(Turn turn, TimedEvent shown) =>
        (turn.UnixNow - shown.Begins) / shown.Every * (long)shown.Every + shown.Begins;

    [EventHandler]
    static void LookIn(Turn turn, PlayerArrived arrived)
    {
        WaitForNext(turn);
        KeepNews(turn);
    }

    [EventHandler]
    static void Grown(Turn turn, LevelReached level) => KeepNews(turn);

    static TimedEvent? NewsFor(Turn turn) =>
        Running(turn)
            .Select(now => now.Event)
            .FirstOrDefault(shown => !turn.Account.Shop.KnownEvents.Contains(shown.Id));

    static void KeepNews(Turn turn)
    {
        if (NewsFor(turn) != null)
            turn.Schedule(turn.Now + BeforeNews, Tell);
    }

    /// <summary>Announces one new event, and the next one later. An offline player gets it after his return.</summary>
    [TimerHandler("event is told")]
    static void Tell(Turn turn)
    {
        if (NewsFor(turn) is not { } news || !turn.Server.Sessions.IsPlaying(turn.Player))
            return;
        turn.Account.Shop.KnownEvents.Add(news.Id);
        turn.Refresh(RemoteEventName.in_game_events, RemoteEventName.in_game_events_custom);
        KeepNews(turn);
    }

    [TimerHandler("events begin")]
    static void Begin(Turn turn)
    {
        turn.Refresh(
            RemoteEventName.in_game_events,
            RemoteEventName.in_game_events_custom,
            RemoteEventName.premium_store
        );
        turn.FollowEvents();
        WaitForNext(turn);
        KeepNews(turn);
    }

    /// <summary>Schedules an update for the next start or end of an event, because prices change then.</summary>
    static void WaitForNext(Turn turn)
    {
        var changes = turn
            .Content.Rules.Shop.Events.SelectMany(shown =>
                new[] { LastStart(turn, shown) + shown.Every, LastStart(turn, shown) + shown.Lasts }
            )
            .Where(time => time > turn.UnixNow)
            .ToList();
        if (changes.Count > 0)
            turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(changes.Min()), Begin);
    }

    /// <summary>The bonus on gems that are bought for real money now.</summary>
    public static int MoreGems(this Turn turn) => Running(turn).Sum(now => now.Event.MoreGems);
}
