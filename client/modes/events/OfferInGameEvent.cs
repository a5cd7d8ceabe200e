namespace Korvo.Game.InGameEvents;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Settings.Content;

/// <summary>
/// A shop offer as an event. <see cref="ShowOfferLogic"/> decides when its popup opens automatically.
/// </summary>
public abstract class BaseOfferInGameEvent : ClientInGameEvent
{
    readonly BaseOfferSpecialEvent _record;
    readonly string _offerKey;
    readonly ShowOfferLogic _showOfferLogic;

    /// <param name="offerKey">The key of this offer in <see cref="ShowOfferLogic"/>.</param>
    protected BaseOfferInGameEvent(
        BaseOfferSpecialEvent record,
        string offerKey,
        bool isVisible,
        InGameEventContext context,
        ShowOfferLogic showOfferLogic
    )
        : base(record, isVisible, context)
    {
        _record = record;
        _offerKey = offerKey;
        _showOfferLogic = showOfferLogic;

        // Counts this game start. When the event is created again later, the call has no effect.
        showOfferLogic.IncrementOrAddOffer(offerKey, record.StartCounter);
    }

    public override void UpdateTimestamps()
    {
        base.UpdateTimestamps();
        _endDate = OfferTime.GetDisplayedEnd(_startDate, _endDate);
    }

    public override bool IsNeedShowPopup() =>
        _showOfferLogic.IsNeedShowOffer(_offerKey, _record.AllowAutoOpenCount, _record.ForceAutoOpenCount);

    public override void EventPromoWasShowed() => _showOfferLogic.OfferShowed(_offerKey);
}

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
        _offerConfig = context.Configs.OffersConfig.GetConfigOrDefault(EventId);
        EventConfig = _offerConfig;
    }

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
            return; // The shop no longer has it.

        _context.Cache.AddCacheData(UIConst.SELECTED_SHOP_OFFER, found);
        base.ShowPromo();
    }

    public new sealed class Factory : Factory<OfferSpecialEvent, bool, OfferInGameEvent>;
}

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
        EventConfig = _offerConfig;
    }

    public override string ShortcutIconName => _offerConfig.ShortcutIcon;
    public Color TimerColor => _offerConfig.TimerColor;

    [Unused]
    public string TimerIcon => _offerConfig.WidgetTimerIcon;

    public override void ShowPromo()
    {
        var found = _shopStorage.DoubleOffers.Find(pair => pair.OfferUID == _pairId);
        if (found == null)
            return; // The shop no longer has it.

        _context.Cache.AddCacheData(UIConst.SELECTED_SHOP_DOUBLE_OFFER_CACHE_NAME, found);
        base.ShowPromo();
    }

    public new sealed class Factory : Factory<DoubleOfferSpecialEvent, bool, DoubleOfferInGameEvent>;
}
