namespace Korvo.LocalServer;

using Korvo.Game.InGameEvents;

/// <summary>What goes on for some days is the same for all players, and follows from the calendar alone.</summary>
static class EventRules
{
    [View(RemoteEventName.in_game_events)]
    static List<InGameEventDto> Events(Turn turn) =>
        [
            .. Running(turn)
                .Where(now => now.Event.Kind != TimedEventKind.Pass)
                .Select(now => Describe(new InGameEventDto(), now.Event, now.Start)),
        ];

    [View(RemoteEventName.in_game_events_custom)]
    static LegacyBattlePassDTO Passes(Turn turn) =>
        new()
        {
            LegacyBattlePass =
            [
                .. Running(turn)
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
        record.FinishDate = start + shown.Lasts;
        record.SortOrder = shown.SortOrder;
        return record;
    }

    static IEnumerable<(TimedEvent Event, long Start)> Running(Turn turn) =>
        from shown in turn.Content.Rules.Shop.Events
        let start = turn.BeganAt(shown)
        where start > 0
        select (shown, start);

    /// <summary>When an event has begun; 0 for one that does not go on for this player now.</summary>
    public static long BeganAt(this Turn turn, TimedEvent shown)
    {
        long start = LastStart(turn, shown);
        bool goesOn = turn.UnixNow < start + shown.Lasts && turn.Account.MeetsAll(shown.Requirements);
        return goesOn ? start : 0;
    }

    static long LastStart(Turn turn, TimedEvent shown) =>
        (turn.UnixNow - shown.Begins) / shown.Every * (long)shown.Every + shown.Begins;

    [Hears]
    static void LookIn(Turn turn, Arrived arrived) => WaitForNext(turn);

    [Hears]
    static void Grown(Turn turn, LevelReached level) =>
        turn.Refresh(RemoteEventName.in_game_events, RemoteEventName.in_game_events_custom);

    [Due("events begin")]
    static void Begin(Turn turn)
    {
        turn.Refresh(
            RemoteEventName.in_game_events,
            RemoteEventName.in_game_events_custom,
            RemoteEventName.premium_store
        );
        turn.FollowEvents();
        WaitForNext(turn);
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
            turn.At(DateTimeOffset.FromUnixTimeSeconds(changes.Min()), Begin);
    }

    /// <summary>How many per cent more gems the player gets for real money now.</summary>
    public static int MoreGems(this Turn turn) => Running(turn).Sum(now => now.Event.MoreGems);
}
