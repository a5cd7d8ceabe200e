/*
 * Connects the quest list with the rest of the game. The selected quests live in the shared cache,
 * where the handlers subscribed in ShowAnimationStart look them up when a UI message arrives.
 * Those handlers collect rewards, replace the daily quests, or lead the player to the place where
 * a quest is done. For the last, ProcessTarget prepares the selection in the matching storage or
 * cache and then raises the message that opens the screen, after which a signpost script may
 * start.
 */
namespace Korvo.UI.Window;

using DailyMissions;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO.Quests;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.Game.Shop;
using Korvo.Game.Technology;
using Korvo.Logging;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The list of quests. The player collects rewards here, or opens the right screen for a quest.</summary>
public sealed class QuestsScreenView : BaseWindow
{
    const string Background = "Background";
    const string ResourceIcon = "ResourceIcon";
    const string PvPProfile = "show_pvp_profile_node";

    /// <summary>
    /// The message that opens a building. It is named after the school, but opens the building that is selected in the
    /// cache.
    /// </summary>
    const string Building = HousesConst.SCHOOL_HOUSE;

    [Authored("fly")]
    FlyItemComponent _flyComponent;

    [Authored("lines")]
    GridCarouselDataView _questLines;
    bool _showServiceQuests;
    CacheDataController _cacheController;
    QuestData _questData;
    QuestController _questController;
    CampaignStorage _campaignStorage;
    ActivityStorage _activityStorage;
    CraftStorage _craftStorage;
    UnitStorage _unitStorage;
    TechnologyStorage _technologyStorage;
    PlayerHouses _playerHouses;
    ItemRequestsStorage _itemRequestsStorage;
    TransformsController _transformsController;
    ShopStorage _shopStorage;
    ClansStorage _clansStorage;

    [Inject]
    void Construct(
        CacheDataController cache,
        QuestData questData,
        QuestController questController,
        TransformsController transforms
    )
    {
        _cacheController = cache;
        _questData = questData;
        _questController = questController;
        _transformsController = transforms;
    }

    [Inject]
    void ConstructPlaces(
        CampaignStorage campaigns,
        ActivityStorage activities,
        CraftStorage crafts,
        UnitStorage units,
        TechnologyStorage technologies,
        PlayerHouses houses,
        ItemRequestsStorage requests,
        ShopStorage shop,
        ClansStorage clans
    )
    {
        _campaignStorage = campaigns;
        _activityStorage = activities;
        _craftStorage = crafts;
        _unitStorage = units;
        _technologyStorage = technologies;
        _playerHouses = houses;
        _itemRequestsStorage = requests;
        _shopStorage = shop;
        _clansStorage = clans;
    }

    /// <summary>
    /// Read from the cache on each access, so two reads can give different quests. The handlers
    /// therefore copy it to a local before they use it more than once.
    /// </summary>
    BaseQuest SelectedQuest => _cacheController.GetData<BaseQuest>(UIConst.SELECTED_QUEST_CACHE_NAME);
    DailyQuest SelectedDailyQuest => _cacheController.GetData<DailyQuest>(UIConst.SELECTED_DAILY_QUEST_CACHE_NAME);

    protected override void Started()
    {
        base.Started();
        _showServiceQuests = Prefs.GetInt(PlayerPrefsConst.SHOW_SERVICE_QUESTS) == 1;
        _questData.ShowServiceQuests(_showServiceQuests);
        Raise(UPDATE_QUEST_UI);
    }

    public override void PrepareShow()
    {
        _questData.UpdateDefaultSelectedCategory();
        // Coming back to this window keeps the player's earlier choice if it is still listed; a
        // fresh opening starts at the next quest.
        if (IsReturn)
            KeepQuestSelected();
        else
            SelectQuest(_questData.NextQuest);
        base.PrepareShow();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Subscribe(MAIN_CATEGORY_SELECTED, MainCategorySelected);
        Subscribe(TRY_TAKE_QUEST_REWARD, TakeQuestReward);
        Subscribe(TRY_TAKE_DAILY_QUEST_REWARD, TakeDailyQuestReward);
        Subscribe(SHOW_QUEST_EXECUTION, ShowQuestExecutionPlace);
        Subscribe(REFRESH_DAILY_QUESTS, ReplaceDailyQuests);
        Subscribe(SHOW_DAILY_QUEST_EXECUTION, ShowDailyQuestExecutionPlace);
        Subscribe(UPDATE_QUEST_UI, KeepQuestSelected);
    }

    /// <summary>Selects the next quest if the selected one is no longer in the list.</summary>
    void KeepQuestSelected()
    {
        if (!_questData.AllQuests.Contains(SelectedQuest))
            SelectQuest(_questData.NextQuest);
    }

    void SelectQuest(BaseQuest quest)
    {
        _cacheController.AddCacheData(UIConst.SELECTED_QUEST_CACHE_NAME, quest);
        _questLines.ScrollToElement(quest, _questData.IndexInStory(quest), isInstant: true);
    }

    void MainCategorySelected()
    {
        // A cache entry of another type, or none, leaves the category as it was, but the list is
        // told to update in either case.
        if (_cacheController.GetData(UIConst.SELECTED_MAIN_CATEGORY_CACHE_NAME) is QuestCategory category)
            _questData.SelectedCategory = category;
        Raise(UPDATE_QUEST_UI);
    }

    /// <summary>Collects the reward. The items fly at once, without waiting for the server.</summary>
    void TakeQuestReward()
    {
        // The local keeps the request and the animation on the same quest, even if the cached
        // selection changes in between.
        var quest = SelectedQuest;
        if (quest == null)
            return;

        _questController.TakeQuestReward(quest.Id, quest.QuestId, onComplete: null);

        // The page is found by its object name, so a QuestId of 12 needs an object called
        // pages_quests_12. The reward has been requested by now, so a missing page costs only the
        // animation.
        var page = _transformsController.GetTransform(
            new() { ViewName = nameof(QuestsScreenView), ObjectName = "pages_quests_" + quest.QuestId }
        );
        if (!page)
            return;

        // Rewards and cells are paired by position, so the background must be left out or it would
        // take the place of a cell. Zip stops at the shorter list: three rewards and two cells
        // animate the first two.
        var cells = page.Children.Where(child => child.Name != Background);
        foreach (var (item, cell) in quest.RewardItemsList.Zip(cells))
        {
            // A cell can hold several objects with the icon's name, and an item flies from each of
            // them.
            var icons = cell.Object.GetComponentsInChildren<RectTransform>().Where(rect => rect.Name == ResourceIcon);
            foreach (var icon in icons)
                _flyComponent.CreateFlyingItem(item, icon);
        }
    }

    void TakeDailyQuestReward()
    {
        if (SelectedDailyQuest is { } quest)
            _questController.TakeDailyQuest(quest.QuestId);
    }

    /// <summary>Replaces the daily quests. If one of them is partly done, the player must confirm.</summary>
    void ReplaceDailyQuests()
    {
        // Asks only when the daily category is selected and has a half-done quest, since a refresh
        // would lose that progress. Otherwise the refresh is requested at once.
        if (_questData.SelectedCategory is DailyQuestCategory { IsAnyHalfDone: true } today)
        {
            // A copy of the value, not of the object: the callback reads DailyData again and
            // compares, so a change made while the dialog is open is noticed.
            long shownUpdateTime = today.DailyData.NextUpdateTime;
            DialogWindow.Instance.ShowDialogYesNo(
                "quests.renew_title",
                "quests.renew_text",
                () =>
                {
                    // Does nothing if a new day has brought other quests, which the player has not seen yet.
                    if (today.DailyData.NextUpdateTime == shownUpdateTime)
                        _questController.RefreshDailyQuests();
                },
                onCancel: null
            );
        }
        else
        {
            _questController.RefreshDailyQuests();
        }
    }

    void ShowQuestExecutionPlace()
    {
        var quest = SelectedQuest;
        if (quest == null)
            return;

        // Such a quest opens no screen of its own and only goes back, but its signpost script can
        // still start below.
        if (quest.DisableQuickShow)
            GameEventMessage.SendBack();
        else
            ProcessTarget(quest.Target);

        // The quest's own script comes first, and the one derived from its target is used only
        // when that is null.
        if (quest is not TutorialQuest) // The script of a tutorial quest is already running.
            StartSignpostScript(quest.VisualScript ?? QuestDestinations.GetSignpostScript(quest.Target));
    }

    void ShowDailyQuestExecutionPlace()
    {
        var quest = SelectedDailyQuest;
        if (quest == null)
            return;

        ProcessTarget(quest.Target);
        StartSignpostScript(QuestDestinations.GetSignpostScript(quest.Target));
    }

    void StartSignpostScript(string script)
    {
        // Null means that there is no signpost for this target, so no signal is raised.
        if (script != null)
            _gameMessenger.RaiseEvent(
                new TutorialSignal(TutorialSignal.SignalType.Start, tutorialQuestId: "", tutorialQuestUid: "", script)
            );
    }

    /// <summary>
    /// Opens the place where a target can be fulfilled. The selection is made before the message is
    /// raised, so it is ready when the screen opens. The daily and rating battles must stay above
    /// the general BattleQuest case, which takes the remaining battle types.
    /// </summary>
    void ProcessTarget(BaseQuestTarget target)
    {
        switch (target)
        {
            case BattleQuest { BattleType: BattleType.DAILY }:
                // Without a daily mission activity nothing is selected, but the map still opens.
                _activityStorage.Activities.OfType<DailyMissionActivity>().FirstOrDefault()?.SelectMission();
                Raise(SHOW_MAP_SCREEN_NODE);
                break;
            case BattleQuest { BattleType: BattleType.RATING_PVP }:
                Raise(PvPProfile);
                break;
            case BattleQuest battle:
                // The default goes first, so that the choice for the quest's own mission is
                // applied after it and is not overwritten.
                _campaignStorage.SelectMissionByDefault(regionId: ""); // in the last visited region
                _campaignStorage.SelectMissionLeadingTo(battle.MissionTemplateId);
                Raise(SHOW_MAP_SCREEN_NODE);
                break;
            case CraftQuest craft:
                // No recipe but a rarity means that any gear will do: an empty id with a rarity
                // set picks a craftable gear recipe, or passes null if there is none. A given
                // recipe id is used whatever the rarity.
                bool isAnyGear = craft is { RecipeTemplateId: null or "", RarityType: not Rarity.None };
                _craftStorage.SetMergeMode(isMergeModeActive: false);
                _craftStorage.SelectRecipeLeadingTo(
                    isAnyGear ? _craftStorage.FindCraftableGearRecipe()?.ItemId : craft.RecipeTemplateId
                );
                Raise(SHOW_CRAFT_SCREEN_NODE);
                break;
            case EquipQuest equip:
                // If the hero is not found, no message is raised and the quest list stays open.
                if (_unitStorage.GetBattleUnitByTemplateId(equip.HeroTemplateId) is { } hero)
                    Open(UIConst.SELECTED_UNIT_CACHE_NAME, hero, PROFILE_OPEN);
                break;
            case TechnologyQuest technology:
                Open(
                    UIConst.SELECTED_TECHNOLOGY_CACHE_NAME,
                    _technologyStorage.GetTechnology(technology.TemplateId),
                    "show_technology_screen_node"
                );
                break;
            case BuildQuest build:
                // Checked before going back, so the player stays in the quest list when there is
                // no such house to show.
                if (_playerHouses.GetHouseByType(build.TemplateId) is not { } house)
                    break;
                GameEventMessage.SendBack();
                Open(UIConst.SELECTED_HOUSE_CACHE_NAME, house, Building);
                break;
            case TowerQuest:
                Raise(SHOW_TOWER_SCREEN_NODE);
                break;
            case GrindBattleQuest grind:
                // A mission named by the quest is preferred; if the campaign does not have it, the
                // last available grind mission is used.
                if (_campaignStorage.FindMissionByName(grind.TemplateId) != null)
                    _campaignStorage.SetMissionToSelect(grind.TemplateId);
                else
                    _campaignStorage.SelectLastAvailableGrindMission();
                Raise(SHOW_MAP_SCREEN_NODE);
                break;
            case CitizenGoldQuest or SellItemQuest:
                // The window goes back in either case, and the popup follows only if there is a
                // request to show.
                GameEventMessage.SendBack();
                if (_itemRequestsStorage.GetFirstRequest() is { } request)
                    Open(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME, request, "show_item_request_popup_node");
                break;
            case ShopItemQuest:
                _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_SUPER_PREMIUM_ID);
                Raise(SHOW_SHOP_SCREEN_VIEW);
                break;
            case ClanBossQuest:
                _clansStorage.SelectBossTab();
                Raise(SHOW_CLAN_SCREEN_VIEW);
                break;
            default:
                // For targets in town, going back is the expected result. Other types reach this
                // point only when no case handles them, so they are logged, and the player still
                // goes back.
                if (!QuestDestinations.IsInTown(target))
                    VantorLog.LogError(LogCategory.UI, $"There is no screen for quests of the type {target.Type}");
                GameEventMessage.SendBack();
                break;
        }
    }

    /// <summary>
    /// Stores the object before raising the message, because the handler may look it up in the
    /// cache at once.
    /// </summary>
    void Open(string cacheEntry, object thing, string message)
    {
        _cacheController.AddCacheData(cacheEntry, thing);
        Raise(message);
    }
}
