namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.InGameEvents;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Announces an event that has to do with the shop, and goes when that is over.</summary>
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
        Listen(IN_GAME_EVENTS_UPDATED, LeaveWithTheEvent);
    }

    void LeaveWithTheEvent()
    {
        if (Promoted is not { TimeLeft: > 0 })
            Raise(GO_TO_HOME_SCREEN);
    }
}
