namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>How timed events are announced.</summary>
public sealed class InGameEventsConfig
{
    public List<InGameEventConfig> InGameEvents = [];

    /// <summary>The entry for the event or, if it has none of its own, the one for all others.</summary>
    public InGameEventConfig LookOf(string id) =>
        TryGetEventConfig(id, out var own) || TryGetEventConfig("default", out own) ? own : new();

    public bool TryGetEventConfig(string id, out InGameEventConfig config)
    {
        config = InGameEvents.Find(entry => entry.EventId == id);
        return config != null;
    }
}

/// <summary>The announcement of one event.</summary>
public sealed class InGameEventConfig : ConfigEntry
{
    public string EventId;
    public string ActivityName;
    public string ShortcutWidgetKey;
    public string ShortcutIcon;

    /// <summary>The currency that its battles give; null if there are none.</summary>
    public string Money;
    public string DateLocalizationKey;
    public string PromoPopupMessage;
    public ContentReference ActivityImage;

    [Unused]
    public ContentReference ActivityParallax;
    public ContentReference ShortcutFx;

    public static InGameEventConfig ForOffer(string id, string message, string widgetKey, ContentReference effect) =>
        new()
        {
            EventId = id,
            PromoPopupMessage = message,
            ShortcutWidgetKey = widgetKey,
            ShortcutFx = effect,
        };
}
