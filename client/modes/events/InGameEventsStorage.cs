namespace Korvo.Game.InGameEvents;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Logging;
using Korvo.PlatformEventService;
using Korvo.UI;

/// <summary>
/// All that goes on for a time: the server's events, old battle passes, the shop's offers, and the banners of the web
/// platform. The events are made anew after every change, sorted, and the first four can be seen.
/// </summary>
[DataRoot("InGameEventsStorage")]
public sealed class InGameEventsStorage : IDisposable
{
    const int MostVisible = 4;

    readonly List<InGameEventDto> _inGameEventDtos = [];
    readonly List<InGameEventDto> _legacyBattlePassDtos = [];
    readonly InGameEventFactory _eventFactory;
    readonly UIMessenger _uiMessenger;
    readonly GameMessenger _gameMessenger;
    readonly PlatformEventController _platformEventController;
    readonly IDisposable _platformEvents;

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
        gameMessenger.Subscribe<ServerTimeUpdate>(UpdateTimes);
        gameMessenger.Subscribe<EventEndedSignal>(EndEvent);
        _platformEvents = platformEventController.CurrentEvents.OnlySubscribe(_ => Publish());
    }

    /// <summary>With all events after every change.</summary>
    public event Action<List<BaseInGameEvent>> OnInGameEventsUpdated;

    /// <summary>With those that have left the list.</summary>
    public event Action<List<BaseInGameEvent>> OnInGameEventsRemoved;

    public List<BaseInGameEvent> AllInGameEvents { get; private set; } = [];
    public List<BaseInGameEvent> InGameEvents { get; } = [];
    public List<BaseInGameEvent> LegacyBattlePasses { get; } = [];
    public List<BaseInGameEvent> EventsWithShortcut => AllInGameEvents.FindAll(shown => shown.IsHaveShortcut);

    public void Dispose()
    {
        _gameMessenger.Unsubscribe<ServerTimeUpdate>(UpdateTimes);
        _gameMessenger.Unsubscribe<EventEndedSignal>(EndEvent);
        _platformEvents.Dispose();
    }

    /// <summary>The server tells of events, but not of their end: that comes by the clock.</summary>
    public void UpdateEvents(List<InGameEventDto> records)
    {
        var banners = records.FindAll(record => record.VisualId == UIConst.PLATFORM_EVENT_NAME);
        if (banners.Count > 0)
            _platformEventController.UpdateEvents(banners);
        var others = records.Except(banners).ToList();
        if (others.Count == 0)
            return;

        var removed = InGameEvents.FindAll(known => !others.Exists(record => record.EventId == known.EventId));
        Take(others, _inGameEventDtos);
        Publish(removed);
    }

    /// <summary>Here the list is whole: what it lacks is over.</summary>
    public void UpdateEvents(LegacyBattlePassDTO passes)
    {
        var removed = LegacyBattlePasses.FindAll(known =>
            !passes.LegacyBattlePass.Exists(record => record.EventId == known.EventId)
        );
        foreach (var pass in removed)
            _legacyBattlePassDtos.RemoveAll(held => held.EventId == pass.EventId);
        Take(passes.LegacyBattlePass, _legacyBattlePassDtos);
        Publish(removed);
    }

    /// <summary>
    /// What comes round again takes the place of its last time, whose end nobody may have seen: only windows that show it
    /// watch the clock.
    /// </summary>
    static void Take(IEnumerable<InGameEventDto> records, List<InGameEventDto> held)
    {
        foreach (var record in records)
            if (held.FindIndex(known => known.EventId == record.EventId) is >= 0 and var place)
                held[place] = held[place].FinishDate == record.FinishDate ? held[place] : record;
            else
                held.Add(record);
    }

    /// <summary>Takes the place of the one with the same id.</summary>
    public void UpdateCustomEvent(InGameEventDto record)
    {
        var previous = InGameEvents.FindAll(known => known.EventId == record.EventId).Take(1).ToList();
        _inGameEventDtos.RemoveAll(held => held.EventId == record.EventId);
        _inGameEventDtos.Add(record);
        Publish(previous);
    }

    public void RemoveCustomEvent(string eventId)
    {
        var previous = InGameEvents.FindAll(known => known.EventId == eventId).Take(1).ToList();
        _inGameEventDtos.RemoveAll(held => held.EventId == eventId);
        Publish(previous);
    }

    /// <summary>The event's own record goes: others may share its look or its id.</summary>
    void EndEvent(EventEndedSignal signal)
    {
        if (signal.Event is not { } ended)
            return;
        if (ended is PlatformInGameEvent banner)
            _platformEventController.End(banner);
        else if (ended is LegacyBattlePassInGameEvent)
            _legacyBattlePassDtos.Remove(ended.ServerData);
        else
            _inGameEventDtos.Remove(ended.ServerData);
        Publish([ended]);
    }

    void UpdateTimes(ServerTimeUpdate signal)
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

    void Publish(List<BaseInGameEvent> removed = null)
    {
        AllInGameEvents = GenerateEvents();
        if (removed is { Count: > 0 })
            OnInGameEventsRemoved?.Invoke(removed);
        OnInGameEventsUpdated?.Invoke(AllInGameEvents);
        _uiMessenger.Raise(UIEvents.UIEventsName.IN_GAME_EVENTS_UPDATED);
    }

    /// <summary>
    /// Which ones can be seen is decided before they are sorted. Banners beyond that number are left out.
    /// </summary>
    List<BaseInGameEvent> GenerateEvents()
    {
        InGameEvents.Clear();
        LegacyBattlePasses.Clear();
        InGameEvents.AddRange(_inGameEventDtos.Select((record, i) => _eventFactory.Create(record, i < MostVisible)));
        InGameEvents.AddRange(
            _platformEventController.CurrentEvents.Value.Take(Math.Max(0, MostVisible - InGameEvents.Count)).ToList()
        );
        int others = InGameEvents.Count;
        LegacyBattlePasses.AddRange(
            _legacyBattlePassDtos.Select((record, i) => _eventFactory.Create(record, others + i < MostVisible))
        );
        return [.. InGameEvents.Concat(LegacyBattlePasses).Order()];
    }
}
