/*
 * Chooses one hint for the screen that the player is on: the map button in the town, the campaign
 * among the activities, or a step on the map. Node messages record whether the map is open. Menu,
 * mission, region and battle events then only trigger UpdateMapState, which works out the hint
 * from the current state and not from the event. Subclasses set the target through _campaignId and
 * _missionId.
 */
namespace Korvo.Tutorial;

using Korvo.Battle;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Guides the player from the town to a mission of the first campaign, and into its battle.</summary>
public class BaseMissionTutorialUnit : UberTutorialUnit
{
    const string Map = "MapScreenView";
    const string Activities = "ActivitiesScreenView";

    BattleStarterController _battleStarter;
    /// <summary>
    /// Updated on whatever screen the menu message arrives, while the hint changes only in the
    /// town. ShowMapButton therefore knows about an open menu when the player comes back.
    /// </summary>
    bool _isSideMenuOnMainScreenShowed;

    /// <summary>Whether the window of the selected mission is open.</summary>
    bool _isMissionSideMenuShowed;
    /// <summary>
    /// True only once the map has finished opening. The start of any node's opening clears it, so
    /// later events can't draw map hints over another screen.
    /// </summary>
    bool _isOnMapScreen;

    [Inject]
    void Construct(BattleStarterController battleStarter) => _battleStarter = battleStarter;

    /// <summary>
    /// An override must name a campaign that the previous button leads to, because UpdateMapState
    /// offers no other direction.
    /// </summary>
    protected virtual string _campaignId => "campaign_1_1";
    protected virtual string _missionId => "camp_1_1";

    /// <summary>
    /// A null anywhere in the chain gives false, so the menu handlers then leave the hint alone.
    /// </summary>
    bool IsInTown => _sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage()?.Node?.Name == TownNode;

    protected override void Subscribe()
    {
        base.Subscribe();
        _uiMessenger.Subscribe(SHOW_SIDE_MENU, OnSideMenuShown);
        _uiMessenger.Subscribe(ON_SIDE_MENU_HIDDEN, OnSideMenuHidden);
        _uiMessenger.Subscribe(MISSION_SHOWED, OnMissionShowed);
        _uiMessenger.Subscribe(MISSION_WINDOW_SHOW, OnMissionWindowShow);
        _uiMessenger.Subscribe(MISSION_WINDOW_HIDE, OnMissionWindowHide);
        _gameMessenger.Subscribe<SplashScreenShowedSignal>(OnSplashScreenShowed);
        _campaignStorage.OnRegionsSelected += UpdateMapState;
        _battleStarter.BattleStartInProgress.OnlySubscribe(OnBattleStart);
    }

    /// <summary>
    /// Mirrors Subscribe line by line. A handler missing here would still be called after the step
    /// has ended, and could bring its hints back.
    /// </summary>
    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        _uiMessenger.Unsubscribe(SHOW_SIDE_MENU, OnSideMenuShown);
        _uiMessenger.Unsubscribe(ON_SIDE_MENU_HIDDEN, OnSideMenuHidden);
        _uiMessenger.Unsubscribe(MISSION_SHOWED, OnMissionShowed);
        _uiMessenger.Unsubscribe(MISSION_WINDOW_SHOW, OnMissionWindowShow);
        _uiMessenger.Unsubscribe(MISSION_WINDOW_HIDE, OnMissionWindowHide);
        _gameMessenger.Unsubscribe<SplashScreenShowedSignal>(OnSplashScreenShowed);
        _campaignStorage.OnRegionsSelected -= UpdateMapState;
        _battleStarter.BattleStartInProgress.Unsubscribe(OnBattleStart);
    }

    void OnSideMenuShown(UIMessage message)
    {
        _isSideMenuOnMainScreenShowed = true;
        if (IsInTown)
            HideHighlight();
    }

    void OnSideMenuHidden(UIMessage message)
    {
        _isSideMenuOnMainScreenShowed = false;
        if (IsInTown)
            ShowMapButton();
    }

    // The player has selected a mission on the map.
    void OnMissionShowed(UIMessage message) => UpdateMapState();

    void OnMissionWindowShow(UIMessage message) => SetMissionWindow(isShowed: true);

    void OnMissionWindowHide(UIMessage message) => SetMissionWindow(isShowed: false);

    /// <summary>
    /// The argument isn't used, because UpdateMapState reads BattleStartInProgress itself.
    /// </summary>
    void OnBattleStart(bool isInProgress) => UpdateMapState();

    void OnSplashScreenShowed(SplashScreenShowedSignal signal) => HideHighlight();

    void SetMissionWindow(bool isShowed)
    {
        _isMissionSideMenuShowed = isShowed;
        UpdateMapState();
    }

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message.Node == null)
            return;

        bool isOpening = message.isStarted;
        // Must be set before the branches below, because UpdateMapState returns at once while it
        // is false.
        _isOnMapScreen = !isOpening && message.Node.Name == MapNode;
        if (isOpening)
            HideHighlight();
        else if (_isOnMapScreen)
            UpdateMapState();
        else if (message.Node.Name == TownNode)
            ShowMapButton();
        else if (message.Node.Name == ActivitiesNode)
            ShowCampaignActivity();
        else
            HideHighlight();
    }

    // ---- hints ----

    void ShowMapButton()
    {
        if (!_isSideMenuOnMainScreenShowed)
            ShowClickHand("CityScreenView", "map_button", TapInterval, angle: 235);
    }

    void ShowCampaignActivity()
    {
        const string campaign = "activities_Campaign";
        WaitForObject(
            Activities,
            campaign,
            () =>
            {
                HideHighlight();
                ShowClickHand(Activities, campaign, TapInterval, angle: 25);
            }
        );
    }

    /// <summary>
    /// The order of the cases matters: a missing mission or a starting battle hides the hand, and a
    /// wrong campaign comes before any mission. For example, take camp_1_2 as the target in the
    /// right campaign. If camp_1_1 is selected, even with its window open, the hand points at
    /// missions_camp_1_2. Once camp_1_2 is selected and its window is open, it moves to
    /// start_battle_button.
    /// </summary>
    void UpdateMapState()
    {
        if (!_isOnMapScreen)
            return; // Regions can also change while the player is in the town.

        var mission = _cacheDataController.GetData<BaseMission>(UIConst.SELECTED_CAMPAIGN_MISSION_CACHE_NAME);
        if (mission == null || _battleStarter.BattleStartInProgress.Value)
            HideHighlight();
        else if (_campaignStorage.CurrentRegion?.CurrentCampaign?.Id != _campaignId)
            ShowClickHand(Map, "previous_campaign_button", TapInterval, angle: 0);
        else if (mission.MissionId == _missionId && _isMissionSideMenuShowed)
            ShowClickHand("MissionScreenView", "start_battle_button", TapInterval, angle: 180);
        else
            ShowClickHand(Map, "missions_" + _missionId, TapInterval, angle: 35);
    }
}
