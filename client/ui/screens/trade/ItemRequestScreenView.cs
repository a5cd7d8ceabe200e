namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Presentation;
using Korvo.Remote;
using Korvo.Settings.Content;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// A citizen's trade. The player can accept or reject it, change the price, offer another item, or switch to the next
/// trade. The energy that he gains or spends flies to or from the bar at the top.
/// </summary>
public sealed partial class ItemRequestScreenView : BaseWindow, IHasSubject
{
    const string PriceChanged = "ItemRequestPriceChanged";

    [Authored("high")]
    Button _highButton;

    [Authored("low")]
    Button _lowButton;

    [Authored("confirm")]
    Button _confirmButton;

    [Authored("previous")]
    SceneObject _previousRequestButton;

    [Authored("next")]
    SceneObject _nextRequestButton;

    [Authored("fly")]
    FlyItemComponent _flyItemComponent;

    [Authored("sold")]
    SceneObject _resourceContainerForSell;

    [Authored("bought")]
    SceneObject _resourceContainerForBuy;

    [Authored("variants")]
    SceneObject _replacementsObject;

    [Authored("grid")]
    GridCarouselDataView _carouselDataView;

    ItemRequestsController _controller;
    ItemRequestsStorage _storage;
    CacheDataController _cache;
    ArtifactsStorage _artifactsStorage;
    TransformsController _transformsController;
    ItemHelper _itemHelper;
    NotificationController _notificationController;
    CraftStorage _craftStorage;
    SpecialReactiveProperty<ClientConfigs> _clientConfigs;

    bool _isRequestInProcess;

    /// <summary>Restrictions of the tutorial; null if everything is allowed.</summary>
    ItemRequestRestrictions _restrictions;

    /// <summary>The energy that another item costs, as a negative number.</summary>
    int _replaceChange;

    [Inject]
    void Construct(
        ItemRequestsController controller,
        ItemRequestsStorage storage,
        CacheDataController cache,
        ArtifactsStorage artifactsStorage,
        TransformsController transformsController,
        ItemHelper itemHelper,
        NotificationController notificationController,
        CraftStorage craftStorage,
        SpecialReactiveProperty<ClientConfigs> clientConfigs
    )
    {
        _controller = controller;
        _storage = storage;
        _cache = cache;
        _artifactsStorage = artifactsStorage;
        _transformsController = transformsController;
        _itemHelper = itemHelper;
        _notificationController = notificationController;
        _craftStorage = craftStorage;
        _clientConfigs = clientConfigs;
    }

    /// <summary>True after the player has first raised a price. The tutorial waits for this.</summary>
    public SpecialReactiveProperty<bool> IsPriceIncreased { get; } = new(false);

    /// <summary>
    /// The current trade. When it changes, the "Deal!" button ignores taps until the player has had time to read,
    /// because the button always looks the same.
    /// </summary>
    object IHasSubject.Subject => Request?.Uid;

    ItemRequest Request => _cache.GetData<ItemRequest>(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME);
    ItemRequest Next => _storage.GetNextOrPreviousItemRequest(Request?.Uid, isNext: true);
    ItemRequest Previous => _storage.GetNextOrPreviousItemRequest(Request?.Uid, isNext: false);

    [Unused]
    public void SetHighButtonInteractableStatus(bool isInteractable) => _highButton.Interactable = isInteractable;

    [Unused]
    public void SetLowButtonInteractableStatus(bool isInteractable) => _lowButton.Interactable = isInteractable;

    [Unused]
    public void SetConfirmButtonInteractableStatus(bool isInteractable) => _confirmButton.Interactable = isInteractable;

    // ---- showing and hiding ----

    public override void PrepareShow()
    {
        base.PrepareShow();
        _restrictions = _cache.GetData<ItemRequestRestrictions>(UIConst.SELECTED_ITEM_REQUEST_RESTRICTIONS_CACHE_NAME);
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _isRequestInProcess = false;
        Subscribe<RequestToServerSignal>(OnRequest);
        Subscribe(ITEM_REQUEST_CONFIRMED, UseItemConfirm);
        Subscribe(ITEM_FOR_REQUEST_SELECTED, ItemForReplaceSelected);
        Subscribe(NEED_GO_TO_SHOP, () => RaiseAfterTransition(SHOW_SHOP_SCREEN_VIEW));
        Subscribe(ITEM_REQUEST_REJECTED, () => RejectRequest(ignoreSpecialPriceWarning: true));
        Subscribe(ITEM_REQUESTS_UPDATED, UpdateArrows); // Another citizen may have arrived.
        UpdateArrows();
        HideReplacementVariants();
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        _carouselDataView.ProcessLayoutChanges();
    }

    public override bool HandleBackButton()
    {
        if (!_replacementsObject.ActiveSelf)
            return base.HandleBackButton();
        HideReplacementVariants();
        return true;
    }

    /// <summary>Stores whether a request is running, because the buttons must not send a second one.</summary>
    void OnRequest(RequestToServerSignal signal)
    {
        bool isOwn =
            signal.RequestName
            is RemoteEventName.city_request_mode
                or RemoteEventName.city_request_reject
                or RemoteEventName.city_request_complete
                or RemoteEventName.city_request_some_items_complete
                or RemoteEventName.replace_citizen_request_item
                or RemoteEventName.city_request_small_talk;
        if (isOwn)
            _isRequestInProcess = signal.RequestState == RequestToServerSignal.RequestStates.Started;
    }

    /// <summary>
    /// Returns false while another request is running, or if the tutorial does not allow this action.
    /// </summary>
    bool CanSendRequest(Func<ItemRequestRestrictions, bool> rule) => !_isRequestInProcess && IsAllowed(rule);

    /// <summary>Returns whether the tutorial allows this action, and shows a message if it does not.</summary>
    bool IsAllowed(Func<ItemRequestRestrictions, bool> rule)
    {
        if (_restrictions == null || rule(_restrictions))
            return true;

        ShowToast("notifications.not_available_in_tutorial");
        return false;
    }

    void ShowToast(string key) => _notificationController.ShowToast(key);

    /// <summary>Shows the recipe for an item that the player lacks. The tutorial never allows this.</summary>
    public void CraftMissing()
    {
        if (IsAllowed(_ => false) && _craftStorage.SelectTargetRecipe(Request?.MissingRecipe?.ItemId))
            Raise(SHOW_CRAFT_SCREEN_NODE);
    }

    // ---- switching between trades ----

    public void ShowPreviousItemRequest() => SwitchTo(Previous);

    public void ShowNextItemRequest() => SwitchTo(Next);

    void SwitchTo(ItemRequest neighbour)
    {
        if (!IsAllowed(rules => rules.IsSelectOtherRequestAllowed) || neighbour == null)
            return;

        _isRequestInProcess = false;
        Select(neighbour);
        UpdateArrows();
    }

    void Select(ItemRequest request) => _cache.AddCacheData(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME, request);

    /// <summary>Selects the same citizen's trade again, because the reply has replaced the objects.</summary>
    void SelectUpdatedRequest()
    {
        if (_storage.GetItemRequest(Request?.TargetId) is { } updated)
            Select(updated);
    }

    void UpdateArrows()
    {
        _previousRequestButton.SetActive(Previous is { } previous && previous.Uid != Request.Uid);
        _nextRequestButton.SetActive(Next != null);
    }

    // ---- offering another item ----

    public void ShowReplacementVariants()
    {
        if (!IsAllowed(rules => rules.IsChangeTargetItemAllowed))
            return;

        _replacementsObject.SetActive(true);
        _carouselDataView.ProcessLayoutChanges();
    }

    public void HideReplacementVariants() => _replacementsObject.SetActive(false);

    public void QuickReplaceItem()
    {
        if (!CanSendRequest(rules => rules.IsChangeTargetItemAllowed))
            return;

        if (Request.GetBestItemForReplace is { } best && HasEnergyFor(best))
            ReplaceItem(best);
    }

    void ItemForReplaceSelected()
    {
        if (_isRequestInProcess || _cache.GetData<ItemBase>(UIConst.SELECTED_REPLACE_ITEM_CACHE_NAME) is not { } item)
            return;

        if (HasEnergyFor(item))
            ReplaceItem(item);
        else
            ShowToast("notifications.not_enought_energy");
    }

    bool HasEnergyFor(ItemBase replacement) => _storage.CurrentEnergy >= Math.Abs(replacement.RequestReplaceCost);

    void ReplaceItem(ItemBase item)
    {
        _replaceChange = -Math.Abs(item.RequestReplaceCost);
        _controller.ReplaceItem(
            Request,
            item,
            isDone =>
            {
                if (!IsAlive)
                    return;

                SelectUpdatedRequest();
                HideReplacementVariants();
                if (isDone)
                    FlyEnergy("EnergyTransformForReplace", _replaceChange);
            }
        );
    }

    // ---- energy ----

    /// <summary>False if the player has left the screen before the reply. Then no energy flies.</summary>
    bool IsVisible => IsAlive && _viewState is ViewState.Showing or ViewState.Visible;

    /// <summary>
    /// Lets energy fly from an object on this screen to the bar at the top or, if the player pays, in the other direction.
    /// </summary>
    void FlyEnergy(string place, int change)
    {
        if (!IsVisible)
            return;

        var bar = Place("CurrencyScreenView", "EnergyIcon");
        var here = Place("ItemRequestScreenView", place);
        bool isSpent = change < 0;
        if (change != 0 && bar && here)
            CreateFlyingItems(isSpent ? bar : here, isSpent ? here : bar, change, isSpent);
    }

    RectTransform Place(string view, string name) =>
        _transformsController.GetTransform(new() { ViewName = view, ObjectName = name });

    void CreateFlyingItems(
        RectTransform flyStartTransform,
        RectTransform flyTargetTransform,
        int count,
        bool isDecrease
    )
    {
        var sounds = _clientConfigs.Value.AudioConfig;
        var start = _flyItemComponent.CreateStartPointData(flyStartTransform);
        start.OverrideTargetTransform = flyTargetTransform;
        _flyItemComponent.CreateFlyingItemObject(
            new FlyObjectData
            {
                Icon = "bolt",
                Count = Math.Abs(count),
                StartCollectSoundEvent = isDecrease ? sounds.EnergyDownSoundEvent : sounds.EnergyUpSoundEvent,
            },
            start
        );
    }
}
