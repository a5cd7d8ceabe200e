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

    public void UpdateEvents(List<InGameEventDto> events)
    {
        InGameEvents = events.FindAll(record => record.VisualId != PlatformEvent);
        Announce();
    }

    public void UpdateEvents(LegacyBattlePassDTO legacyBattlePass)
    {
        LegacyBattlePasses = legacyBattlePass.LegacyBattlePass;
        Announce();
    }

    void Announce() => uiMessenger.RaiseEvent(new UIMessage(UIEvents.UIEventsName.IN_GAME_EVENTS_UPDATED));
}
