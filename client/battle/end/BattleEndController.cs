namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.GrindBattles;
using Korvo.Remote;
using Korvo.SceneManagment;
using Korvo.Tasks;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Handles the end of a battle: creates the data for the result screens, opens them, and then opens the next screen.
/// Automatic battles are handled by another instance in the town, without an invite, model and log.
/// </summary>
public sealed class BattleEndController : IDisposable
{
    // The steps, of which an automatic battle only has 3 to 7:
    // 1. BattleFinishReceived: the battle server reports the end. From now on, the wait for the result is limited.
    // 2. BattleCompleteReceived: the result arrives from the meta server, perhaps before step 1. It is stored until the
    //    last snapshot has been shown.
    // 3. BattleComplete: BattleEnd gets the result.
    // 4. AdditionalDataReceived: the updaters add the data for the type of battle, and analytics is notified.
    // 5. InnerBattleComplete: the winners cheer. If the scene is still loading, this waits for it.
    // 6. ShowResult: the mission's last dialogue is played, and then the result screen opens.
    // 7. CloseResultScreen, NextBattleStart or RestartBattle: the player continues.

    const int ResultTimeoutInSeconds = 10;
    const int AdditionalDataTimeoutInSeconds = 2;

    /// <summary>
    /// The round after which the camera moves to the winners. After shorter battles, it does not, except in PvP.
    /// </summary>
    const int LastRound = 3;

    readonly BattleEnd _battleEnd;
    readonly BattleMessenger _battleMessenger;
    readonly UIMessenger _uiMessenger;
    readonly GameMessenger _gameMessenger;
    readonly SceneTransitorHelper _sceneTransitorHelper;
    readonly SceneManager _sceneManager;
    readonly TaskFactory _taskFactory;
    readonly DialogController _dialogController;
    readonly BattleStarterController _battleStarter;
    readonly BattleEventsSaverController _eventsSaver;
    readonly ItemFactory _itemFactory;
    readonly UnitStorage _unitStorage;
    readonly BattleUnitSource _battleUnitSource;
    readonly CampaignStorage _campaignStorage;
    readonly GrindBattlesStorage _grindBattlesStorage;
    readonly CacheDataController _cache;
    readonly BattleInviteCallbackModel _invite;
    readonly RemoteBattleModel _battleModel;
    readonly BattleLogsModel _logsModel;
    readonly MissionState _preBattleMissionState;
    readonly CompositeDisposable _subscriptions = new();

    /// <summary>The timer until the result must have arrived, and then the error message.</summary>
    IDisposable _resultWaiter;

    /// <summary>The wait for the updaters.</summary>
    IDisposable _eventsWaiter;
    IDisposable _showTimer;

    /// <summary>Whether the scene of the battle has loaded.</summary>
    bool _isReady;

    /// <summary>Whether the player has given up.</summary>
    bool _isLeave;

    [Unused]
    bool _dontShowEndScreen;

    bool _isResultReceived;

    public BattleEndController(
        BattleEnd battleEnd,
        BattleMessenger battleMessenger,
        UIMessenger uiMessenger,
        GameMessenger gameMessenger,
        SceneTransitorHelper sceneTransitorHelper,
        SceneManager sceneManager,
        TaskFactory taskFactory,
        DialogController dialogController,
        BattleStarterController battleStarter,
        BattleEventsSaverController eventsSaver,
        ItemFactory itemFactory,
        UnitStorage unitStorage,
        BattleUnitSource battleUnitSource,
        CampaignStorage campaignStorage,
        GrindBattlesStorage grindBattlesStorage,
        CacheDataController cache,
        BattleInviteCallbackModel invite = null,
        RemoteBattleModel battleModel = null,
        BattleLogsModel logsModel = null
    )
    {
        _battleEnd = battleEnd;
        _battleMessenger = battleMessenger;
        _uiMessenger = uiMessenger;
        _gameMessenger = gameMessenger;
        _sceneTransitorHelper = sceneTransitorHelper;
        _sceneManager = sceneManager;
        _taskFactory = taskFactory;
        _dialogController = dialogController;
        _battleStarter = battleStarter;
        _eventsSaver = eventsSaver;
        _itemFactory = itemFactory;
        _unitStorage = unitStorage;
        _battleUnitSource = battleUnitSource;
        _campaignStorage = campaignStorage;
        _grindBattlesStorage = grindBattlesStorage;
        _cache = cache;
        _invite = invite;
        _battleModel = battleModel;
        _logsModel = logsModel;
        if (invite?.Type == BattleType.PVE)
            _preBattleMissionState = campaignStorage.FindMissionByName(invite.MissionName)?.State ?? MissionState.Close;

        Subscribe(GameEvents.BATTLE_SCENE_LOAD_COMPLETE, SceneLoadCompleteHandle);
        Subscribe(BATTLE_RESULT_CLOSE, CloseResultScreen);
        Subscribe(MAP_CLOSE, () => GoToCity());
        Subscribe(TRY_SHOW_SPELLS_SCREEN_NODE, () => GoToCity(SHOW_SPELLS_SCREEN_NODE));
        Subscribe(BATTLE_START_NEXT, NextBattleStart);
        Subscribe(BATTLE_RESTART, RestartBattle);
        Subscribe(BATTLE_LEAVE_OK, () => _isLeave = true);

        void Subscribe(string message, Action handler) =>
            _subscriptions.Add(uiMessenger.Subscribe(message, _ => handler()));
    }

    public void Dispose()
    {
        _subscriptions.Dispose();
        _resultWaiter?.Dispose();
        _eventsWaiter?.Dispose();
        _showTimer?.Dispose();
        _gameMessenger.Unsubscribe<DialogEndSignal>(OnDialogEnded); // The dialogue may not have ended.
    }

    /// <summary>Lets the tutorial disable the result screens.</summary>
    [Unused]
    public void ChangeBattleEndScreenShow(bool isNeedShow) => _dontShowEndScreen = !isNeedShow;

    /// <summary>The message that opens the result screen.</summary>
    public string InitCompleteEvent()
    {
        if (_battleEnd.IsAutoBattle)
            return AUTO_BATTLE_COMPLETE;
        if (_battleEnd.IsWin)
            return BATTLE_COMPLETE_WIN;
        return BATTLE_COMPLETE_LOOSE;
    }

    /// <summary>Seconds until the result screen opens. After a fight, the winners cheer first.</summary>
    public float GetShowScreenInterval()
    {
        if (_battleEnd.IsAutoBattle)
            return 1.2f;
        if (_isLeave)
            return 0;
        return 2;
    }

    // ---- steps 1 and 2: waiting for the result ----

    /// <summary>
    /// Called when the battle server has ended the battle. If the meta server sends no result in time, an error is
    /// shown.
    /// </summary>
    public void BattleFinishReceived()
    {
        if (!_isResultReceived)
            _resultWaiter ??= Clock.After(ResultTimeoutInSeconds, ReportMissingResult, unscaled: true);
    }

    void ReportMissingResult() =>
        _resultWaiter = Error.ShowUntilAnswered(ServerError.ERROR_BATTLE_RESULT_TIMEOUT, LeaveWithoutResult);

    /// <summary>Called when the result has arrived, perhaps before the last steps have been shown.</summary>
    public void BattleCompleteReceived()
    {
        _isResultReceived = true;
        _resultWaiter?.Dispose();
    }

    void LeaveWithoutResult()
    {
        // A lesson waits for the result of its battle. After a restart, it begins again.
        if (_invite?.Type == BattleType.TUTORIAL)
            _taskFactory.Create<RestartTask>().Start();
        else
            GoToCity();
    }

    // ---- steps 3 and 4: the data for the result screens ----

    /// <summary>Called when the last snapshot has been shown, or with the result of an automatic battle.</summary>
    public void BattleComplete(BattleResultModel result)
    {
        ItemChest chest = null;
        if (result.Lootbox != null)
            chest = _itemFactory.GetItem(result.Lootbox) as ItemChest;

        // Selects the expedition again if the game was restarted during the battle.
        if (result.BattleType == BattleType.GRIND)
            _grindBattlesStorage.TrySetCurrentAfterBattleGrind(result.MissionId);

        _battleEnd.SetData(
            result.BattleType,
            result.IsAutoBattle,
            result.Status,
            CreateRewards(result),
            result.IsDoubleRewards,
            chest,
            _logsModel,
            CreateExperienceData(result),
            CreateHealData(result),
            _preBattleMissionState
        );

        RunWhenUpdatersExist(() => AdditionalDataReceived(result));
    }

    /// <summary>Creates the reward items. Several records of the same gear or currency become one item.</summary>
    List<ItemBase> CreateRewards(BattleResultModel result)
    {
        var rewards = new List<ItemBase>();
        foreach (var record in result.Reward ?? [])
        {
            var known = rewards.Find(item =>
                item.ItemId == record.TemplateId && item is (ItemArtifact or PlayerCurrency)
            );
            switch (known)
            {
                case ItemArtifact gear:
                    gear.AddServerData(record);
                    break;
                case PlayerCurrency money:
                    money.Count.Value += record.Count;
                    break;
                default:
                    if (_itemFactory.GetItem(record) is { } item)
                        rewards.Add(item);
                    break;
            }
        }
        return rewards;
    }

    List<BattleExpRewardUnitData> CreateExperienceData(BattleResultModel result)
    {
        var heroes = new List<BattleExpRewardUnitData>();
        foreach (var record in result.UnitExps ?? [])
        {
            var hero = _unitStorage.GetBattleUnit(record.UnitId);
            if (hero == null)
                continue;

            var data = heroes.Find(known => known.UnitData == hero);
            if (data == null)
            {
                data = new(hero);
                heroes.Add(data);
            }
            data.AddExpData(record);
        }
        return heroes;
    }

    List<BattleHealUnitData> CreateHealData(BattleResultModel result)
    {
        var heroes = new List<BattleHealUnitData>();
        foreach (var record in result.UnitHeal ?? [])
            if (_battleUnitSource.GetBattleDeckSlotModel(_invite?.Type ?? result.BattleType, record.UnitId) is { } card)
                heroes.Add(new(card, record));
        return heroes;
    }

    /// <summary>
    /// Runs the action at once if the updaters exist, such as <see cref="MissionBattleEndUpdater"/>. They are usually
    /// created together with this controller.
    /// </summary>
    void RunWhenUpdatersExist(Action action)
    {
        _eventsWaiter?.Dispose();
        if (_battleEnd.IsAdditionalDataReceived.Value)
        {
            action();
            return;
        }

        var waiter = new CompositeDisposable();
        waiter.Add(_battleEnd.IsAdditionalDataReceived.OnlySubscribe(_ => EndWait()));
        waiter.Add(Clock.After(AdditionalDataTimeoutInSeconds, EndWait, unscaled: true));
        _eventsWaiter = waiter;

        void EndWait()
        {
            _eventsWaiter.Dispose();
            action();
        }
    }

    /// <summary>
    /// Lets the updaters add their data. Also completes the battle, unless its scene is still loading: then
    /// <see cref="SceneLoadCompleteHandle"/> does.
    /// </summary>
    void AdditionalDataReceived(BattleResultModel result)
    {
        _battleMessenger.RaiseEvent(new AdditionalBattleEndUpdate(result));
        _battleMessenger.RaiseEvent(new SendBattleLogSignal(result));
        if (_isReady || result.IsAutoBattle)
            InnerBattleComplete(result.IsAutoBattle);
    }

    void SceneLoadCompleteHandle()
    {
        _isReady = true;
        bool isResultKnown = !string.IsNullOrEmpty(_battleEnd.BattleResult);
        if (isResultKnown)
            InnerBattleComplete(isAutoBattle: false);
    }

    // ---- steps 5 and 6: opening the result screens ----

    void InnerBattleComplete(bool isAutoBattle)
    {
        bool areWinnersShown = _battleEnd.IsPvP || _battleModel?.CurrentStep.Value == LastRound;
        if (!isAutoBattle && _battleEnd.IsWin && areWinnersShown)
            _battleMessenger.RaiseEvent(new CameraStateSignal(CameraPointType.BattleWin));

        _battleMessenger.RaiseEvent(new BattleEndSignal(_battleEnd.IsWin));
        _showTimer = Clock.After(GetShowScreenInterval(), ShowResult);
        _eventsSaver.ClearAllEvents(); // removes an invitation to another round
    }

    void ShowResult()
    {
        if (_dontShowEndScreen)
            return;

        // The dialogue at the end of a mission is played before the result. After its last phrase, it sends the message
        // that opens the result screen.
        bool isDialogPlaying =
            _battleEnd.IsWin
            && _battleEnd.CurrentMission is { } mission
            && _dialogController.PlayDialogIfHas(mission, DialogTrigger.on_location_exit, InitCompleteEvent());
        if (isDialogPlaying)
        {
            _gameMessenger.Subscribe<DialogEndSignal>(OnDialogEnded);
            return;
        }

        _uiMessenger.Raise(InitCompleteEvent());
        ExecuteBattleEnded();
    }

    /// <summary>
    /// Shows the result after the mission's last dialogue, and unsubscribes. Otherwise, a later dialogue on the map
    /// would show the result again.
    /// </summary>
    void OnDialogEnded(DialogEndSignal signal)
    {
        _gameMessenger.Unsubscribe<DialogEndSignal>(OnDialogEnded);
        ExecuteBattleEnded();
    }

    /// <summary>
    /// Also sends the message that opens the result screen. It is needed after a dialogue that the player has closed
    /// early. Otherwise, the screen is already open, and nothing changes.
    /// </summary>
    void ExecuteBattleEnded()
    {
        _battleMessenger.RaiseEvent(new BattleCompletedSignal());
        GameEventMessage.SendEvent(InitCompleteEvent());
    }

    // ---- step 7: after the result screens ----

    /// <summary>
    /// Opens the next screen. The map, the tower and the labyrinth open over the battle's scene, and load the town when
    /// the player leaves them. All others need the town at once.
    /// </summary>
    void CloseResultScreen()
    {
        switch (_battleEnd.BattleType)
        {
            case BattleType.replay or BattleType.RATING_PVP or BattleType.SMALL_QUEST or BattleType.DUEL:
                GoToCity();
                break;
            case BattleType.TOWER:
                Raise(SHOW_TOWER_SCREEN_NODE);
                break;
            case BattleType.LABYRINTH:
                Raise(TRY_OPEN_LABYRINTH_AFTER_BATTLE);
                break;
            case BattleType.CLAN_BOSS:
                GoToCity(SHOW_CLAN_SCREEN_VIEW);
                break;
            default:
                _campaignStorage.SelectDefaultMissionAfterNextDataUpdate();
                Raise(SHOW_MAP_SCREEN_NODE);
                break;
        }
    }

    /// <param name="thenSend">A message to send when the town has loaded.</param>
    void GoToCity(string thenSend = null)
    {
        // A battle that is starting changes the scene itself. Two scene changes at once would never finish.
        if (_sceneManager.IsUIGraphInBattleMode && !_battleStarter.BattleStartInProgress.Value)
            _sceneTransitorHelper.TransitToCity(
                showFade: true,
                "TownScreenNode",
                thenSend == null ? null : () => Raise(thenSend)
            );
    }

    void NextBattleStart()
    {
        if (_battleEnd.NextMission is { } mission)
            _battleStarter.TryStartMission(mission, isAutoBattle: false, checkPlayerHeroes: true);
    }

    /// <summary>
    /// Starts the same battle again, without another warning about the player's heroes. If the server refuses an
    /// automatic battle, the error is passed to the popup that waits for the result.
    /// </summary>
    void RestartBattle()
    {
        if (_battleEnd.CurrentMission is not { } mission)
            return;

        // Battles for citizens are never automatic.
        bool isAutoBattle = _battleEnd.IsAutoBattle && _battleEnd.BattleType != BattleType.SMALL_QUEST;
        _battleStarter.TryStartMission(
            mission,
            isAutoBattle,
            checkPlayerHeroes: false,
            onFailStart: isAutoBattle
                ? showError => _cache.AddCacheData(UIConst.AUTOBATTLE_ERROR_CACHE_NAME, showError)
                : null
        );
    }

    void Raise(string message) => _uiMessenger.Raise(message);
}
