namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.InGameEvents;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Announces an event in the shop. It closes when the event ends.</summary>
public abstract class EventPromoPopupView : ShopPromoPopupView
{
    CacheDataController _cacheDataController;

    [Inject]
    void Construct(CacheDataController cache) => _cacheDataController = cache;

    protected BaseInGameEvent Promoted =>
        _cacheDataController.GetData<BaseInGameEvent>(UIConst.SELECTED_IN_GAME_EVENT_CACHE_NAME);

    public override void PrepareShow()
    {
        base.PrepareShow();
        Subscribe(IN_GAME_EVENTS_UPDATED, LeaveIfEventEnded);
    }

    protected override void OnTransitionEnd()
    {
        base.OnTransitionEnd();
        LeaveIfEventEnded();
    }

    /// <summary>Returns to the town if the event has ended and no other window covers this popup.</summary>
    void LeaveIfEventEnded()
    {
        if (!IsCovered && Promoted is { TimeLeft: <= 0 })
            Raise(GO_TO_HOME_SCREEN);
    }
}
