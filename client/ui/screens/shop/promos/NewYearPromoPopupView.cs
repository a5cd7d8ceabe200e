namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.InGameEvents;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Announces an event that has a region of the map to itself, and a tab of the shop.</summary>
public sealed class NewYearPromoPopupView : ShopPromoPopupView
{
    CampaignStorage _campaignStorage;
    CacheDataController _cacheDataController;

    [Inject] void Construct(CampaignStorage campaignStorage, CacheDataController cache) => (_campaignStorage, _cacheDataController) = (campaignStorage, cache);

    BaseInGameEvent Promoted => _cacheDataController.GetData<BaseInGameEvent>(UIConst.SELECTED_IN_GAME_EVENT_CACHE_NAME);

    public override void PrepareShow()
    {
        base.PrepareShow();
        Listen(IN_GAME_EVENTS_UPDATED, LeaveWithTheEvent);
    }

    void LeaveWithTheEvent()
    {
        if (Promoted is not { TimeLeft: > 0 }) Raise(GO_TO_HOME_SCREEN);
    }

    public void GoToShop()
    {
        Raise(NEED_GO_TO_SHOP);
        // Without its tab the shop opens where it likes.
        _shopStorage.SelectedMainCategory = _shopStorage.GetMainCategory(UIConst.SHOP_CATEGORY_EVENT_ID);
        GameEventMessage.SendBack(Object);
    }

    public void GoToMap()
    {
        if (Promoted is not { } shown) return;
        _campaignStorage.SelectMissionByDefaultWithConcreteType(typeof(InGameEventActivity), shown.MapRegionId);
        Raise(SHOW_MAP_SCREEN_NODE);
    }
}
