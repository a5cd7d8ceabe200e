namespace Korvo.Game.InGameEvents;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Settings.Content;

/// <summary>
/// An offer of the shop among the events. Its popup opens by itself now and then, as <see cref="ShowOfferLogic"/>
/// counts.
/// </summary>
public sealed class OfferInGameEvent : ClientInGameEvent
{
    readonly OfferSpecialEvent _record;
    readonly OfferConfig _offerConfig;
    readonly ShowOfferLogic _showOfferLogic;
    readonly ShopStorage _shopStorage;

    public OfferInGameEvent(
        OfferSpecialEvent record,
        bool isVisible,
        InGameEventContext context,
        ShowOfferLogic showOfferLogic,
        ShopStorage shopStorage
    )
        : base(record, isVisible, context)
    {
        _record = record;
        _showOfferLogic = showOfferLogic;
        _shopStorage = shopStorage;
        var looks = context.Looks.OffersConfig;
        if (!looks.TryGetOfferConfig(EventId, out _offerConfig))
            looks.TryGetOfferConfig("default", out _offerConfig);
        _offerConfig ??= new();
        EventConfig = _offerConfig;
        showOfferLogic.IncrementOrAddOffer(record.OfferUuiD, record.StartCounter);
    }

    public override string ShortcutIconName => _offerConfig.Icon;
    public string ShortcutKey => _offerConfig.ShortcutWidgetKey;
    public Color TimerColor => _offerConfig.TimerColor;
    public string TimerIcon => _offerConfig.WidgetTimerIcon;

    public override void UpdateTimestamps()
    {
        base.UpdateTimestamps();
        _endDate = OfferTime.EndOf(_startDate, _endDate);
    }

    public override bool IsNeedShowPopup() =>
        _showOfferLogic.IsNeedShowOffer(_record.OfferUuiD, _record.AllowAutoOpenCount, _record.ForceAutoOpenCount);

    public override void EventPromoWasShowed() => _showOfferLogic.OfferShowed(_record.OfferUuiD);

    public override void ShowPromo()
    {
        if (_shopStorage.Offers.Find(offer => offer.Uid == _record.OfferUuiD) is not { } found)
            return;
        _context.Cache.AddCacheData(UIConst.SELECTED_SHOP_OFFER, found);
        base.ShowPromo();
    }

    public new sealed class Factory : Factory<OfferSpecialEvent, bool, OfferInGameEvent>;
}

/// <summary>Two offers among the events, as one.</summary>
public sealed class DoubleOfferInGameEvent : ClientInGameEvent
{
    readonly DoubleOfferSpecialEvent _record;
    readonly DoubleOfferConfig _offerConfig;
    readonly ShowOfferLogic _showOfferLogic;
    readonly ShopStorage _shopStorage;

    public DoubleOfferInGameEvent(
        DoubleOfferSpecialEvent record,
        bool isVisible,
        InGameEventContext context,
        ShowOfferLogic showOfferLogic,
        ShopStorage shopStorage
    )
        : base(record, isVisible, context)
    {
        _record = record;
        _showOfferLogic = showOfferLogic;
        _shopStorage = shopStorage;
        var looks = context.Looks.DoubleOffersConfig;
        if (!looks.TryGetOfferConfig(EventId, out _offerConfig))
            looks.TryGetOfferConfig("default", out _offerConfig);
        _offerConfig ??= new();
        EventConfig = _offerConfig;
        showOfferLogic.IncrementOrAddOffer(record.EventId, record.StartCounter);
    }

    public override string ShortcutIconName => _offerConfig.ShortcutIcon;
    public Color TimerColor => _offerConfig.TimerColor;
    public string TimerIcon => _offerConfig.WidgetTimerIcon;

    public override void UpdateTimestamps()
    {
        base.UpdateTimestamps();
        _endDate = OfferTime.EndOf(_startDate, _endDate);
    }

    public override bool IsNeedShowPopup() =>
        _showOfferLogic.IsNeedShowOffer(_record.EventId, _record.AllowAutoOpenCount, _record.ForceAutoOpenCount);

    public override void EventPromoWasShowed() => _showOfferLogic.OfferShowed(_record.EventId);

    public override void ShowPromo()
    {
        if (_shopStorage.DoubleOffers.Find(pair => pair.OfferUID == _record.OfferUuiD) is not { } found)
            return;
        _context.Cache.AddCacheData(UIConst.SELECTED_SHOP_DOUBLE_OFFER_CACHE_NAME, found);
        base.ShowPromo();
    }

    public new sealed class Factory : Factory<DoubleOfferSpecialEvent, bool, DoubleOfferInGameEvent>;
}
