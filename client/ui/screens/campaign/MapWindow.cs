namespace Korvo.UI.Window;

using System.Numerics;
using DailyMissions;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Extensions;
using Korvo.Game.InGameEvents;
using Korvo.Game.Player;
using Korvo.GrindBattles;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.SceneManagment;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The map of a campaign. It scrolls so that the selected mission is visible beside its panel.</summary>
public sealed class MapWindow : BaseWindow
{
    public const float SIDE_MENU_WIDTH = 710;
    const float MapHeight = 1080;
    const float SlideTime = 0.25f;
    const string Node = "MapScreenNode";
    const string NeedGoToShop = "NeedGoToShop";

    [Authored("model")]
    ContextDataViewModel _screenViewModel;

    [Authored("scroll")]
    ScrollView _scrollRect;

    [Authored("previous")]
    SceneObject _prevCampaignButton;

    [Authored("next")]
    SceneObject _nextCampaignButton;

    [Authored("markers")]
    AbstractPrefabSpawnerDataView _missionsSpawner;

    [Authored("safe")]
    RectTransform _safeAreaTransform;

    CampaignStorage _campaignStorage;
    CacheDataController _cache;
    TransformsController _transforms;
    GrindBattlesStorage _grindBattles;
    InGameEventsStorage _inGameEvents;
    ActivityStorage _activities;
    SceneManager _sceneManager;
    Tween _slide;
    int _currentCampaignIdx;
    bool _isViewShowed;
    bool _isMissionsCreated;

    /// <summary>The X position to restore on return. Null unless the player left the map with the panel open.</summary>
    float? _xToRestore;

    bool _isPanelOpen;

    /// <summary>The frame in which the panel was last closed.</summary>
    int _panelClosedFrame;

    [Inject]
    void Construct(
        CampaignStorage campaignStorage,
        [Id("MetaSocket")] WebSocketClient client,
        CacheDataController cache,
        TransformsController transforms,
        GrindBattlesStorage grindBattles,
        InGameEventsStorage inGameEvents,
        ActivityStorage activities,
        SceneManager sceneManager
    )
    {
        _campaignStorage = campaignStorage;
        _cache = cache;
        _transforms = transforms;
        _grindBattles = grindBattles;
        _inGameEvents = inGameEvents;
        _activities = activities;
        _sceneManager = sceneManager;
        _gameMessenger.Subscribe<MissionsUpdateSignal>(_ => _screenViewModel.ExecuteUpdate()).AddTo(Object);
        client.SendMessage(nameof(RemoteEventName.missions_get), Json.Write(new SimpleStringDto()));
        _uiMessenger.Subscribe(DAILY_MISSIONS_UPDATED, _ => OnDailyMissionsUpdated()).AddTo(Object);
        _uiMessenger.Subscribe(MISSION_SHOWED, OnMissionWindowShow).AddTo(Object);
        _uiMessenger.Subscribe(MISSION_WINDOW_HIDE, OnHideSideMenu).AddTo(Object);
        _missionsSpawner.OnCompleteUpdate += MissionsSpawnerOnOnCompleteUpdate;
        inGameEvents.OnInGameEventsUpdated += OnInGameEventsUpdated;
    }

    List<Campaign> Campaigns => _campaignStorage.CurrentRegion?.Campaigns ?? [];
    Campaign CurrentCampaign => _campaignStorage.CurrentRegion?.CurrentCampaign;
    BaseMission SelectedMission => _cache.GetData<BaseMission>(UIConst.SELECTED_CAMPAIGN_MISSION_CACHE_NAME);

    protected override void Destroyed()
    {
        _missionsSpawner.OnCompleteUpdate -= MissionsSpawnerOnOnCompleteUpdate;
        _inGameEvents.OnInGameEventsUpdated -= OnInGameEventsUpdated;
        base.Destroyed();
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _isViewShowed = false;
        // Lets other screens select a mission again. An automatic battle prevents that while the map is shown.
        RunWhenHidden(_campaignStorage.ResetAutoBattleStatus);

        SwitchToSelectedMission();
        if (!IsReturn)
            UpdateMapWidth(); // This also scrolls to the start of the map.
        Subscribe(NeedGoToShop, () => RaiseAfterTransition(SHOW_SHOP_SCREEN_VIEW));
    }

    protected override void PrepareHide()
    {
        Raise(ON_HIDE_MAP_SCREEN_NODE);
        // If the panel was open, it opens again on return, and the map moves back to this position. Leaving the map
        // also closes the panel, perhaps earlier in this frame.
        bool wasPanelOpen = _isPanelOpen || _panelClosedFrame == Clock.FrameCount;
        _xToRestore = wasPanelOpen ? _scrollRect.Content.AnchoredPosition.X : null;
        base.PrepareHide();
    }

    /// <summary>In a window of another size, the panel could cover the mission, so the map is moved again.</summary>
    protected override void RectChanged()
    {
        _xToRestore = null;
        if (_isPanelOpen)
            Clock.NextFrame(MakeRoomForPanel, this);
    }

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        base.OnEnterNodeMessageReceive(message);
        if (message.Node?.Name != Node)
            return;

        _isViewShowed = !message.isStarted;
        if (_isViewShowed)
            SelecteMissionIfNeed();
    }

    public void NextCampaign() => OnCampaignSelected(_currentCampaignIdx + 1);

    public void PrevCampaign() => OnCampaignSelected(_currentCampaignIdx - 1);

    /// <summary>
    /// Opens the panel of the mission that was selected last. If that mission is on another map, the map changes first.
    /// </summary>
    public void ShowSidePanel()
    {
        var mission = SelectedMission;
        if (mission == null)
            return;

        bool isOnThisMap = CurrentCampaign?.GetMission(mission.ID) != null;
        if (isOnThisMap)
        {
            ShowMission();
        }
        else
        {
            _campaignStorage.SetMissionToSelect(mission.ID);
            SelecteMissionIfNeed(); // This also changes the map.
        }
    }

    void OnCampaignSelected(int index)
    {
        _currentCampaignIdx = Math.Clamp(index, 0, Campaigns.Count - 1);
        _campaignStorage.SetCurrentCampaign(_currentCampaignIdx);
        _screenViewModel.ExecuteUpdate();
        Raise(HIDE_SIDE_MENU);
        UpdateCampaignButton();
        UpdateMapWidth();
    }

    void MissionsSpawnerOnOnCompleteUpdate()
    {
        _isMissionsCreated = true;
        SelecteMissionIfNeed();
    }

    /// <summary>Shows the mission that another screen has selected, if there is one and the map is ready.</summary>
    void SelecteMissionIfNeed()
    {
        if (!_isViewShowed || !_isMissionsCreated || _campaignStorage.MissionToSelect is not { } mission)
            return;

        if (mission.GetBattleType() == BattleType.GRIND)
            _grindBattles.SetCurrentGrind(mission, forceSetMission: false);
        else
            _cache.AddCacheData(UIConst.SELECTED_CAMPAIGN_MISSION_CACHE_NAME, mission);

        SwitchToSelectedMission();
        UpdateMapWidth();
        _campaignStorage.MissionToSelect = null;
        _screenViewModel.ExecuteUpdate();
        Clock.NextFrame(ShowMissionWhenMarked, this);
    }

    // Waits for the markers, because those of another campaign may still be loading. They are placed one frame later.
    void ShowMissionWhenMarked() =>
        Clock.NextFrame(_missionsSpawner.IsAllLoaded ? ShowMission : ShowMissionWhenMarked, this);

    /// <summary>Opens the panel of the selected mission, selects its marker and moves the map.</summary>
    void ShowMission()
    {
        Raise(SHOW_MISSION);
        Raise(MISSION_SHOWED);
    }

    void SwitchToSelectedMission()
    {
        _campaignStorage.CorrectRegionAndCampaignForSelectedMission();
        if (CurrentCampaign != null)
            _currentCampaignIdx = Campaigns.IndexOf(CurrentCampaign);
        UpdateCampaignButton();
    }

    void UpdateCampaignButton()
    {
        _prevCampaignButton.SetActive(_currentCampaignIdx > 0);
        _nextCampaignButton.SetActive(_currentCampaignIdx + 1 < Campaigns.Count);
    }

    void UpdateMapWidth()
    {
        _slide?.Kill(complete: true);
        var content = _scrollRect.Content;
        content.SizeDelta = content.SizeDelta with { X = CurrentCampaign?.MapWidth ?? 0 };
        content.AnchoredPosition = default;
        _xToRestore = null;
        _scrollRect.StopMovement();
    }

    void OnMissionWindowShow(UIMessage message)
    {
        _isPanelOpen = true;
        MakeRoomForPanel();
    }

    void MakeRoomForPanel()
    {
        if (SelectedMission is not { } mission)
            return;
        string id = mission.GetBattleType() == BattleType.GRIND ? _grindBattles.CurrentGrindId : mission.ID;
        if (
            FindTransform(ViewName, "missions_" + id)?.Parent is not RectTransform marker
            || FindTransform("MissionScreenView", "side_panel") is not { } panel
        )
            return;

        _slide?.Kill();
        var viewport = _scrollRect.VisibleRect;
        var content = _scrollRect.Content;
        // Measured from the window's edge, because the width of the viewport may still be changing.
        float panelLeft = _safeAreaTransform.GetBoundsIn(Transform).Right - panel.Width;
        float distanceToPanel = panelLeft - marker.GetBoundsIn(Transform).Right;
        float shift = _xToRestore.HasValue ? _xToRestore.Value - content.AnchoredPosition.X : distanceToPanel;
        _xToRestore = null;
        if (shift >= 0)
        {
            NarrowView();
            return;
        }

        _scrollRect.StopMovement();
        _scrollRect.Horizontal = false;
        _slide = content
            .SlideTo(content.AnchoredPosition + new Vector2(shift, 0), SlideTime)
            .Unscaled()
            .OnComplete(NarrowView)
            .OnEnd(() => _scrollRect.Horizontal = true);

        void NarrowView() => viewport.SizeDelta = new(-SIDE_MENU_WIDTH, MapHeight);
    }

    void OnHideSideMenu(UIMessage message)
    {
        _isPanelOpen = false;
        _panelClosedFrame = Clock.FrameCount;
        _slide?.Kill();
        var viewport = _scrollRect.VisibleRect;
        _slide = Tween
            .To(() => viewport.SizeDelta, size => viewport.SizeDelta = size, new Vector2(0, MapHeight), SlideTime)
            .Unscaled()
            .OwnedBy(this);
    }

    RectTransform FindTransform(string view, string name) =>
        _transforms.GetTransform(new() { ViewName = view, ObjectName = name }).OrNull();

    // Each day brings new daily missions. If the selected one is gone, the current one is selected instead.
    void OnDailyMissionsUpdated()
    {
        if (
            SelectedMission is { IsDaily: true } chosen
            && _campaignStorage.FindMissionByName(chosen.ID) == null
            && _activities.Activities.OfType<DailyMissionActivity>().FirstOrDefault()?.GetCurrentMission() is { } next
        )
            _cache.AddCacheData(UIConst.SELECTED_CAMPAIGN_MISSION_CACHE_NAME, next);
        _screenViewModel.ExecuteUpdate();
    }

    // Leaves the map when the event to which its region belongs has ended. The map of the daily missions belongs to no
    // event, so it stays open. From a battle scene, the town has to be loaded first.
    void OnInGameEventsUpdated(List<BaseInGameEvent> events)
    {
        if (
            _viewState == ViewState.Hidden
            || _campaignStorage.CurrentRegion is not { } region
            || _activities.IsRegionExist(region.Id)
            || SelectedMission is { IsDaily: true }
        )
            return;
        Raise(_sceneManager.IsUIGraphInBattleMode ? MAP_CLOSE : GO_TO_HOME_SCREEN);
        Error.ShowLightError("error_event_over");
    }
}
