namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>How offers look.</summary>
public sealed class OffersConfig
{
    public List<OfferConfig> Offers = [];

    /// <summary>The entry for the offer or, if it has none of its own, the one for all others.</summary>
    public OfferConfig LookOf(string id) =>
        TryGetOfferConfig(id, out var own) || TryGetOfferConfig("default", out own) ? own : new();

    public bool TryGetOfferConfig(string id, out OfferConfig config)
    {
        config = Offers.Find(entry => entry.OfferId == id);
        return config != null;
    }
}

/// <summary>The look of one offer.</summary>
public sealed class OfferConfig : ConfigEntry
{
    public string OfferId;
    public string ShortcutWidgetKey;
    public ContentReference ShortcutWidgetFx;
    public string PromoPopupMessage;

    [Unused]
    public string PromoBack;
    public string Icon;

    [Unused]
    public ContentReference HeaderIcon;
    public ContentReference CharacterIcon;

    [Unused]
    public ContentReference TimerIcon;

    [Unused]
    public bool IsUsingPriceLocalization;

    [Unused]
    public string WidgetTimerIcon;
    public Color TimerColor;

    /// <summary>The widgets of events show offers too.</summary>
    public static implicit operator InGameEventConfig(OfferConfig offer) =>
        InGameEventConfig.ForOffer(
            offer.OfferId,
            offer.PromoPopupMessage,
            offer.ShortcutWidgetKey,
            offer.ShortcutWidgetFx
        );
}
