namespace Korvo.Game.InGameEvents;

using Korvo.Game.Shop.Items;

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
        // Earlier than the real end, so that nobody pays for an offer that no longer exists.
        _endDate = OfferTime.GetDisplayedEnd(_startDate, _endDate);
    }

    public override bool IsNeedShowPopup() =>
        _showOfferLogic.IsNeedShowOffer(_offerKey, _record.AllowAutoOpenCount, _record.ForceAutoOpenCount);

    public override void EventPromoWasShowed() => _showOfferLogic.OfferShowed(_offerKey);
}
