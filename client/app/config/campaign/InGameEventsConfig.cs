namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The texts and icons of timed events.</summary>
public sealed class InGameEventsConfig
{
    public List<InGameEventConfig> InGameEvents = [];

    /// <summary>Returns the entry of the event, or the default one.</summary>
    public InGameEventConfig GetConfigOrDefault(string id)
    {
        if (TryGetEventConfig(id, out var config) || TryGetEventConfig("default", out config))
            return config;
        return new();
    }

    public bool TryGetEventConfig(string id, out InGameEventConfig config)
    {
        config = InGameEvents.Find(entry => entry.EventId == id);
        return config != null;
    }
}

public sealed class InGameEventConfig : ConfigEntry
{
    public string EventId;
    public string ActivityName;
    public string ShortcutWidgetKey;
    public string ShortcutIcon;

    /// <summary>The currency that the player earns in the event's battles; null if there is none.</summary>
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
