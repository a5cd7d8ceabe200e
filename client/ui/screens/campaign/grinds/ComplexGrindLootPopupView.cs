namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Game.Shop;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Offers to fight several expeditions at once, for all that a recipe and its ingredients lack.</summary>
public sealed class ComplexGrindLootPopupView : AskingPopupView
{
    CraftController _craftController;
    CacheDataController _cacheDataController;
    ShopStorage _shopStorage;
    RewardModel _rewardModel;
    bool _goToShopAfterClose;

    [Inject]
    void Construct(
        CraftController craftController,
        CacheDataController cache,
        ShopStorage shopStorage,
        RewardModel rewardModel
    )
    {
        _craftController = craftController;
        _cacheDataController = cache;
        _shopStorage = shopStorage;
        _rewardModel = rewardModel;
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _goToShopAfterClose = false;
        Subscribe<RequestToServerSignal>(OnRequest);
        RunWhenHidden(OnTimeout); // The server may not have replied yet.
    }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (!_goToShopAfterClose)
            return;
        _goToShopAfterClose = false;
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }

    public void StartComplexGrind() =>
        _craftController.StartMultipleGrind(
            _cacheDataController.GetData<CraftDetailedInfo>(UIConst.CRAFT_DETAILS_CACHE_NAME).UsedGrindMissions
        );

    public void GoToShop()
    {
        _goToShopAfterClose = true;
        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_CURRENCY_ID);
        GameEventMessage.SendBack();
    }

    // While the request runs, the rewards are held back, so that they appear after this popup has closed.
    void OnRequest(RequestToServerSignal signal)
    {
        bool isStarted = signal.RequestState == RequestToServerSignal.RequestStates.Started;
        if (signal.RequestName != RemoteEventName.run_multiple_grind || isStarted == _isServerOperationStarted)
            return;

        SetLocked(isStarted);
        if (isStarted)
        {
            _rewardModel.TryPauseQueue();
            return;
        }

        GameEventMessage.SendBack();
        Raise(RECIPE_CLICK);
        _rewardModel.TryContinueQueue();
    }

    // Releases the rewards if the server does not reply in time, or if the popup closes before it replies.
    protected override void OnTimeout()
    {
        if (_isServerOperationStarted)
            _rewardModel.TryContinueQueue();
        base.OnTimeout();
    }
}
