namespace Korvo.Game.InGameEvents;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Logging;
using Korvo.PlatformEventService;
using Korvo.UI;

/// <summary>
/// All timed events: those of the server, old battle passes, the shop's offers, and the banners of the web platform.
/// After every change, the event objects are created again and sorted.
/// </summary>
[DataRoot("InGameEventsStorage")]
public sealed class InGameEventsStorage : IDisposable
{
    const int MaxVisibleEvents = 4;

    readonly List<InGameEventDto> _inGameEventDtos = [];
    readonly List<InGameEventDto> _legacyBattlePassDtos = [];
    readonly InGameEventFactory _eventFactory;
    readonly UIMessenger _uiMessenger;
    readonly GameMessenger _gameMessenger;
    readonly PlatformEventController _platformEventController;
    readonly IDisposable _bannerSubscription;

    public InGameEventsStorage(
        InGameEventFactory eventFactory,
        UIMessenger uiMessenger,
        GameMessenger gameMessenger,
        PlatformEventController platformEventController
    )
    {
        _eventFactory = eventFactory;
        _uiMessenger = uiMessenger;
        _gameMessenger = gameMessenger;
        _platformEventController = platformEventController;
        gameMessenger.Subscribe<ServerTimeUpdate>(OnServerTimeUpdated);
        gameMessenger.Subscribe<EventEndedSignal>(OnEventEnded);
        _bannerSubscription = platformEventController.CurrentEvents.OnlySubscribe(_ => RebuildEvents());
    }

    /// <summary>Raised after every change, with all events.</summary>
    public event Action<List<BaseInGameEvent>> OnInGameEventsUpdated;

    /// <summary>
    /// Raised with events that have ended or been replaced, or that are missing in the server's new list. That list never
    /// contains offers and banners, so look in <see cref="AllInGameEvents"/> to find out which events are really gone.
    /// </summary>
    public event Action<List<BaseInGameEvent>> OnInGameEventsRemoved;

    public List<BaseInGameEvent> AllInGameEvents { get; private set; } = [];
    public List<BaseInGameEvent> InGameEvents { get; } = [];
    public List<BaseInGameEvent> LegacyBattlePasses { get; } = [];
    public List<BaseInGameEvent> EventsWithShortcut => AllInGameEvents.FindAll(shown => shown.IsHaveShortcut);

    public void Dispose()
    {
        _gameMessenger.Unsubscribe<ServerTimeUpdate>(OnServerTimeUpdated);
        _gameMessenger.Unsubscribe<EventEndedSignal>(OnEventEnded);
        _bannerSubscription.Dispose();
    }

    /// <summary>
    /// Adds new events, and updates those that have started again. Events that are missing in the list stay until their
    /// countdown in a window reports their end.
    /// </summary>
    public void UpdateEvents(List<InGameEventDto> records)
    {
        var banners = records.FindAll(record => record.VisualId == UIConst.PLATFORM_EVENT_NAME);
        if (banners.Count > 0) // Without any, the current ones stay until their countdowns end.
            _platformEventController.UpdateEvents(banners);

        var others = records.Except(banners).ToList();
        if (others.Count == 0)
            return;

        var missing = InGameEvents.FindAll(known => !Contains(others, known));
        MergeRecords(others, _inGameEventDtos);
        RebuildEvents(reportedAsRemoved: missing);
    }

    /// <summary>Updates the battle passes. Passes that are missing in the record have ended, and are removed.</summary>
    public void UpdateEvents(LegacyBattlePassDTO passes)
    {
        var ended = LegacyBattlePasses.FindAll(known => !Contains(passes.LegacyBattlePass, known));
        foreach (var pass in ended)
            _legacyBattlePassDtos.RemoveAll(record => record.EventId == pass.EventId);
        MergeRecords(passes.LegacyBattlePass, _legacyBattlePassDtos);
        RebuildEvents(reportedAsRemoved: ended);
    }

    /// <summary>
    /// Compares the ids of the records with the <see cref="BaseInGameEvent.EventId"/>. So an event with another VisualId
    /// is always missing.
    /// </summary>
    static bool Contains(IEnumerable<InGameEventDto> records, BaseInGameEvent known) =>
        records.Any(record => record.EventId == known.EventId);

    /// <summary>
    /// Adds new records, and replaces the records of events that have started again. Such an event is still in the list
    /// if no window has shown the end of its countdown.
    /// </summary>
    static void MergeRecords(IEnumerable<InGameEventDto> records, List<InGameEventDto> knownRecords)
    {
        foreach (var record in records)
        {
            int index = knownRecords.FindIndex(known => known.EventId == record.EventId);
            if (index < 0)
            {
                knownRecords.Add(record);
                continue;
            }

            bool hasStartedAgain = knownRecords[index].FinishDate != record.FinishDate;
            if (hasStartedAgain)
                knownRecords[index] = record;
        }
    }

    /// <summary>Adds the record of an offer. If there is already a record with this id, replaces it.</summary>
    public void UpdateCustomEvent(InGameEventDto record)
    {
        var replaced = FindEvents(record.EventId);
        _inGameEventDtos.RemoveAll(known => known.EventId == record.EventId);
        _inGameEventDtos.Add(record);
        RebuildEvents(reportedAsRemoved: replaced);
    }

    /// <summary>Removes the record of an offer.</summary>
    public void RemoveCustomEvent(string eventId)
    {
        var removed = FindEvents(eventId);
        _inGameEventDtos.RemoveAll(known => known.EventId == eventId);
        RebuildEvents(reportedAsRemoved: removed);
    }

    /// <summary>Returns the first event that is shown under this id, or an empty list.</summary>
    List<BaseInGameEvent> FindEvents(string eventId) =>
        InGameEvents.Find(known => known.EventId == eventId) is { } found ? [found] : [];

    void OnEventEnded(EventEndedSignal signal)
    {
        var ended = signal.Event;
        if (ended == null)
            return;

        if (ended is PlatformInGameEvent banner)
            _platformEventController.End(banner);
        else if (ended is LegacyBattlePassInGameEvent)
            _legacyBattlePassDtos.Remove(ended.ServerData);
        else
            _inGameEventDtos.Remove(ended.ServerData);
        RebuildEvents(reportedAsRemoved: [ended]);
    }

    void OnServerTimeUpdated(ServerTimeUpdate signal)
    {
        try
        {
            foreach (var known in AllInGameEvents)
                known.UpdateTimestamps();
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.REMOTE, $"Events time update exception: {e}");
        }
    }

    /// <summary>Creates all events again from their records, and reports the changes.</summary>
    void RebuildEvents(List<BaseInGameEvent> reportedAsRemoved = null)
    {
        AllInGameEvents = GenerateEvents();
        if (reportedAsRemoved is { Count: > 0 })
            OnInGameEventsRemoved?.Invoke(reportedAsRemoved);
        OnInGameEventsUpdated?.Invoke(AllInGameEvents);
        _uiMessenger.Raise(UIEvents.UIEventsName.IN_GAME_EVENTS_UPDATED);
    }

    /// <summary>
    /// Creates and sorts the events. The town has room for four shortcuts, which the events that were added first get,
    /// whatever their SortOrder. Banners without room are left out.
    /// </summary>
    List<BaseInGameEvent> GenerateEvents()
    {
        InGameEvents.Clear();
        LegacyBattlePasses.Clear();

        InGameEvents.AddRange(
            _inGameEventDtos.Select((record, i) => _eventFactory.Create(record, i < MaxVisibleEvents))
        );
        int roomForBanners = Math.Max(0, MaxVisibleEvents - InGameEvents.Count);
        InGameEvents.AddRange(_platformEventController.CurrentEvents.Value.Take(roomForBanners));

        int count = InGameEvents.Count;
        LegacyBattlePasses.AddRange(
            _legacyBattlePassDtos.Select((record, i) => _eventFactory.Create(record, count + i < MaxVisibleEvents))
        );
        return [.. InGameEvents.Concat(LegacyBattlePasses).Order()];
    }
}
