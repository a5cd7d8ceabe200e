/*
 * Keeps the city scene, the timers and the progress entries in step with the player's houses and
 * workers. Initialize spawns the houses, or waits for the login to do so, and subscribes to the
 * messages that drive the rest. New player data rebuilds the timers and replaces outdated models,
 * while a server time update refreshes the end times before the timers. An ended timer only raises
 * a message; it does not change the house. Clicks from the scene and from the UI meet in
 * ExecuteClickHouse, and the upgrade requests rebuild the progress entries after each accepted
 * reply.
 */
namespace Korvo.Game.Controllers;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.CityScene;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Presentation;
using Korvo.Settings.Content;
using Korvo.Tasks;
using Korvo.UI;
using KorvoGame.CityScene;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Manages the player's buildings: creates them in the scene, handles clicks on them, sends requests, and updates them
/// when an upgrade ends.
/// </summary>
public sealed partial class CityController(
    Player player,
    RemoteCommunication remoteCommunication,
    ProgressProvider progressProvider,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger,
    CacheDataController cacheDataController,
    CityView cityView,
    TimerController timerController,
    CameraDirector cameraDirector,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    PlayerHouses playerHouses,
    IPrefsStorageController playerPrefsController
) : IInitializable, IDisposable
{
    readonly CompositeDisposable _subscriptions = new();
    /// <summary>
    /// Replaced on each call of UpdateHousesProgress, so it is kept apart from _subscriptions,
    /// which lasts until Dispose.
    /// </summary>
    CompositeDisposable _progressBindings = new();

    CityStyle Style => clientConfigs.Value.CityConfig.GetCurrentStyle();

    public void Initialize()
    {
        if (player.IsInited.Value)
            SpawnHouses();
        else
            gameMessenger.Subscribe<LoginSignal>(PlayerLogin); // Unsubscribes itself after the first login.
        UpdateHousesProgress();

        _subscriptions.Add(uiMessenger.Subscribe(HOUSE_SELECT, UIHouseClick));
        _subscriptions.Add(uiMessenger.Subscribe(HOUSE_SELECT_TOWN_HALL, UIHouseClick));
        _subscriptions.Add(uiMessenger.Subscribe(GameEvents.PLAYER_DATA_UPDATED, OnPlayerDataUpdated));
        // The signal is raised first. It updates the end times, from which the second handler starts the timers.
        _subscriptions.Add(gameMessenger.Subscribe<ServerTimeUpdate>(OnServerTimeUpdated));
        _subscriptions.Add(uiMessenger.Subscribe(GameEvents.SERVER_TIME_UPDATED, OnServerTimeUpdatedUI));
        // In a battle, BattleEndController handles these two messages, and returns to the town first.
        _subscriptions.Add(uiMessenger.Subscribe(MAP_CLOSE, _ => uiMessenger.Raise(GO_TO_HOME_SCREEN)));
        _subscriptions.Add(
            uiMessenger.Subscribe(TRY_SHOW_SPELLS_SCREEN_NODE, _ => uiMessenger.Raise(SHOW_SPELLS_SCREEN_NODE))
        );

        // The end times must be refreshed first, because the timers are computed from them.
        // SetTimers is not used here, so upgrades that are already complete raise no HOUSE_UPDATED
        // at this point.
        UpdateTimestamps();
        ProcessHouseData();
        ProcessWorkerData();
    }

    public void Dispose()
    {
        _subscriptions.Dispose();
        _progressBindings.Dispose();
        // These two handlers are not in _subscriptions. The first is still registered if no login
        // came, the second if a download warning is still waiting for the building's screen.
        gameMessenger.Unsubscribe<LoginSignal>(PlayerLogin);
        Channel.RemoveHandler<EnterNodeMessage>(WarnOnBuildingScreen);
    }

    /// <summary>Returns null if the city has no style.</summary>
    public List<CityWeatherConfig> GetWeatherConfig() => Style?.WeatherConfigs;

    // ---- buildings in the scene ----

    void PlayerLogin(LoginSignal signal)
    {
        gameMessenger.Unsubscribe<LoginSignal>(PlayerLogin);
        SpawnHouses();
    }

    void SpawnHouses() => playerHouses.AllHouses.ForEach(house => cityView.SpawnHouse(house, Style));

    void OnPlayerDataUpdated(UIMessage message)
    {
        SetTimers();
        CheckLoadedBuildingPrefabs();
    }

    /// <summary>
    /// Respawns each building whose model in the scene differs from the one its house now calls
    /// for, for example after a new level or tutorial step. Houses that are not in the scene yet
    /// are skipped.
    /// </summary>
    void CheckLoadedBuildingPrefabs()
    {
        foreach (var house in playerHouses.AllHouses)
        {
            if (!cityView.CreatedHouses.TryGetValue(house.Type, out var created))
                continue;

            bool hasOtherModel = created.VisualId != house.VisualPref?.RuntimeKey;
            if (hasOtherModel)
            {
                cityView.SpawnHouse(house, Style);
                // Linked buildings are spawned again together with this one, even if their own
                // model is unchanged.
                foreach (string type in house.GetLinkedBuildings())
                {
                    var linked = playerHouses.GetHouseByType(type);
                    if (linked != null)
                        cityView.SpawnHouse(linked, Style);
                }
            }
            else if (house.Status == CityHouse.UpgradeStatus.Upgrading)
            {
                // Reached only if the model was kept, so a building that was just respawned is not
                // handled here.
                created.BuildingScript.OrNull()?.InstantShowScafolds();
            }
        }
    }

    // ---- clicks ----

    /// <summary>Handles a click on a building in the scene.</summary>
    public void ClickHouseByType(string houseType)
    {
        var house = playerHouses.GetHouseByType(houseType);
        if (house != null && house.Status != CityHouse.UpgradeStatus.NonAvailable)
            ExecuteClickHouse(house, ignoreVisibility: false);
    }

    void UIHouseClick(UIMessage message)
    {
        if (message.Parameters is not { Length: > 0 })
            return;
        // The first parameter is the id of the house. Unlike a click in the scene, this path does
        // not check for NonAvailable.
        var house = playerHouses.GetHouse(message.Parameters[0], isCanReturnOldVersion: false);
        if (house != null)
            ExecuteClickHouse(house, ignoreVisibility: message.MessageName == HOUSE_SELECT_TOWN_HALL);
    }

    void ExecuteClickHouse(CityHouse house, bool ignoreVisibility)
    {
        if (player.AccountInfo.TutorialStep.Value == TutorialType.PreHard)
            return;
        // A building is clickable only from its own camera point. HOUSE_SELECT_TOWN_HALL skips
        // this test, so it works from any point.
        if (!ignoreVisibility && house.CameraVisiblePosition != cameraDirector.CurrentPoint)
            return;

        // The house is stored before the message is raised, so that a receiver can read the
        // selection from the cache. The message's name is the type of the house.
        cacheDataController.AddCacheData(UIConst.SELECTED_HOUSE_CACHE_NAME, house);
        uiMessenger.Raise(house.Type);
        gameMessenger.RaiseEvent(new PlayAudioEventSignal(clientConfigs.Value.AudioConfig.NormalKnob, 0));
    }

    // ---- timers ----

    void OnServerTimeUpdated(ServerTimeUpdate signal)
    {
        try
        {
            UpdateTimestamps();
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.REMOTE, $"City controller time update exception: {e}");
        }
    }

    void OnServerTimeUpdatedUI(UIMessage message)
    {
        try
        {
            SetTimers();
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.REMOTE, $"City controller UI time update exception: {e}");
        }
    }

    void UpdateTimestamps()
    {
        foreach (var house in playerHouses.AllHouses)
            house.UpdateTimeStamp();
        foreach (var worker in player.UnitStorage.AllWorkers)
            worker.UpdateTimeStamp();
    }

    void SetTimers()
    {
        ProcessHouseData();
        ProcessWorkerData();
        // Completed upgrades are reported at once, and again on each later call while they stay
        // complete. FindAll builds a separate list, so a handler that changes AllHouses does not
        // disturb this loop.
        foreach (var house in playerHouses.AllHouses.FindAll(house => house.IsUpgradeComplete))
            OnUpgradeTimerComplete(house);
    }

    void ProcessHouseData()
    {
        // The whole group is stopped and rebuilt, so no house keeps an outdated timer. With 4.7
        // seconds left, RemainingSeconds gives 4 and the timer runs for 5, so it does not fire
        // before the end.
        timerController.StopTimerGroup(UIConst.UPGRADE_BUILDINGS_TIMERS_NAME);
        foreach (var house in playerHouses.AllHouses.Where(house => house.IsUpgradeInProcess))
            timerController.AddTimer(
                house.ID,
                house.RemainingSeconds + 1, // because the seconds were rounded down
                OnUpgradeTimerComplete,
                house,
                UIConst.UPGRADE_BUILDINGS_TIMERS_NAME
            );
    }

    /// <summary>
    /// Called by the timer with the house as payload, and directly by SetTimers. The message
    /// carries the id of the house.
    /// </summary>
    void OnUpgradeTimerComplete(object payload)
    {
        if (payload is CityHouse house)
            uiMessenger.RaiseEvent(new UIMessage(HOUSE_UPDATED, house.ID));
    }

    void ProcessWorkerData()
    {
        timerController.StopTimerGroup(UIConst.WORKER_COOLDOWN_TIMERS_NAME);
        // An end time of 0 means that no cooldown is set, so the worker gets no timer.
        foreach (var worker in player.UnitStorage.AllWorkers.Where(worker => worker.ServerData.CooldownTimeEnd != 0))
            timerController.AddTimer(
                worker.Id,
                worker.CooldownRemainingSeconds + 1, // because the seconds were rounded down
                _ => uiMessenger.Raise(WORKER_COOLDOWN_UPDATED),
                worker,
                UIConst.WORKER_COOLDOWN_TIMERS_NAME
            );
    }

    void UpdateHousesProgress()
    {
        // Clears by type, because an upgrade changes the id of a house, and removal by the current
        // id could miss the old entry. The old bindings are disposed before new ones are made;
        // otherwise each call would add another subscription per house.
        progressProvider.UnregisterAllByType(ProgressType.HouseUpgrade);
        _progressBindings.Dispose();
        _progressBindings = new();
        foreach (var house in playerHouses.AllHouses)
            _progressBindings.Add(
                house.UpgradeTimeEnd.Subscribe(_ =>
                {
                    // Removed first, so that a changed end time replaces the entry instead of
                    // adding a second one. If the house is no longer upgrading, it stays removed.
                    progressProvider.Unregister(ProgressType.HouseUpgrade, house.ID);
                    if (house.Status == CityHouse.UpgradeStatus.Upgrading)
                        progressProvider.Register(ProgressType.HouseUpgrade, new HouseBuildingProgress(house));
                })
            );
    }
}
