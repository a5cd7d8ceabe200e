namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Announces an event with its own region on the map and its own tab in the shop.</summary>
public sealed class NewYearPromoPopupView : EventPromoPopupView
{
    CampaignStorage _campaignStorage;

    [Inject]
    void Construct(CampaignStorage campaignStorage) => _campaignStorage = campaignStorage;

    public void GoToShop()
    {
        Raise(NEED_GO_TO_SHOP); // The screen below opens the shop when this popup has closed.
        // If the event has no tab in the shop, the default tab opens.
        _shopStorage.SelectedMainCategory = _shopStorage.GetMainCategory(UIConst.SHOP_CATEGORY_EVENT_ID);
        GameEventMessage.SendBack(Object);
    }

    public void GoToMap()
    {
        var promoted = Promoted;
        if (promoted == null)
            return;

        // Selects a mission in the region of the event.
        _campaignStorage.SelectMissionByDefaultWithConcreteType(typeof(InGameEventActivity), promoted.MapRegionId);
        Raise(SHOW_MAP_SCREEN_NODE);
    }
}
