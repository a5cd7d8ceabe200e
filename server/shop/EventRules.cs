namespace Korvo.LocalServer;

using Korvo.Game.InGameEvents;

/// <summary>
/// Timed events, which start and end by the calendar and are the same for all players. A new event is announced to a
/// player some minutes after he arrives or reaches a level. The client opens the announcement at once, so an earlier
/// one would interrupt what he is looking at.
/// </summary>
static class EventRules
{
    static readonly TimeSpan AnnouncementDelay = TimeSpan.FromMinutes(2);

    /// <summary>The client recognises the banners of the web platform by this id.</summary>
    const string BannerVisualId = "platform";

    [View(RemoteEventName.in_game_events)]
    static List<InGameEventDto> GetEvents(Turn turn) =>
        [
            .. GetAnnouncedEvents(turn)
                .Where(running => running.Event.Kind != TimedEventKind.Pass)
                .Select(running => FillEventRecord(new InGameEventDto(), running.Event, running.Start)),
        ];

    [View(RemoteEventName.in_game_events_custom)]
    static LegacyBattlePassDTO GetBattlePasses(Turn turn) =>
        new()
        {
            LegacyBattlePass =
            [
                .. GetAnnouncedEvents(turn)
                    .Where(running => running.Event.Kind == TimedEventKind.Pass)
                    .Select(running =>
                        FillEventRecord(new LegacyBattlePassSpecialEvent(), running.Event, running.Start)
                    ),
            ],
        };

    static T FillEventRecord<T>(T record, TimedEvent timedEvent, long start)
        where T : InGameEventDto
    {
        record.EventId = timedEvent.Id;
        record.VisualId = timedEvent.Kind == TimedEventKind.Banner ? BannerVisualId : timedEvent.Id;
        record.MapRegionId = timedEvent.Region;
        record.StartDate = start;
        record.FinishDate = start + timedEvent.Lasts - 1; // the last second of the event
        record.SortOrder = timedEvent.SortOrder;
        return record;
    }

    static IEnumerable<(TimedEvent Event, long Start)> GetRunningEvents(Turn turn) =>
        from timedEvent in turn.Content.Tables.Shop.Events
        let start = turn.GetEventStartTime(timedEvent)
        where start > 0
        select (timedEvent, start);

    static IEnumerable<(TimedEvent Event, long Start)> GetAnnouncedEvents(Turn turn) =>
        GetRunningEvents(turn).Where(running => turn.Account.Shop.KnownEvents.Contains(running.Event.Id));

    /// <summary>When a running event has started; 0 if it is not running, or not open to this player.</summary>
    public static long GetEventStartTime(this Turn turn, TimedEvent timedEvent)
    {
        long start = GetLastStartTime(turn, timedEvent);
        bool isOpen = turn.UnixNow < start + timedEvent.Lasts && turn.Account.MeetsAll(timedEvent.Requirements);
        return isOpen ? start : 0;
    }

    static long GetLastStartTime(Turn turn, TimedEvent timedEvent)
    {
        int completeCycles = (turn.UnixNow - timedEvent.Begins) / timedEvent.Every;
        return timedEvent.Begins + completeCycles * (long)timedEvent.Every;
    }

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn)
    {
        ScheduleNextUpdate(turn);
        ScheduleAnnouncement(turn);
    }

    [EventHandler]
    static void OnLevelReached(Turn turn, LevelReached level) => ScheduleAnnouncement(turn);

    static TimedEvent? FindNewEvent(Turn turn) =>
        GetRunningEvents(turn)
            .Select(running => running.Event)
            .FirstOrDefault(timedEvent => !turn.Account.Shop.KnownEvents.Contains(timedEvent.Id));

    static void ScheduleAnnouncement(Turn turn)
    {
        if (FindNewEvent(turn) != null)
            turn.Schedule(turn.Now + AnnouncementDelay, AnnounceNextEvent);
    }

    /// <summary>Announces one new event, and the next one later. An offline player gets it after his return.</summary>
    [TimerHandler("event is told")]
    static void AnnounceNextEvent(Turn turn)
    {
        var newEvent = FindNewEvent(turn);
        if (newEvent == null || !turn.Server.Sessions.IsConnected(turn.Player))
            return;

        turn.Account.Shop.KnownEvents.Add(newEvent.Id);
        turn.Refresh(RemoteEventName.in_game_events, RemoteEventName.in_game_events_custom);
        ScheduleAnnouncement(turn);
    }

    [TimerHandler("events begin")]
    static void UpdateEvents(Turn turn)
    {
        turn.Refresh(
            RemoteEventName.in_game_events,
            RemoteEventName.in_game_events_custom,
            RemoteEventName.premium_store
        );
        turn.UpdateEventRegions();
        ScheduleNextUpdate(turn);
        ScheduleAnnouncement(turn);
    }

    /// <summary>Schedules an update for the next start or end of an event, because prices change then.</summary>
    static void ScheduleNextUpdate(Turn turn)
    {
        var events = turn.Content.Tables.Shop.Events;
        var nextStarts = events.Select(timedEvent => GetLastStartTime(turn, timedEvent) + timedEvent.Every);
        var ends = events.Select(timedEvent => GetLastStartTime(turn, timedEvent) + timedEvent.Lasts);
        var changeTimes = nextStarts.Concat(ends).Where(time => time > turn.UnixNow).ToList();
        if (changeTimes.Count > 0)
            turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(changeTimes.Min()), UpdateEvents);
    }

    /// <summary>The bonus on gems that are bought for real money now.</summary>
    public static int GetGemBonusPercent(this Turn turn) =>
        GetRunningEvents(turn).Sum(running => running.Event.MoreGems);
}
