/*
 * Slides the mission panel in and out in reply to UI events, and passes its buttons on to the
 * battle starter, the expeditions and the shop. SHOW_MISSION leads to MissionClicked and
 * HIDE_SIDE_MENU to HidePanel; both check _isPanelShowed and then share AnimateMenu. PrepareShow
 * must run first, because it subscribes to these events and puts the panel in its closed place.
 * The selected mission is not stored here but read from the cache, where OnDailyMissionsUpdated
 * also replaces it.
 */
namespace Korvo.UI.Window;

using DailyMissions;
using Korvo.Audio;
using Korvo.Battle;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.GrindBattles;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The panel at the right side of the map. It describes the selected mission and starts the battle.</summary>
public sealed class MissionPopupView : BaseWindow, IHaveSounds
{
    const float SlideTime = 0.25f;

    [Authored("menu")]
    CanvasGroup _menuCanvasGroup;

    [Authored("openSound")]
    EventReference _openSoundEvent;

    [Authored("closeSound")]
    EventReference _closeSoundEvent;

    BattleStarterController _battleStarter;
    ShopStorage _shopStorage;
    GrindBattlesStorage _grindBattles;
    CacheDataController _cache;
    DailyMissionsController _dailyMissions;
    CampaignStorage _campaignStorage;
    Sequence _animationSequence;
    /// <summary>
    /// Changes when a slide starts, not when it ends, so a panel that is still opening already
    /// counts as open and can be closed at once.
    /// </summary>
    bool _isPanelShowed;

    /// <summary>Whether the panel was open when the player left the map. It then opens again when he returns.</summary>
    bool _reopensOnReturn;

    [Inject]
    void Construct(
        BattleStarterController battleStarter,
        ShopStorage shopStorage,
        GrindBattlesStorage grindBattles,
        CacheDataController cache,
        DailyMissionsController dailyMissions,
        CampaignStorage campaignStorage
    )
    {
        _battleStarter = battleStarter;
        _shopStorage = shopStorage;
        _grindBattles = grindBattles;
        _cache = cache;
        _dailyMissions = dailyMissions;
        _campaignStorage = campaignStorage;
    }

    RectTransform Menu => _menuCanvasGroup.Object.Rect;
    /// <summary>
    /// Read from the cache at each use, so a replaced mission object is seen immediately.
    /// </summary>
    BaseMission SelectedMission => _cache.GetData<BaseMission>(UIConst.SELECTED_CAMPAIGN_MISSION_CACHE_NAME);

    [Unused]
    public EventReference[] GetEvents() => [_openSoundEvent, _closeSoundEvent];

    public override void PrepareShow()
    {
        base.PrepareShow();
        Subscribe(SHOW_MISSION, MissionClicked);
        Subscribe(HIDE_SIDE_MENU, HidePanel);
        _dailyMissions.OnDailyMissionsUpdated += OnDailyMissionsUpdated;
        // Each show subscribes again, so each hide must unsubscribe. Otherwise one update would be
        // handled several times after the player has come back.
        RunWhenHidden(() => _dailyMissions.OnDailyMissionsUpdated -= OnDailyMissionsUpdated);
        _campaignStorage.OnMissionsUpdated += OnMissionStatusUpdated;
        RunWhenHidden(() => _campaignStorage.OnMissionsUpdated -= OnMissionStatusUpdated);

        // A slide that is still running would move the panel away from the place set below.
        _animationSequence?.Kill();
        // The panel is closed when shifted right by its own width, and open at X = 0. With a width
        // of 400 it waits at X = 400.
        Menu.AnchoredPosition = Menu.AnchoredPosition with { X = Menu.Width };
        _menuCanvasGroup.Alpha = 0;
        _isPanelShowed = false;
    }

    protected override void OnTransitionEnd()
    {
        base.OnTransitionEnd();
        if (IsReturn && _reopensOnReturn)
        {
            Raise(SHOW_MISSION); // opens this panel
            Raise(MISSION_SHOWED); // selects the marker and moves the map
        }
        // Cleared on a first show too, so the panel reopens once at most for each time the map was
        // left.
        _reopensOnReturn = false;
    }

    protected override void PrepareHide()
    {
        base.PrepareHide();
        // Must come before HidePanel, which sets _isPanelShowed to false.
        _reopensOnReturn = _isPanelShowed;
        HidePanel();
    }

    protected override void Destroyed()
    {
        _animationSequence?.Kill();
        base.Destroyed();
    }

    /// <summary>Opens the activities, not the previous screen. Does nothing while a battle is starting.</summary>
    public override bool HandleBackButton()
    {
        if (!_battleStarter.BattleStartInProgress.Value)
            Raise(SHOW_ACTIVITIES_SCREEN_NODE);
        return true;
    }

    /// <summary>
    /// Needs a selected mission in the cache, because its ID is sent with the event.
    /// </summary>
    public void StartBattle()
    {
        SetLastGrindIsAutoBattle(isAutoBattle: false);
        _uiMessenger.RaiseEvent(new UIMessage(TRY_START_MISSION, SelectedMission.ID));
    }

    /// <summary>
    /// Fights the current mission of the expeditions storage, not the one that SelectedMission
    /// returns.
    /// </summary>
    public void StartAutoBattle()
    {
        SetLastGrindIsAutoBattle(isAutoBattle: true);
        _battleStarter.TryStartMission(
            _grindBattles.CurrentMission,
            isAutoBattle: true,
            checkPlayerHeroes: true,
            onPreStart: () =>
            {
                // Removes the error of an earlier attempt before the battle's popup opens, so that
                // only a failure of this attempt can be shown.
                _cache.AddCacheData(UIConst.AUTOBATTLE_ERROR_CACHE_NAME, data: null);
                Raise(SHOW_AUTO_BATTLE_POPUP);
            },
            // The battle's popup closes and then shows the error.
            onFailStart: showError => _cache.AddCacheData(UIConst.AUTOBATTLE_ERROR_CACHE_NAME, showError)
        );
    }

    public void SetLastGrindIsAutoBattle(bool isAutoBattle) => _grindBattles.SetLastBattleType(isAutoBattle);

    public void GoToShop() => OpenShop(UIConst.SHOP_CATEGORY_CURRENCY_ID);

    /// <summary>Opens the shop for what is missing for an automatic battle: food, or otherwise tickets.</summary>
    public void GoToShopForAutoBattle() =>
        OpenShop(
            _grindBattles.RequiredBreadIsAvailable()
                ? UIConst.SHOP_CATEGORY_TICKETS_ID
                : UIConst.SHOP_CATEGORY_CURRENCY_ID
        );

    public void SelectShopCategory(string categoryId) => _shopStorage.TrySelectMainCategory(categoryId);

    public void NextDifficulty() => _grindBattles.SetNextGrindMission(prev: false);

    public void PrevDifficulty() => _grindBattles.SetNextGrindMission(prev: true);

    public void HidePanel()
    {
        // PrepareHide also calls this for a closed panel. Returning here avoids a needless
        // MISSION_WINDOW_HIDE event and closing sound.
        if (!_isPanelShowed)
            return;
        Raise(MISSION_WINDOW_HIDE);
        AnimateMenu(isShowing: false);
    }

    void MissionClicked()
    {
        // While the panel is open, a click on another marker does not start the slide or the sound
        // again.
        if (_isPanelShowed)
            return;
        Raise(MISSION_WINDOW_SHOW);
        AnimateMenu(isShowing: true);
    }

    void AnimateMenu(bool isShowing)
    {
        // Only one slide may move the panel. If the player closes it halfway through opening, the
        // old slide stops and the new one takes over.
        _animationSequence?.Kill();
        _isPanelShowed = isShowing;
        _gameMessenger.RaiseEvent(new CrossIconUpdate(isNeedShowArrow: false, isNeedUseDarkCross: isShowing));

        var target = Menu.AnchoredPosition with { X = isShowing ? 0 : Menu.Width };
        // Slide and fade are both inserted at 0, so they run together and the whole change takes
        // 0.25 seconds. The field is cleared at the end, so it refers only to an unfinished
        // sequence.
        _animationSequence = new Sequence()
            .Unscaled()
            .OnEnd(() => _animationSequence = null)
            .Insert(0, Menu.SlideTo(target, SlideTime, Ease.Linear))
            .Insert(0, _menuCanvasGroup.FadeTo(isShowing ? 1 : 0, SlideTime, Ease.Linear));
        _gameMessenger.RaiseEvent(new PlayAudioEventSignal(isShowing ? _openSoundEvent : _closeSoundEvent, delay: 0));
    }

    void OnMissionStatusUpdated() => Raise(UPDATE_MISSION_SCREEN);

    // Each update from the server replaces the daily missions by new objects, so the selected one is looked up again.
    void OnDailyMissionsUpdated(DailyMissionEntity daily)
    {
        // With no selected mission, or one that is not daily, the update does not concern this
        // panel.
        if (SelectedMission is not { IsDaily: true } selected)
            return;

        // If the update, its mission list or the selected ID is missing, the comparison with true
        // gives false and the panel closes.
        bool stillExists = daily?.MissionConfig?.Exists(mission => mission.Id == selected.ID) == true;
        if (stillExists)
            _cache.AddCacheData(
                UIConst.SELECTED_CAMPAIGN_MISSION_CACHE_NAME,
                _campaignStorage.FindMissionByName(selected.ID)
            );
        else
            HidePanel();
    }

    void OpenShop(string category)
    {
        // The category is selected before the event, so the shop already has it when it opens.
        SelectShopCategory(category);
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }
}
