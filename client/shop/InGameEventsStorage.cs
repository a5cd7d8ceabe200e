namespace Korvo.Game.InGameEvents;

using Korvo.Const;
using Korvo.UI;

/// <summary>The events that go on in the game. Two pushes tell of them, and each replaces its own kind only.</summary>
public sealed class InGameEventsStorage(UIMessenger uiMessenger)
{
    /// <summary>Such events take place on the web platform.</summary>
    const string PlatformEvent = "platform";

    public List<InGameEventDto> InGameEvents { get; private set; } = [];
    public List<LegacyBattlePassSpecialEvent> LegacyBattlePasses { get; private set; } = [];

    /// <summary>With all events that go on now.</summary>
    public event Action<List<InGameEventDto>> OnInGameEventsUpdated;
    /// <summary>With those that have ended.</summary>
    public event Action<List<InGameEventDto>> OnInGameEventsRemoved;

    public void UpdateEvents(List<InGameEventDto> events)
    {
        var ended = InGameEvents.FindAll(known => !events.Exists(record => record.EventId == known.EventId));
        InGameEvents = events.FindAll(record => record.VisualId != PlatformEvent);
        if (ended.Count > 0) OnInGameEventsRemoved?.Invoke(ended);
        Announce();
    }

    public void UpdateEvents(LegacyBattlePassDTO legacyBattlePass)
    {
        LegacyBattlePasses = legacyBattlePass.LegacyBattlePass;
        Announce();
    }

    void Announce()
    {
        OnInGameEventsUpdated?.Invoke([.. InGameEvents, .. LegacyBattlePasses ?? []]);
        uiMessenger.RaiseEvent(new UIMessage(UIEvents.UIEventsName.IN_GAME_EVENTS_UPDATED));
    }
}
