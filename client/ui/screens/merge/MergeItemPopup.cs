/*
 * Runs a merge from the choice of a catalyst to the collected result. PrepareShow takes the
 * MergeProcess from the cache, and most methods read or change that shared object. Starting goes
 * from StartMergeItems, with a question if needed, to OnMergeConfirmed and OnMergeStarted, which
 * attaches the craft slot. Collecting and speeding up both end in TakeResultCallback, which stores
 * the rewards and shows the result. Replies and answers can come late, so they are checked against
 * the current process or slot before they take effect.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Rewards;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The popup of a merge. The player selects a catalyst, starts the merge, and sees the result when it is finished.
/// </summary>
public sealed partial class MergeItemPopup : BaseWindow
{
    /// <summary>
    /// Active while the catalyst selector or the tooltip is open. A click on it closes both.
    /// </summary>
    [Authored("blocker")]
    SceneObject _raycastBlocker;

    [Authored("selector")]
    SceneObject _catalystScrollObject;

    [Authored("info")]
    TooltipSpawner _infoTooltipSpawner;

    [Authored("fly")]
    FlyItemComponent _flyItemComponent;

    CacheDataController _cacheDataController;
    CraftController _craftController;
    CraftStorage _craftStorage;
    TimeoutedPopupsHandler _timeoutedPopupsHandler;
    RewardModel _rewardModel;
    NotificationController _notifications;
    /// <summary>
    /// Replaced at each PrepareShow. Callbacks compare it with the process they began with.
    /// </summary>
    MergeProcess _process;
    /// <summary>
    /// Whether the result already existed when the popup opened, not whether the merge has finished
    /// since.
    /// </summary>
    bool _isMergeCompleted;
    /// <summary>
    /// Set when the start is requested. A failed reply or the next PrepareShow clears it, so after
    /// a successful start the catalyst stays locked.
    /// </summary>
    bool _isStarting;
    bool _areRewardsPaused;

    [Inject]
    void Construct(
        CacheDataController cache,
        CraftController crafts,
        CraftStorage craftStorage,
        TimeoutedPopupsHandler questions,
        RewardModel rewards,
        NotificationController notifications
    )
    {
        _notifications = notifications;
        _cacheDataController = cache;
        _craftController = crafts;
        _craftStorage = craftStorage;
        _timeoutedPopupsHandler = questions;
        _rewardModel = rewards;
    }

    protected override void Created()
    {
        base.Created();
        // The blocker serves the selector too, so it must stay if the selector is still open when
        // the tooltip has gone.
        _infoTooltipSpawner.OnTooltipEndHide += () => _raycastBlocker.SetActive(_catalystScrollObject.ActiveSelf);
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        // The process and _isMergeCompleted must be set before InitVisualState, which reads both.
        _process = _cacheDataController.GetData<MergeProcess>(UIConst.CURRENT_MERGE_PROCESS_CACHE_NAME);
        _isMergeCompleted = _process.RealResult != null;
        _isStarting = false;
        HideCatalystSelector();
        InitVisualState();
    }

    protected override void ShowAnimationStart()
    {
        Subscribe(START_MERGE_ITEMS, StartMergeItems);
        Subscribe(MERGE_CONFIRMED, OnMergeConfirmed);
        Subscribe(TAKE_MERGE_RESULT, TakeMergeResult);
        Subscribe(CATALYST_SELECTED, OnCatalystSelected);
        Subscribe(GameEvents.CRAFT_DATA_UPDATED, TakeMergeResultIfRoom);
        Subscribe(OPEN_CATALYST_CRAFT, GoToCraft);
        DisposeWhenHidden(Clock.Every(1, UpdateSpeedUpPrice, this, unscaled: true));
        SetRewardsPaused(isPaused: true);
        base.ShowAnimationStart();
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        // A result that existed beforehand is revealed once the popup has finished appearing.
        if (_isMergeCompleted)
            ShowMergeResult();
    }

    protected override void HideAnimationStart()
    {
        // Without a result, for example when the player closes the popup before merging, no item
        // flies.
        if (_process.RealResult is { } result)
            _flyItemComponent.CreateFlyingItem(result, ResultPart.Object.Rect);
        PlayHideAnimation();
        base.HideAnimationStart();
    }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        SetRewardsPaused(isPaused: false);
    }

    protected override void Destroyed()
    {
        // Covers a popup that is destroyed before its hide animation completes. After a complete
        // one, this call changes nothing.
        SetRewardsPaused(isPaused: false);
        base.Destroyed();
    }

    protected override bool ListensUntilHideAnimation => true;

    public override bool HandleBackButton()
    {
        // The first press closes an open selector, and the next one is left to the base class.
        if (!_catalystScrollObject.ActiveSelf)
            return base.HandleBackButton();
        HideCatalystSelector();
        return true;
    }

    public void ClosePopup() => GoBackIfOpen();

    public void ShowInfoTooltip()
    {
        _infoTooltipSpawner.ShowTooltip();
        _raycastBlocker.SetActive(true);
    }

    public void ShowCatalistSelectTooltip()
    {
        if (_process.IsCanShowCatalystSelector && !_isStarting)
            ShowSelector(isShown: true);
    }

    public void HideCatalystSelector() => ShowSelector(isShown: false);

    public void OnBlockerClick()
    {
        HideCatalystSelector();
        _infoTooltipSpawner.HideTooltip();
    }

    public void ClearCatalyst()
    {
        if (_isStarting)
            return;

        // The empty choice takes the same path as a selected catalyst, so the screen is updated in
        // the same way.
        _cacheDataController.AddCacheData(UIConst.MERGE_SELECTED_CATALYST_CACHE_NAME, data: null);
        OnCatalystSelected(); // Removes the catalyst from the merge.
    }

    public void SpeedUpMerge()
    {
        // Keeps the slot for the callbacks, which compare it with the current one after the player
        // has answered.
        var slot = _process.CraftSlot;
        if (slot == null)
            return;

        // A missing price counts as 0, and then the question about rubies is skipped.
        long rubies = slot.craftItem.SpeedUpCostInRubies?.ItemCount ?? 0;
        if (rubies == 0)
            CheckRoom();
        else
            _timeoutedPopupsHandler.TryShowUseRubies(rubies, CheckRoom, onCancel: null);

        // The player gets the result at once, so there must be room for it.
        void CheckRoom() => _craftController.CollectOrOfferRoom(slot, SpeedUp);

        // Does nothing if the merge has finished while the player was asked to confirm the price.
        void SpeedUp(bool paysForRoom)
        {
            if (_process.CraftSlot == slot)
                _craftController.SpeedUpItem(slot.CraftUid, TakeResultCallback, paysForRoom);
        }
    }

    /// <summary>Updates the price for speeding up the merge, which falls with the remaining time.</summary>
    void UpdateSpeedUpPrice()
    {
        if (_process.IsMergeInProcess)
            GetComponent<ContextDataViewModel>().ExecuteUpdate();
    }

    /// <summary>
    /// Holds back other rewards, such as a master's new level, while the popup is open. They would cover the result.
    /// </summary>
    void SetRewardsPaused(bool isPaused)
    {
        // Repeated calls are ignored, so each pause is matched by at most one continuation,
        // although both hiding and destroying request it.
        if (isPaused == _areRewardsPaused)
            return;

        _areRewardsPaused = isPaused;
        if (isPaused)
            _rewardModel.TryPauseQueue();
        else
            _rewardModel.TryContinueQueue();
    }

    void ShowSelector(bool isShown)
    {
        _catalystScrollObject.SetActive(isShown);
        _raycastBlocker.SetActive(isShown);
    }

    void OnCatalystSelected()
    {
        var catalyst = _cacheDataController.GetData<ItemCatalyst>(UIConst.MERGE_SELECTED_CATALYST_CACHE_NAME);
        // A merge that is sure to succeed accepts no catalyst. Null always passes, so a catalyst
        // can still be removed.
        if (catalyst != null && _process.IsSure)
            _notifications.ShowToast("merge.needs_none");
        else
            _process.SetCatalyst(catalyst);

        HideCatalystSelector();
        Raise(MERGE_PROCESS_DATA_UPDATED);
    }

    void StartMergeItems()
    {
        if (_isStarting)
            return;

        // With at least one item to confirm, the start waits for MERGE_CONFIRMED. With 0 it goes
        // ahead directly.
        if (_process.GetConfirmItemsCount() > 0)
            Raise(SHOW_MERGE_CONFIRM_POPUP_NODE);
        else
            OnMergeConfirmed();
    }

    void OnMergeConfirmed()
    {
        if (_isStarting)
            return;

        // Set before the request, so a second click or confirmation cannot start the merge twice
        // while the reply is awaited.
        _isStarting = true;
        var process = _process; // The popup may show another merge when the reply arrives.
        _craftController.StartMergeProcess(
            process,
            reply =>
            {
                if (IsAlive && _process == process)
                    OnMergeStarted(reply);
            }
        );
    }

    void OnMergeStarted(RemoteModel reply)
    {
        // Both the type and the error code must match. Any other reply unlocks the popup, and the
        // player can try again.
        if (reply is CraftStartResultModel { Error: ServerError.OK } start)
        {
            // The slot is attached even if the popup is no longer visible. The animation is not
            // played then, as it would end by closing the popup.
            _process.SetProcessData(_craftStorage.GetCraftSlot(start.StartCraft.Uid));
            if (_viewState == ViewState.Visible)
                PlayStartAnimation();
        }
        else
        {
            _isStarting = false;
        }
    }

    void TakeMergeResult()
    {
        if (!_process.ShowTakeButton)
            return;

        var slot = _process.CraftSlot;
        // Collecting may wait for the player's answer about room, so the slot is kept and
        // CollectResult checks that it is still current.
        _craftController.CollectOrOfferRoom(slot, paysForRoom => CollectResult(slot, paysForRoom));
    }

    /// <summary>
    /// Collects the result of a finished merge, but only if there is room. Otherwise the player must agree to pay.
    /// </summary>
    void TakeMergeResultIfRoom()
    {
        if (_process.ShowTakeButton && _craftController.HasRoomFor(_process.CraftSlot))
            TakeMergeResult();
    }

    void CollectResult(CraftSlot slot, bool paysForRoom)
    {
        if (_process.CraftSlot == slot)
            _craftController.TakeItem(slot.CraftUid, isAutoTake: false, TakeResultCallback, paysForRoom);
    }

    CraftTaken TakeResultCallback
    {
        get
        {
            // Each read of the property creates a callback bound to the process of that moment.
            // Read it when the request is made, not earlier.
            var process = _process;
            return (rewards, _, _, _) =>
            {
                // A late reply must not reveal a result in a destroyed or closing popup, or in one
                // that now shows another merge.
                if (!IsAlive || _process != process || _viewState is ViewState.Hiding or ViewState.Hidden)
                    return;

                if (rewards == null)
                {
                    ClosePopup();
                }
                else
                {
                    // Stored before ShowMergeResult, which reads the outcome from the process.
                    process.SetRealResult(rewards);
                    ShowMergeResult();
                    Raise(MERGE_PROCESS_DATA_UPDATED);
                }
            };
        }
    }

    /// <summary>Selects the recipe for catalysts, and closes this popup. The craft screen is below it.</summary>
    void GoToCraft()
    {
        var recipes = _craftStorage.AllNonZeroBuildings.SelectMany(tab => tab.CraftData.CraftItems.Values);
        // Takes the first item recipe whose main result is a catalyst. If there is none, the popup
        // stays open.
        var recipe = recipes.FirstOrDefault(item =>
            item is { RecipeType: RecipeTypes.ItemRecipe, MainItemResult: ItemCatalyst }
        );
        if (recipe == null)
            return;

        HideCatalystSelector();
        // The recipe is selected before closing, so the choice is in place when the craft screen
        // is uncovered.
        _craftStorage.SelectTargetRecipe(recipe.ItemId);
        ClosePopup();
    }
}
