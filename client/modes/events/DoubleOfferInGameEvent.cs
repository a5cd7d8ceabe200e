namespace Korvo.Game.InGameEvents;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Settings.Content;

/// <summary>Two offers as one event.</summary>
public sealed class DoubleOfferInGameEvent : BaseOfferInGameEvent
{
    readonly string _pairId;
    readonly DoubleOfferConfig _offerConfig;
    readonly ShopStorage _shopStorage;

    public DoubleOfferInGameEvent(
        DoubleOfferSpecialEvent record,
        bool isVisible,
        InGameEventContext context,
        ShowOfferLogic showOfferLogic,
        ShopStorage shopStorage
    )
        : base(record, record.EventId, isVisible, context, showOfferLogic)
    {
        _pairId = record.OfferUuiD; // In this record, it is the id of the pair.
        _shopStorage = shopStorage;
        _offerConfig = context.Configs.DoubleOffersConfig.GetConfigOrDefault(EventId);
        EventConfig = _offerConfig; // Converts the row. The result has no icon.
    }

    public override string ShortcutIconName => _offerConfig.ShortcutIcon;
    public Color TimerColor => _offerConfig.TimerColor;

    [Unused]
    public string TimerIcon => _offerConfig.WidgetTimerIcon;

    public override void ShowPromo()
    {
        var found = _shopStorage.DoubleOffers.Find(pair => pair.OfferUID == _pairId);
        if (found == null)
            return; // The shop has just removed it, and will also remove this event.

        _context.Cache.AddCacheData(UIConst.SELECTED_SHOP_DOUBLE_OFFER_CACHE_NAME, found);
        base.ShowPromo();
    }

    public new sealed class Factory : Factory<DoubleOfferSpecialEvent, bool, DoubleOfferInGameEvent>;
}
