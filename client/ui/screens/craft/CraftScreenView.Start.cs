namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.GrindBattles;
using static Korvo.Const.UIEvents.UIEventsName;

// Starts the selected recipe, or opens the popup that must come first.
public sealed partial class CraftScreenView
{
    CraftController _craftController;
    NotificationController _notificationController;
    ItemHelper _itemHelper;
    GrindBattlesStorage _grindBattlesStorage;

    /// <summary>The number of started crafts that the server has not confirmed yet. Each takes a slot.</summary>
    int _serverRequestsCount;

    /// <summary>
    /// Seconds without input after which the screen closes when all slots are in use. A player who starts several
    /// crafts taps about once a second, and his next tap must not hit something in the town.
    /// </summary>
    const double IdleTime = 1.2;

    /// <summary>
    /// The time of the last input, in <see cref="UiInput.VisibleTime"/>. Null unless the screen is about to close.
    /// </summary>
    double? _idleSince;
    (int Tab, CraftItem Recipe) _lastStarted;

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

        var recipe = SelectedRecipe;
        if (recipe == null)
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
            _craftController.StartCraftItem(buildId: "", recipe.Uid, plan.GetArtifactUIDs(), OnCraftStarted);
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
        // The count does not fall below 0: it was reset if the screen was closed and opened again meanwhile.
        _serverRequestsCount = Math.Max(_serverRequestsCount - 1, 0);
        if (resultItem == null || _player.FreeSlotsCount.FreeSlotsCount > 0 || !IsOpen)
            return;

        _idleSince = UiInput.VisibleTime;
        _lastStarted = (_craftStorage.SelectedTabIndex, SelectedRecipe);
    }

    protected override void Frame()
    {
        if (_idleSince == null)
            return;
        if (PlayerInput.IsPointerHeld || PlayerInput.Events.Count > 0)
            _idleSince = UiInput.VisibleTime;
        if (UiInput.VisibleTime - _idleSince < IdleTime)
            return;

        _idleSince = null;
        // Closes the screen, because there is no slot for another craft. If the player has selected another recipe
        // meanwhile, it stays open.
        bool areSlotsInUse = _player.FreeSlotsCount.FreeSlotsCount == 0;
        bool isSameRecipe = _lastStarted == (_craftStorage.SelectedTabIndex, SelectedRecipe);
        if (IsOpen && areSlotsInUse && isSameRecipe)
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
