namespace Korvo.Battle;

using Korvo.App;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.SceneManagment;
using Korvo.Tasks;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Turns the player's wish to fight into a battle's scene: fetches its content, asks the meta server, follows the
/// invitation to the battle's server, and from there to the arena.
/// </summary>
public sealed class BattleStarterController(
    [Id("BattleSocket")] WebSocketClient battleClient,
    RemoteCommunication remoteCommunication,
    CallbackHandler callbackHandler,
    PrepareBattleModel prepareBattle,
    SceneTransitorHelper sceneTransitorHelper,
    TaskFactory taskFactory,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger,
    ClientSettingsController clientSettings,
    BackgroundDownloadingManager downloadingManager,
    UnitStorage unitStorage,
    CampaignStorage campaignStorage,
    CacheDataController cache,
    PrepareToBattleChecker checker,
    SpecialReactiveProperty<SceneCanvas> sceneCanvas,
    LostConnection lostConnection
) : IInitializable, IDisposable
{
    /// <summary>In seconds. An answer or invitation that has not come by then was lost, or could not be read.</summary>
    const double LongestWait = 30;
    const string NoAnswer = MessagesConst.STATUS_SERVER_NOT_AVAILABLE;

    readonly CompositeDisposable _subscriptions = new();
    BattleInviteCallbackModel _waitingInvite;
    BattleType _currentBattleType;
    Action _afterCheckAction;
    IDisposable _silence;

    /// <summary>The message that a battle's server could not be reached at all, until it is answered.</summary>
    IDisposable _unreachable;

    /// <summary>An invitation has an end of its own, which may wait for the player.</summary>
    bool _isInvited;

    /// <summary>The player has asked for the battle that is starting; only then can he call it off.</summary>
    bool _isStartedByUser;

    /// <summary>Counts the starts, so that a download can tell whether anybody still waits for it.</summary>
    int _startNumber;

    /// <summary>Battles may be entered.</summary>
    public SpecialReactiveProperty<bool> IsInited { get; } = new(false);

    /// <summary>From the moment a start begins until the battle has loaded or the start has failed.</summary>
    public SpecialReactiveProperty<bool> BattleStartInProgress { get; } = new(false);

    public void Initialize()
    {
        IsInited.OnlySubscribe(_ => BattleInvite(_waitingInvite));
        On(GameEvents.BATTLE_SCENE_LOAD_COMPLETE, () => BattleStartInProgress.Value = false);
        On(AUTO_BATTLE_COMPLETE, () => StartBattleComplete(false));
        On(BATTLE_RESULT_CLOSE, () => battleClient.Stop(isNormal: true));
        On(DOWNLOAD_WIDGET_HIDED, CancelByUser);
        On(BATTLE_ENEMY_FOUND, AwaitRatedBattle);
        On(BATTLE_SEARCH_CANCELED, () => _silence?.Dispose()); // The opponent has left, and the search goes on.
        _subscriptions.Add(gameMessenger.Subscribe<PvPMatchmakingTryCancelSignal>(_ => LeavePvPQueue()));
        // What was asked before the connection was lost, or while it was, is never answered; and the server ends a
        // search with it.
        _subscriptions.Add(
            gameMessenger.Subscribe<LoginSignal>(_ =>
            {
                CancelByUser();
                if (_isInvited)
                    StartBattleComplete(false); // If that battle goes on, the invitation comes anew.
                ForgetUnreachable();
            })
        );

        void On(string message, Action handler) => _subscriptions.Add(uiMessenger.Subscribe(message, _ => handler()));
    }

    public void Dispose()
    {
        StartBattleComplete(false);
        _subscriptions.Dispose();
    }

    // ---- missions ----

    [Unused]
    public void TryStartBossMission() => TryStartMission(null, isAutoBattle: false, checkPlayerHeroes: true);

    /// <param name="mission">Null for the clan's boss.</param>
    /// <param name="onPreStart">Runs just before the server is asked.</param>
    /// <param name="onFailStart">Is given what shows the server's refusal, to run it when it suits.</param>
    public void TryStartMission(
        IMission mission,
        bool isAutoBattle,
        bool checkPlayerHeroes,
        Action onPreStart = null,
        Action<Action> onFailStart = null
    ) => Start(new(mission, isAutoBattle, checkPlayerHeroes, onPreStart, onFailStart), mayRetry: true);

    public void StartMissionAfterCheck() => _afterCheckAction?.Invoke();

    public void ClearMissionAfterCheck() => _afterCheckAction = null;

    public void CancelMissionAfterCheck() => StartBattleComplete(false);

    void Start(MissionStart start, bool mayRetry)
    {
        if (!BeginStart(start.Mission?.GetBattleType() ?? BattleType.CLAN_BOSS))
            return;
        if (start.Mission?.MissionId.Contains("tutor", StringComparison.OrdinalIgnoreCase) == true)
        {
            CheckHeroes(start, mayRetry);
            return;
        }
        int number = _startNumber;
        var task = downloadingManager.Download(
            ContentOf(start),
            showNotif: true,
            completeByNotif: true,
            isDownloaded =>
            {
                if (number != _startNumber)
                    return;
                if (isDownloaded)
                    CheckHeroes(start, mayRetry);
                else
                    FailStart("error_battle_content", "The content of the battle could not be downloaded");
            }
        );
        if (number == _startNumber && task.TaskSize > 0)
            cache.AddCacheData(UIConst.BATTLE_IS_LOADING, true);
    }

    string[] ContentOf(MissionStart start)
    {
        if (start.Mission == null || start.IsAutoBattle || !campaignStorage.IsTutorialCampaignCompleted)
            return [];
        var heroes = unitStorage.BattleUnits.SelectMany(hero => PartData.ConvertModelToParts(hero.Visual));
        return [.. heroes, .. start.Mission.GetUsedResources()];
    }

    void CheckHeroes(MissionStart start, bool mayRetry)
    {
        _afterCheckAction = () => SendStart(start, mayRetry);
        if (start.CheckPlayerHeroes)
            checker.Check(start.Mission);
        if (start.CheckPlayerHeroes && !checker.LastCheckData.Result)
            uiMessenger.Raise(BATTLE_SHOW_NOT_READY);
        else
            _afterCheckAction();
    }

    void SendStart(MissionStart start, bool mayRetry)
    {
        start.OnPreStart?.Invoke();
        string id = start.Mission?.MissionId;
        if (start.IsAutoBattle)
            campaignStorage.SetLastLaunchedPveMission(id, isAutoBattle: true);
        var (name, request) = StartRequest(id, start.IsAutoBattle);
        // The popup of an automatic battle has to be waiting before the answer comes: else it takes the price off
        // twice, or misses the result.
        if (start.IsAutoBattle)
            WhenScreensRest(_startNumber, Send);
        else
            Send();

        void Send()
        {
            EndIfSilent(() => TakeStartReply(new() { Error = NoAnswer }, null, start.OnFailStart));
            remoteCommunication.InvokeEvent(
                name,
                request,
                reply =>
                {
                    if (start.IsAutoBattle)
                        _silence?.Dispose(); // It has been fought, and no invitation follows.
                    TakeStartReply(reply, mayRetry ? () => Start(start, false) : null, start.OnFailStart);
                }
            );
        }
    }

    (RemoteEventName Name, IRemoteData Request) StartRequest(string missionId, bool isAutoBattle)
    {
        if (isAutoBattle)
            return (RemoteEventName.run_auto_battle, new TryAutoBattleStartData { MissionId = missionId });
        bool debug = clientSettings.GetValueBool(ClientSettingType.DebugBattle);
        bool step = clientSettings.GetValueBool(ClientSettingType.StepBattle);
        if (_currentBattleType == BattleType.CLAN_BOSS)
            return (
                RemoteEventName.try_battle_clan_boss_start,
                new TryBossBattleStartData { Debug = debug, Step = step }
            );
        var name = _currentBattleType switch
        {
            BattleType.TOWER => RemoteEventName.try_tower_start,
            BattleType.LABYRINTH => RemoteEventName.try_battle_labyrinth_start,
            _ => RemoteEventName.try_battle_start,
        };
        return (
            name,
            new TryBattleStartData
            {
                MissionId = missionId,
                Debug = debug,
                Step = step,
            }
        );
    }

    void WhenScreensRest(int startNumber, Action goOn)
    {
        if (startNumber != _startNumber)
            return;
        if (sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage()?.Node.Graph.IsChanging == true)
            Clock.Next(() => WhenScreensRest(startNumber, goOn));
        else
            goOn();
    }

    /// <summary>
    /// A granted battle comes as an invitation. One that is in the way is given up, if its socket is still open.
    /// </summary>
    void TakeStartReply(RemoteModel reply, Action retry, Action<Action> onFail)
    {
        if (reply.Error == ServerError.OK)
            return;
        bool mayGiveUpOther =
            reply.Error == ServerError.ERROR_ALREADY_IN_BATTLE && retry != null && battleClient.IsConnected;
        if (!mayGiveUpOther)
            VantorLog.LogError(LogCategory.BATTLE, reply.Error);
        // A friend's duel may have been quicker: he is on his way there, and need not be told. Silence may be the duel's own.
        if (_isInvited && reply.Error != NoAnswer)
            return;
        StartBattleComplete(false);
        if (mayGiveUpOther)
            AskBattleServer(RemoteEventName.battle_leave, new SimpleStringDto(), _ => retry());
        else if (onFail == null)
            Error.ShowError(reply.Error);
        else
            onFail(() => Error.ShowError(reply.Error));
        if (_currentBattleType == BattleType.RATING_PVP)
            gameMessenger.RaiseEvent(new PvPMatchmakingCanceledSignal());
    }

    // ---- the queue for rated battles ----

    public void TryStartPvPRatingBattle() => JoinPvPQueue(mayRetry: true);

    void JoinPvPQueue(bool mayRetry)
    {
        if (!BeginStart(BattleType.RATING_PVP))
            return;
        gameMessenger.RaiseEvent(new PvPMatchmakingInitSignal());
        EndIfSilent(GiveUpSearch);
        remoteCommunication.InvokeEvent(
            RemoteEventName.try_join_battle_rating_pvp_queue,
            new TryPvPBattleStartData(),
            reply => TakeStartReply(reply, mayRetry ? () => JoinPvPQueue(false) : null, null)
        );
    }

    void LeavePvPQueue()
    {
        if (!_isStartedByUser)
            return;
        EndIfSilent(() => PvpCancelCallback(new() { Error = ServerError.OK }));
        remoteCommunication.InvokeEvent(RemoteEventName.try_leave_battle_rating_pvp_queue, new SimpleStringDto());
    }

    /// <summary>
    /// After the countdown it is too late to leave the search. A new start leads into the battle, if there is one.
    /// </summary>
    void AwaitRatedBattle()
    {
        if (_isStartedByUser)
            EndIfSilent(Restart);
    }

    /// <summary>The server may look for an opponent all the same, and must not find one later.</summary>
    void GiveUpSearch()
    {
        LeavePvPQueue();
        TakeStartReply(new() { Error = NoAnswer }, null, null);
    }

    /// <summary>The queue has taken the player, or has a battle for him already.</summary>
    public void PvpBattleJoinedQueueCallback(RemoteModel reply)
    {
        _silence?.Dispose(); // The search may take as long as it likes.
        if (reply.Error != ServerError.OK)
        {
            FailStart(reply.Error, reply.Error);
        }
        else if (reply is ServerInviteCallbackModel serverInvite)
        {
            VantorLog.Log(LogCategory.BATTLE, "Try invite to battle node server");
            ServerConnect(serverInvite);
        }
        else if (reply is BattleInviteCallbackModel invite)
        {
            BattleInvite(invite);
        }
        else if (reply is BattleQueueCallbackModel)
        {
            gameMessenger.RaiseEvent(new PvPMatchmakingStartSignal());
        }
    }

    public void PvpCancelCallback(RemoteModel reply)
    {
        if (reply.Error != ServerError.OK)
            return;
        gameMessenger.RaiseEvent(new PvPMatchmakingCanceledSignal());
        uiMessenger.Raise(BATTLE_SEARCH_CANCELED);
        StartBattleComplete(false);
    }

    // ---- from the invitation to the arena ----

    /// <summary>The player left in the middle of a battle; the server will send the invitation to it.</summary>
    public void WaitForInitialBattleStart()
    {
        BattleStartInProgress.Value = true;
        if (!_isInvited)
            EndIfSilent(Restart);
    }

    /// <summary>Signs in at the server that the invitation names.</summary>
    public void ServerConnect(ServerInviteCallbackModel invite)
    {
        if (invite.Error != ServerError.OK)
        {
            FailStart(invite.Error, $"Error in battle server invite: {invite.Error} ({invite.Body})");
            gameMessenger.RaiseEvent(new BattleStartErrorSignal(invite.BattleType));
            return;
        }
        _isInvited = true;
        Secrets.Add(invite.InviteKey);
        battleClient.Stop(isNormal: true);
        var login = new ServerLoginRequestModel
        {
            BattleId = invite.BattleId,
            PlayerId = invite.PlayerId,
            InviteKey = invite.InviteKey,
        };
        bool hasConnected = false;
        battleClient.Connect(
            invite.NodeUrl,
            () =>
            {
                hasConnected = true;
                EndIfSilent(() => lostConnection.Tell("error_battle_server", Restart));
                AskBattleServer(RemoteEventName.battle_enter, login, TakeLoginReply);
            },
            _ =>
            {
                _silence?.Dispose();
                // One that cannot be reached at all would lead back here again and again.
                if (hasConnected)
                    lostConnection.Tell("error_battle_server", Restart);
                else
                    _unreachable = Error.ShowUntilAnswered(
                        "error_battle_server",
                        () =>
                        {
                            _unreachable = null;
                            Restart();
                        }
                    );
            }
        );
    }

    /// <summary>All servers were away: whoever has signed in again is invited again, if his battle goes on.</summary>
    void ForgetUnreachable()
    {
        if (_unreachable == null)
            return;
        _unreachable.Dispose();
        _unreachable = null;
    }

    /// <summary>Goes to the battle's scene. While the client is still starting, the latest invitation waits.</summary>
    public void BattleInvite(BattleInviteCallbackModel invite)
    {
        if (invite == null)
            return;
        Prefs.Set(PlayerPrefsConst.LAST_ACTIVITY, $"{invite.Type}");
        bool isMission =
            invite.Type
            is BattleType.PVE
                or BattleType.GRIND
                or BattleType.EVENT
                or BattleType.DAILY
                or BattleType.DAILY_SIDE;
        if (isMission)
            campaignStorage.SetLastLaunchedPveMission(invite.MissionName, isAutoBattle: false);
        invite.IsUseAltCDD = clientSettings.GetValueBool(ClientSettingType.UseAltCDD);
        _waitingInvite = IsInited.Value ? null : invite;
        if (!IsInited.Value)
            return;

        // The battle server may name another key than the invitation did.
        Secrets.Add(invite.InviteKey);
        VantorLog.PrecreatedLogs.SendBattleInvite(invite.InviteKey);
        bool showFade = !(_isStartedByUser && invite.Type == BattleType.RATING_PVP);
        _isStartedByUser = false;
        gameMessenger.RaiseEvent(new BattleLoadStartSignal(invite.Type));
        uiMessenger.Raise(BATTLE_LOAD_START);
        if (invite.IsPvP)
            GoToArenaAtHand(invite, showFade);
        else
            GoToArena(invite, showFade);
    }

    /// <summary>An opponent does not wait for a download.</summary>
    void GoToArenaAtHand(BattleInviteCallbackModel invite, bool showFade)
    {
        var size = ContentSystem.GetDownloadSize(invite.SceneId);
        size.Completed += _ =>
        {
            if (size.Result > 0)
                invite.SceneId = ResourceConst.DEFAULT_PVP_ARENA_NAME;
            GoToArena(invite, showFade);
        };
    }

    void GoToArena(BattleInviteCallbackModel invite, bool showFade)
    {
        prepareBattle.Invite = invite;
        sceneTransitorHelper.TransitToBattle(
            showFade,
            waitForUnitsLoad: invite.Type != BattleType.DUEL,
            isReplay: false,
            invite.SceneId,
            "",
            $"{invite.Type}",
            () =>
            {
                uiMessenger.Raise(BATTLE_LOADED_COMPLETE);
                gameMessenger.RaiseEvent(new BattleLoadCompleteSignal(invite.Type));
            }
        );
        StartBattleComplete(true);
    }

    /// <summary>Outside a running battle nobody listens to its socket, so the reply is passed on from here.</summary>
    void AskBattleServer(RemoteEventName name, IRemoteData request, Action<RemoteModel> takeReply)
    {
        battleClient.ResponceEvent -= FakeCallbackHandler; // An earlier question may never have been answered.
        battleClient.ResponceEvent += FakeCallbackHandler;
        remoteCommunication.InvokeEvent(
            ServerType.battle,
            name,
            request,
            reply =>
            {
                battleClient.ResponceEvent -= FakeCallbackHandler;
                VantorLog.LogDebug(LogCategory.BATTLE, $"{RemoteEventsName.Callback} {reply.ID}");
                takeReply(reply);
            }
        );
    }

    void FakeCallbackHandler(string eventName, string jsonObject)
    {
        if (eventName == RemoteEventsName.Callback)
            callbackHandler.Event(jsonObject);
    }

    void TakeLoginReply(RemoteModel reply)
    {
        _silence?.Dispose();
        if (reply is BattleInviteCallbackModel invite)
        {
            BattleInvite(invite);
            return;
        }
        battleClient.Stop(isNormal: true);
        StartBattleComplete(false);
        VantorLog.LogError(LogCategory.BATTLE, "Server invite response is wrong type " + reply.GetType().Name);
        Restart();
    }

    // ---- beginning and end of a start ----

    bool BeginStart(BattleType type)
    {
        if (BattleStartInProgress.Value)
            return false;
        _isStartedByUser = true;
        _currentBattleType = type;
        BattleStartInProgress.Value = true;
        return true;
    }

    /// <summary>
    /// Every start has an end, also if an answer or invitation was lost. Each step of it has the longest wait for itself.
    /// </summary>
    void EndIfSilent(Action end)
    {
        _silence?.Dispose();
        // After a halt of the whole game, the last second lets it hear first what has come meanwhile.
        _silence = Clock.After(LongestWait - 1, () => _silence = Clock.After(1, end, unscaled: true), unscaled: true);
    }

    void CancelByUser()
    {
        if (!_isStartedByUser)
            return;
        StartBattleComplete(false);
        if (_currentBattleType == BattleType.RATING_PVP)
            gameMessenger.RaiseEvent(new PvPMatchmakingCanceledSignal());
    }

    void FailStart(string errorKey, string logLine)
    {
        VantorLog.LogError(LogCategory.BATTLE, logLine);
        Error.ShowError(errorKey);
        StartBattleComplete(false);
    }

    /// <summary>Ends a start that has failed; after a success it is in progress until the arena has loaded.</summary>
    void StartBattleComplete(bool isSuccess)
    {
        _silence?.Dispose();
        _isInvited = false;
        _isStartedByUser = false;
        _startNumber++;
        if (cache.GetData<bool>(UIConst.BATTLE_IS_LOADING))
            cache.AddCacheData(UIConst.BATTLE_IS_LOADING, false);
        if (!isSuccess)
            BattleStartInProgress.Value = false;
    }

    void Restart()
    {
        if (!lostConnection.IsAccountElsewhere)
            taskFactory.Create<RestartTask>().Start();
    }

    sealed record MissionStart(
        IMission Mission,
        bool IsAutoBattle,
        bool CheckPlayerHeroes,
        Action OnPreStart,
        Action<Action> OnFailStart
    );
}
