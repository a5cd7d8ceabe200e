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

/// <summary>
/// Offers to run, all at once, the expeditions that bring everything that a recipe and its ingredients lack.
/// </summary>
public sealed class ComplexGrindLootPopupView : BaseWindow
{
    /// <summary>Seconds after which the player is let go, though no answer has come.</summary>
    const double Patience = 30;

    /// <summary>Takes all taps while the server is asked.</summary>
    [Authored("blocker")]
    SceneObject _uiBlocker;
    CraftController _craftController;
    CacheDataController _cacheDataController;
    ShopStorage _shopStorage;
    RewardModel _rewardModel;
    IDisposable _waiting;
    bool _isServerOperationStarted;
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
        Lock(false);
        Listen<RequestToServerSignal>(OnRequest);
        WhenHidden(Release);
    }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (!_goToShopAfterClose)
            return;
        _goToShopAfterClose = false;
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }

    protected override bool ListensUntilItFades => true;

    public override bool HandleBackButton() => _isServerOperationStarted || base.HandleBackButton();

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

    // The loot waits until this popup has gone.
    void OnRequest(RequestToServerSignal signal)
    {
        bool isStarted = signal.RequestState == RequestToServerSignal.RequestStates.Started;
        if (signal.RequestName != RemoteEventName.run_multiple_grind || isStarted == _isServerOperationStarted)
            return;
        Lock(isStarted);
        if (isStarted)
        {
            _rewardModel.TryPauseQueue();
            return;
        }
        GameEventMessage.SendBack();
        Raise(RECIPE_CLICK);
        _rewardModel.TryContinueQueue();
    }

    void Lock(bool isLocked)
    {
        _waiting?.Dispose();
        _waiting = isLocked ? Clock.After(Patience, GiveUp, this, unscaled: true) : null;
        _isServerOperationStarted = isLocked;
        _uiBlocker.SetActive(isLocked);
    }

    void GiveUp()
    {
        Release();
        Lock(false);
    }

    // Sent away before the answer, by a lost connection for instance, it must not hold up the rewards for ever.
    void Release()
    {
        if (_isServerOperationStarted)
            _rewardModel.TryContinueQueue();
        _isServerOperationStarted = false;
    }
}
