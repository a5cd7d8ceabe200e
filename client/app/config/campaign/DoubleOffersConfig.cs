namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The texts and icons of double offers.</summary>
public sealed class DoubleOffersConfig
{
    public List<DoubleOfferConfig> Offers = [];

    /// <summary>Returns the entry of the offer, or the default one.</summary>
    public DoubleOfferConfig GetConfigOrDefault(string id)
    {
        if (TryGetOfferConfig(id, out var config) || TryGetOfferConfig("default", out config))
            return config;
        return new();
    }

    public bool TryGetOfferConfig(string id, out DoubleOfferConfig config)
    {
        config = Offers.Find(entry => entry.OfferId == id);
        return config != null;
    }
}

/// <summary>The visuals of two offers that are shown together.</summary>
public sealed class DoubleOfferConfig : ConfigEntry
{
    public string OfferId;
    public string ShortcutWidgetKey;
    public ContentReference ShortcutWidgetFx;
    public string ShortcutIcon;
    public string PromoPopupMessage;

    [Unused]
    public string PromoBack;
    public ContentReference CharacterIcon;

    [Unused]
    public ContentReference TimerIcon;

    [Unused]
    public string WidgetTimerIcon;
    public Color TimerColor;

    [Unused]
    public ContentReference HeaderLeft;

    [Unused]
    public ContentReference RewardBackLeft;

    [Unused]
    public ContentReference HeaderRight;

    [Unused]
    public ContentReference RewardBackRight;

    /// <summary>Lets widgets for timed events also show offers.</summary>
    public static implicit operator InGameEventConfig(DoubleOfferConfig offer) =>
        InGameEventConfig.ForOffer(
            offer.OfferId,
            offer.PromoPopupMessage,
            offer.ShortcutWidgetKey,
            offer.ShortcutWidgetFx
        );
}
