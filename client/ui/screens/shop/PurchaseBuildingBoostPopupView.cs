namespace Korvo.Game.ProfileWindow;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Shop;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Sells boosts that make a building faster for some time. The building's screen, below this popup, buys the selected
/// one.
/// </summary>
public sealed class PurchaseBuildingBoostPopupView : BaseWindow
{
    [Authored("scroll")]
    ScrollView _scrollRect;
    bool _IsNeedGoToBuilding;
    ShopStorage _shopStorage;

    [Inject]
    void Construct(ShopStorage shopStorage) => _shopStorage = shopStorage;

    public override void PrepareShow()
    {
        base.PrepareShow();
        _IsNeedGoToBuilding = false;
    }

    protected override void ShowAnimationStart()
    {
        _scrollRect.AcceptsInput = false;
        Subscribe<RequestToServerSignal>(CloseWhenTimeScrollUsed);
        base.ShowAnimationStart();
    }

    /// <summary>
    /// Closes the popup when a time scroll has been used. Other boosts ask for confirmation, and that closes this popup
    /// anyway.
    /// </summary>
    void CloseWhenTimeScrollUsed(RequestToServerSignal signal)
    {
        if (signal is { RequestName: RemoteEventName.craft_time_scroll_apply, IsOk: true })
            GoBackIfOpen();
    }

    protected override void ShowAnimationComplete()
    {
        _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { X = 0 };
        _scrollRect.AcceptsInput = true;
        base.ShowAnimationComplete();
    }

    protected override void HideAnimationStart()
    {
        _scrollRect.AcceptsInput = false;
        base.HideAnimationStart();
    }

    public void SelectShopCategory() => _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_RUBIES_ID);

    /// <summary>Closes this popup, and then opens the shop from the screen of the building.</summary>
    public void GoToBuildingScreen()
    {
        _IsNeedGoToBuilding = true;
        GameEventMessage.SendBack(Object);
    }

    void GoToRubies()
    {
        SelectShopCategory();
        GoToBuildingScreen();
    }

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        base.OnEnterNodeMessageReceive(message);
        bool isOnWayToShop = _IsNeedGoToBuilding; // Set by GoToBuildingScreen.
        bool isBuildingOpen = !message.isStarted && message.Node.Name == BaseBuildingScreenView.NodeName;
        if (!isOnWayToShop || !isBuildingOpen)
            return;

        _IsNeedGoToBuilding = false;
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }
}
