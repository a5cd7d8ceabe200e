/*
 * Supplies the visuals of an offer by id, with a fallback that does not return null, so its result
 * can be converted directly to an event config. That conversion carries over the id, message,
 * widget key and effect, while the icons and the timer colour are left behind.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The texts and icons of offers.</summary>
public sealed class OffersConfig
{
    public List<OfferConfig> Offers = [];

    /// <summary>Returns the entry of the offer, or the default one.</summary>
    public OfferConfig GetConfigOrDefault(string id)
    {
        // The second search runs only if the first fails, and it overwrites the null that the
        // first one left in config.
        if (TryGetOfferConfig(id, out var config) || TryGetOfferConfig("default", out config))
            return config;
        // Without a "default" entry, the caller gets a blank object whose OfferId is null, not the
        // requested id.
        return new();
    }

    public bool TryGetOfferConfig(string id, out OfferConfig config)
    {
        config = Offers.Find(entry => entry.OfferId == id);
        return config != null;
    }
}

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

    /// <summary>Lets widgets for timed events also show offers.</summary>
    public static implicit operator InGameEventConfig(OfferConfig offer) =>
        InGameEventConfig.ForOffer(
            offer.OfferId,
            offer.PromoPopupMessage,
            offer.ShortcutWidgetKey,
            offer.ShortcutWidgetFx
        );
}
