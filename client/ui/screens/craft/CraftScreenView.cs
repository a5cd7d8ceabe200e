/*
 * Keeps building, group, recipe and mode selection in CraftStorage and the shared cache, and
 * redraws the screen from them. ShowAnimationStart subscribes the handlers and calls UpdateState,
 * which brings the stored selection, tabs and backgrounds into line. Later changes mostly follow
 * one path: a handler stores the new choice, then ShowList scrolls up, makes sure that a listed
 * recipe is selected, and raises the message that updates the list. The other parts of the class
 * start crafts and merges from SelectedRecipe.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The list of recipes by building and group, and the selected one with the button that starts it.</summary>
public sealed partial class CraftScreenView : BaseWindow
{
    const string MergeTechnology = "tech_merge";
    const string MergeModeChanged = "MergeModeChanged";
    /// <summary>
    /// The message is matched by its text, so whatever raises it must use exactly this string.
    /// </summary>
    const string ShowRecipeOfMissing = "ShowRecipeOfMissing";
    const int MergePulses = 5;
    const float PulseTime = 0.5f;
    const float PulseAlpha = 0.6f;

    [Authored("recipes")]
    GridCarouselDataView _recipesDataView_pool;

    [Authored("tabs")]
    TabLayout _tabLayout;

    [Authored("modes")]
    CraftModeSwitchComponent _modeSwitchComponent;

    [Authored]
    SceneObject _backgroundCraft;

    [Authored]
    SceneObject _backgroundMerge;

    [Authored]
    Graphic _leftLine;

    [Authored]
    Graphic _rightLine;

    [Authored]
    Color _craftLineColor;

    [Authored]
    Color _mergeLineColor;

    [Authored]
    CanvasGroup _mergeTab;
    CacheDataController _cacheDataController;
    Player _player;
    CraftStorage _craftStorage;
    RemoteCommunication _remoteCommunication;
    /// <summary>
    /// Decides where the back button leads; see HandleBackButton.
    /// </summary>
    bool _isMiniGameStarted;

    /// <summary>The recipes whose favourite status is being changed on the server.</summary>
    readonly List<string> RequestsInProcess = [];

    [Inject]
    void Construct(CacheDataController cache, Player player, RemoteCommunication remoteCommunication)
    {
        _cacheDataController = cache;
        _player = player;
        _craftStorage = player.CraftStorage;
        _remoteCommunication = remoteCommunication;
        // These two subscriptions are made once, at injection, and are tied to Object. The
        // handlers in ShowAnimationStart are added at each showing instead.
        _gameMessenger.Subscribe<MiniGameStartEvent>(_ => _isMiniGameStarted = true).AddTo(Object);
        _uiMessenger.Subscribe(GO_TO_HOME_SCREEN, _ => _isMiniGameStarted = false).AddTo(Object);
    }

    /// <summary>
    /// Read from the cache at each use, so a building that a popup or another screen has stored
    /// there is picked up without being passed in.
    /// </summary>
    TownHallBuilding SelectedBuilding =>
        _cacheDataController.GetData<TownHallBuilding>(UIConst.CRAFT_SELECTED_BUILDING_CACHE_NAME);
    CraftItem SelectedRecipe => _cacheDataController.GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME);

    protected override void ShowAnimationStart()
    {
        // Starts from a clean count and no pending close. A reply to a craft from an earlier
        // showing can still arrive; OnCraftStarted keeps the count from going below 0.
        _serverRequestsCount = 0;
        _idleSince = null;
        Subscribe(CRAFT_SELECTED_BUILDING_CAHCE_UPDATED, OnSelectBuilding);
        Subscribe(RECIPE_GROUP_CLICK, OnSelectGroup);
        Subscribe(ShowRecipeOfMissing, SelectRecipeForMissingItem);
        Subscribe(RECIPE_CLICK, OnSelectRecipe);
        Subscribe(RECIPE_MANUAL_CRAFT_CHECKBOX_CLICK, OnClickManualCraftCheckbox);
        Subscribe(TOGGLE_RECIPE_FAVOURITE_STATUS_CLICK, ChangeRecipeFavouriteStatus);
        Subscribe(ARTIFACT_CONSUMPTION_HIDE, ArtifactConsumtionHide);
        Subscribe(NEED_GO_TO_SHOP, () => RaiseAfterTransition(SHOW_SHOP_SCREEN_VIEW));
        Subscribe(GameEvents.PLAYER_DATA_UPDATED, OnPlayerDataUpdated);
        // A reply that arrives after this finds its id already gone, and removing a missing id
        // from the list does nothing.
        RunWhenHidden(RequestsInProcess.Clear);
        // The goal belongs to one visit; without this it would still be set when the screen opens
        // again.
        RunWhenHidden(() => _player.CraftGoal = null);

        UpdateState();
        base.ShowAnimationStart(); // last, so that the lists are filled only once
    }

    protected override void OnFocused()
    {
        base.OnFocused();
        // Focus can arrive before the screen is visible, and ShowAnimationStart does the same
        // update itself.
        if (_viewState != ViewState.Visible)
            return;

        // A popup over this screen may have selected another recipe.
        UpdateState();
        GetComponent<AbstractDataViewModel>().ExecuteUpdate();
    }

    public override bool HandleBackButton()
    {
        // Outside the mini game the base class decides. GO_TO_HOME_SCREEN is also the message on
        // which the handler from Construct clears the flag.
        if (!_isMiniGameStarted)
            return base.HandleBackButton();

        // The player always leaves the mini game for the town.
        Raise(GO_TO_HOME_SCREEN);
        return true;
    }

    public void ShowAllRecipes() => SetFavouriteMode(isActive: false);

    public void ShowFavouriteRecipes() => SetFavouriteMode(isActive: true);

    public void SetMergeMode(bool isMergeModeActive)
    {
        // Stored first, because the tab index and the recipe to show are both read from the
        // storage in the next two calls.
        _craftStorage.SetMergeMode(isMergeModeActive);
        UpdateMergeModeState(isMergeModeActive);
        ShowList(updateMessage: MergeModeChanged);
    }

    /// <summary>Lets the merge tab pulse, to draw the player's attention to it.</summary>
    [Unused]
    public void AnimateMerge()
    {
        // Each pulse fades to 0.6 in 0.25 seconds and back to 1 in another 0.25, so five pulses
        // take 2.5 seconds.
        var pulses = new Sequence().OwnedBy(this);
        for (int i = 0; i < MergePulses; i++)
            pulses.Append(_mergeTab.FadeTo(PulseAlpha, PulseTime / 2)).Append(_mergeTab.FadeTo(1, PulseTime / 2));
    }

    void UpdateState()
    {
        // For a technology that is not found the level is null, and null > 0 is false, so the
        // switch is hidden just as at level 0.
        _modeSwitchComponent.Object.SetActive(_player.TechnologyStorage.GetTechnology(MergeTechnology)?.Level > 0);

        var house = SelectedBuilding?.House;
        bool isCraftBuilding = house?.IsCraftAvailable == true;
        if (isCraftBuilding)
        {
            _craftStorage.SelectedBuildingType = house.Type;
            // Missing building data also counts as having no recipes, since the comparison with
            // null is false. The default tab is then selected instead of an empty one.
            bool hasRecipes = _craftStorage.GetCraftBuildingData(house.Type)?.CraftData.CraftGroups.Count > 0;
            if (!hasRecipes)
                _craftStorage.SelectDefaultTab();
        }
        // Comes after the building type or default tab is set. SelectCachedBuilding then reads the
        // cached building afresh instead of relying on the house read above.
        _craftStorage.UpdateBuildinDataCache();
        if (isCraftBuilding)
            SelectCachedBuilding();

        UpdateMergeModeState(_craftStorage.IsMergeModeActive);
        KeepRecipeSelected();
        // Raised last, so that listeners find the mode and the selected recipe already settled.
        if (isCraftBuilding)
            Raise(CRAFT_SELECT_BUILDING_TAB);
    }

    void OnSelectBuilding()
    {
        SelectCachedBuilding();
        ShowList(updateMessage: CRAFT_SELECT_BUILDING_TAB);
    }

    void SelectCachedBuilding()
    {
        // No cached building means the tab that covers all buildings. The type is set before the
        // tab index is read from the storage.
        _craftStorage.SelectedBuildingType = SelectedBuilding?.BuildingId ?? CraftStorage.ALL_BUILDINGS;
        _tabLayout.SetSelectedElementIndex(_craftStorage.SelectedTabIndex);
    }

    void OnSelectGroup()
    {
        var group = _cacheDataController.GetData<CategoryItem>(UIConst.CRAFT_SELECTED_GROUP_CACHE_NAME);
        if (group == null)
            return;

        _craftStorage.SelectedCraftData.CurrentSelectedGroup.Value = group.Config.ID;
        ShowList(updateMessage: GameEvents.CRAFT_DATA_UPDATED);
    }

    /// <summary>
    /// Selects the recipe for an item that the player needs for his current goal. For items without a recipe, the
    /// tooltip names the source.
    /// </summary>
    void SelectRecipeForMissingItem()
    {
        var missing = _cacheDataController.GetData<ItemBase>(UIConst.MISSING_FOR_GOAL_CACHE_NAME);
        if (missing == null || _craftStorage.FindRecipeFor(missing.ItemId) is not { } recipe)
            return;

        // The target is selected first; OnSelectBuilding then matches the tab to the cached
        // building and updates the list.
        _craftStorage.SelectTargetRecipe(recipe.ItemId);
        UpdateMergeModeState(isMergeModeActive: false);
        OnSelectBuilding();
    }

    void SetFavouriteMode(bool isActive)
    {
        _craftStorage.SetFavouriteMode(isActive);
        ShowList(updateMessage: CRAFT_SELECT_BUILDING_TAB);
    }

    void UpdateMergeModeState(bool isMergeModeActive)
    {
        _modeSwitchComponent.SetActiveMode(isMergeModeActive);
        _tabLayout.SetSelectedElementIndex(_craftStorage.SelectedTabIndex);
        _backgroundCraft.SetActive(!isMergeModeActive);
        _backgroundMerge.SetActive(isMergeModeActive);
        _rightLine.Color = isMergeModeActive ? _mergeLineColor : _craftLineColor;
        _leftLine.Color = _rightLine.Color;
    }

    /// <summary>Scrolls to the top, and raises the message that updates the list.</summary>
    void ShowList(string updateMessage)
    {
        var scroll = _recipesDataView_pool.GetComponent<ScrollView>();
        // Stops a swipe that is still running, which would otherwise carry the list away from the
        // top again.
        scroll.StopMovement();
        scroll.NormalizedPosition = new(0, 1);
        // Must precede the message, so that the list is not redrawn with a recipe it no longer
        // contains.
        KeepRecipeSelected();
        Raise(updateMessage);
    }

    /// <summary>
    /// Selects the tab and recipe again, because the last recipe of a tab disappears when a merge uses up its items.
    /// </summary>
    void OnPlayerDataUpdated()
    {
        _tabLayout.SetSelectedElementIndex(_craftStorage.SelectedTabIndex);
        KeepRecipeSelected();
    }

    /// <summary>Selects another recipe if the current one is no longer in the list.</summary>
    void KeepRecipeSelected()
    {
        // The current recipe is passed in, and the cache is written only if a different one comes
        // back. Without craft data for the selection the result is null, which replaces a cached
        // recipe too.
        var recipe = _craftStorage.SelectedCraftData?.SelectRecipeToShow(SelectedRecipe);
        if (recipe != SelectedRecipe)
            _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME, recipe);
    }

    void OnClickManualCraftCheckbox()
    {
        SelectedRecipe?.ManualCraftCheckboxClick();
        Raise(GameEvents.CRAFT_DATA_UPDATED);
    }

    void ChangeRecipeFavouriteStatus()
    {
        var recipe = SelectedRecipe;
        if (recipe == null)
            return;

        // The reply uses this id and not SelectedRecipe, because the player may have selected
        // another recipe by then.
        string id = recipe.ItemId;
        // Allows one request per recipe at a time. A second tap would send the same mode again, as
        // IsFavourite is not changed here; other recipes are not held up.
        if (RequestsInProcess.Contains(id))
        {
            VantorLog.LogImportant(
                LogCategory.UI,
                "User press Star button several times, before server response. Usually it's not error"
            );
            return;
        }

        RequestsInProcess.Add(id);
        // Mode is the wanted state: 0 for a recipe that is a favourite now, 1 for one that is not.
        // The id is released whatever the reply says, so a refusal does not block further tries.
        _remoteCommunication.InvokeEvent(
            RemoteEventName.craft_favorite_mode,
            new AddToFavouriteRequest { Mode = recipe.IsFavourite ? 0 : 1, craftId = id },
            _ =>
            {
                RequestsInProcess.Remove(id);
                Raise(GameEvents.CRAFT_DATA_UPDATED);
            }
        );
    }
}
