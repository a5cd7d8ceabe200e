namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.GrindBattles;
using static Korvo.Const.UIEvents.UIEventsName;

// Starting the selected recipe, or opening what must come first.
public sealed partial class CraftScreenView
{
    CraftController _craftController;
    NotificationController _notificationController;
    ItemHelper _itemHelper;
    GrindBattlesStorage _grindBattlesStorage;

    /// <summary>Starts that wait for their replies; each has taken a slot already.</summary>
    int _serverRequestsCount;

    /// <summary>
    /// Whoever starts one craft after the other taps on, every second at the latest, and must not meet what lies there in the
    /// town. So the screen leaves when his hand has rested for longer.
    /// </summary>
    const double RestingHand = 1.2;

    /// <summary>Since when it has, if the last slot is taken; in <see cref="UiInput.SeenTime"/>.</summary>
    double? _restsSince;
    (int Tab, CraftItem Recipe) _startedLast;

    [Inject]
    void ConstructStart(
        CraftController crafts,
        NotificationController notifications,
        ItemHelper itemHelper,
        GrindBattlesStorage grinds
    )
    {
        _craftController = crafts;
        _notificationController = notifications;
        _itemHelper = itemHelper;
        _grindBattlesStorage = grinds;
    }

    void OnSelectRecipe()
    {
        if (_player.FreeSlotsCount.FreeSlotsCount - _serverRequestsCount < 1)
        {
            _notificationController.ShowToast("notifications.no_free_production_slots");
            return;
        }
        if (SelectedRecipe is not { } recipe)
            return;
        if (recipe.RecipeType == RecipeTypes.Merge)
        {
            TryStartMerge(recipe);
            return;
        }
        var plan = _itemHelper.GetCraftInfo(recipe);
        _cacheDataController.AddCacheData(UIConst.CRAFT_DETAILS_CACHE_NAME, plan);
        TryStartCraft(recipe, plan);
    }

    void TryStartCraft(CraftItem recipe, CraftDetailedInfo plan)
    {
        if (plan.IsNeedStartAutoBattle)
        {
            _grindBattlesStorage.FastGrindLogic.SetUnavailableItems(plan.GrindResources);
            Raise(SHOW_GRIND_LOOT_POPUP_NODE);
        }
        else if (plan.IsNeedStartComplexGrind)
        {
            Raise(SHOW_COMPLEX_GRIND_LOOT_POPUP_NODE);
        }
        else if (plan.IsNeedConfirmAnyArtifact())
        {
            plan.SetConsumptionMode();
            Raise(SHOW_ARTIFACT_CONSUMPTION_NODE);
        }
        else if (plan.IsSimpleCraft)
        {
            _serverRequestsCount++;
            _craftController.StartCraftItem("", recipe.Uid, plan.GetArtifactUIDs(), OnCraftStarted);
        }
        else if (plan.IsNeedShowGrindAttention || plan.IsNeedShowRecipeAttention)
        {
            Raise(SHOW_COMPLEX_GRIND_LOOT_POPUP_NODE);
        }
        else if (plan.IsNeedStartChainCraft)
        {
            _serverRequestsCount++;
            _craftController.StartChainCraft(recipe.Uid, plan.GetArtifactUIDs(), OnCraftStarted);
        }
    }

    /// <param name="resultItem">Null after a refusal.</param>
    void OnCraftStarted(ItemBase resultItem)
    {
        // The screen may have been left and opened again meanwhile, which begins the count anew.
        _serverRequestsCount = Math.Max(_serverRequestsCount - 1, 0);
        if (resultItem == null || _player.FreeSlotsCount.FreeSlotsCount > 0 || !IsOpen)
            return;
        _restsSince = UiInput.SeenTime;
        _startedLast = (_craftStorage.SelectedTabIndex, SelectedRecipe);
    }

    protected override void Frame()
    {
        if (_restsSince == null)
            return;
        if (Device.PointerHeld || Device.Events.Count > 0)
            _restsSince = UiInput.SeenTime;
        if (UiInput.SeenTime - _restsSince < RestingHand)
            return;
        _restsSince = null;
        // He may have gone on meanwhile, or look at another recipe.
        if (
            IsOpen
            && _player.FreeSlotsCount.FreeSlotsCount == 0
            && _startedLast == (_craftStorage.SelectedTabIndex, SelectedRecipe)
        )
            Raise(GO_TO_HOME_SCREEN);
    }

    void ArtifactConsumtionHide()
    {
        var plan = _cacheDataController.GetData<CraftDetailedInfo>(UIConst.CRAFT_DETAILS_CACHE_NAME);
        if (plan is not { IsItemsForCraftInProcess: true })
            return;
        if (plan.IsManualCraft)
            Raise(MINI_GAME_TRY_START_WITHOUT_CHECK_ARTIFACTS);
        else
            TryStartCraft(SelectedRecipe, plan);
    }
}
