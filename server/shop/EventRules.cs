namespace Korvo.LocalServer;

using Korvo.Game.InGameEvents;

/// <summary>
/// What goes on for some days is the same for all players, and follows from the calendar alone. Only the first time it
/// is told a little later, because the client opens news at once: nobody comes for them, and a new level is celebrated
/// before what it opens.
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
        record.FinishDate = start + shown.Lasts - 1; // The last second belongs to the last day, the next one does not.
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

    /// <summary>When an event has begun; 0 for one that does not go on for this player now.</summary>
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

    /// <summary>One after the other. Who has gone meanwhile hears of it when he is back.</summary>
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

    /// <summary>Has the server look again when the next event begins or ends, because prices change then.</summary>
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

    /// <summary>How many per cent more gems the player gets for real money now.</summary>
    public static int MoreGems(this Turn turn) => Running(turn).Sum(now => now.Event.MoreGems);
}
