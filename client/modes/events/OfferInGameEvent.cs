/*
 * Ties a shop offer to its event: the config row, found once by EventId, gives the look, while
 * ShowPromo searches the shop's current offers by uid at each call and hands the match on through
 * the cache.
 */
namespace Korvo.Game.InGameEvents;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Settings.Content;

/// <summary>A single offer as an event.</summary>
public sealed class OfferInGameEvent : BaseOfferInGameEvent
{
    readonly string _offerId;
    readonly OfferConfig _offerConfig;
    readonly ShopStorage _shopStorage;

    public OfferInGameEvent(
        OfferSpecialEvent record,
        bool isVisible,
        InGameEventContext context,
        ShowOfferLogic showOfferLogic,
        ShopStorage shopStorage
    )
        : base(record, record.OfferUuiD, isVisible, context, showOfferLogic)
    {
        _offerId = record.OfferUuiD;
        _shopStorage = shopStorage;
        // EventId is the offer's VisualId, not its uid, so this key finds the row but not the shop
        // item.
        _offerConfig = context.Configs.OffersConfig.GetConfigOrDefault(EventId);
        EventConfig = _offerConfig; // Converts the row. The result has no icon.
    }

    /// <summary>
    /// Read from the offer's own row, since the converted EventConfig lacks it.
    /// </summary>
    public override string ShortcutIconName => _offerConfig.Icon;

    [Unused]
    public string ShortcutKey => _offerConfig.ShortcutWidgetKey;
    public Color TimerColor => _offerConfig.TimerColor;

    [Unused]
    public string TimerIcon => _offerConfig.WidgetTimerIcon;

    public override void ShowPromo()
    {
        var found = _shopStorage.Offers.Find(offer => offer.Uid == _offerId);
        if (found == null)
            return; // The shop has just removed it, and will also remove this event.

        // Must come before the base call, so that whatever it opens can already find the offer in
        // the cache.
        _context.Cache.AddCacheData(UIConst.SELECTED_SHOP_OFFER, found);
        base.ShowPromo();
    }

    public new sealed class Factory : Factory<OfferSpecialEvent, bool, OfferInGameEvent>;
}
