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
/// Starts battles: downloads the content, sends the request to the meta server, signs in to the battle server that the
/// invitation names, and loads the arena.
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
    const string NoAnswer = MessagesConst.STATUS_SERVER_NOT_AVAILABLE;

    /// <summary>
    /// The ping in milliseconds above which the battle server is treated as not responding. No playable connection is
    /// that slow.
    /// </summary>
    const double MaxPing = 10_000;

    readonly CompositeDisposable _subscriptions = new();
    readonly BattleServerRequests _battleServer = new(battleClient, remoteCommunication, callbackHandler);

    /// <summary>
    /// The current attempt to enter a battle; null if there is none, or if the arena is already loading. FailStart ends
    /// it with a message for the player, CancelAttempt without one. Both use StartBattleComplete.
    /// </summary>
    BattleStartAttempt _attempt;
    BattleStartAttempt Search => _attempt is { IsMatchmaking: true } ? _attempt : null;

    /// <summary>
    /// Whether battles can be entered; false while the client is starting. Set by <see cref="InitBattleStarterTask"/>.
    /// </summary>
    public SpecialReactiveProperty<bool> IsInited { get; } = new(false);

    /// <summary>True from the beginning of a start until the battle has loaded or the start has failed.</summary>
    public SpecialReactiveProperty<bool> BattleStartInProgress { get; } = new(false);

    public void Initialize()
    {
        IsInited.OnlySubscribe(_ => BattleInvite(_attempt?.PendingInvite)); // Does nothing if no invitation has come.
        // Ends the start, unless another invitation has arrived while the arena was loading.
        On(GameEvents.BATTLE_SCENE_LOAD_COMPLETE, () => BattleStartInProgress.Value = _attempt != null);
        On(AUTO_BATTLE_COMPLETE, CancelMissionAfterCheck); // No arena will load, so the attempt ends here.
        On(BATTLE_RESULT_CLOSE, () => battleClient.Stop(isNormal: true));
        On(DOWNLOAD_WIDGET_HIDED, CancelMissionAfterCheck); // The player has left the screen during the download.

        // After the countdown, the player cannot leave the search. If no invitation arrives, the game restarts. The
        // server then sends an invitation if there is a battle.
        On(BATTLE_ENEMY_FOUND, () => Search?.StartTimeout(Restart));
        // If only the opponent has left, the search continues, and can take any time.
        On(BATTLE_SEARCH_CANCELED, () => Search?.SetTimeout(null));
        _subscriptions.Add(gameMessenger.Subscribe<PvPMatchmakingTryCancelSignal>(_ => LeavePvPQueue()));

        // Ends the current attempt at a sign-in, because the server does not reply to earlier requests. It has also
        // ended any search, and will send a new invitation if a battle is still running.
        _subscriptions.Add(gameMessenger.Subscribe<LoginSignal>(_ => CancelAttempt()));

        void On(string message, Action handler) => _subscriptions.Add(uiMessenger.Subscribe(message, _ => handler()));
    }

    public void Dispose()
    {
        StartBattleComplete(isSuccess: false);
        _subscriptions.Dispose();
    }

    // ---- missions ----

    [Unused]
    public void TryStartBossMission() => TryStartMission(mission: null, isAutoBattle: false, checkPlayerHeroes: true);

    /// <param name="mission">Null for the boss battle of the clan.</param>
    /// <param name="onPreStart">Called just before the request is sent.</param>
    /// <param name="onFailStart">
    /// Receives an action that shows the server's refusal, to be called at a suitable moment.
    /// </param>
    public void TryStartMission(
        IMission mission,
        bool isAutoBattle,
        bool checkPlayerHeroes,
        Action onPreStart = null,
        Action<Action> onFailStart = null
    ) => Start(new(mission, isAutoBattle, checkPlayerHeroes, onPreStart, onFailStart));

    /// <summary>Starts the mission although the player was warned that his heroes are not ready.</summary>
    public void StartMissionAfterCheck() => _attempt?.SendRequest?.Invoke();

    /// <summary>
    /// Call this after <see cref="StartMissionAfterCheck"/>, so that the mission cannot be started twice. It does not
    /// cancel anything.
    /// </summary>
    public void ClearMissionAfterCheck() => _attempt?.SendRequest = null;

    /// <summary>Cancels the battle that the player has requested, unless the server has already invited him.</summary>
    public void CancelMissionAfterCheck()
    {
        if (_attempt is { CanBeCancelled: true })
            CancelAttempt();
    }

    void Start(MissionStart start)
    {
        if (BattleStartInProgress.Value)
            return;

        var attempt = StartAttempt(start.Mission?.GetBattleType() ?? BattleType.CLAN_BOSS, isInvited: false);
        bool isTutorial = start.Mission?.MissionId.Contains("tutor", StringComparison.OrdinalIgnoreCase) == true;
        if (isTutorial)
        {
            CheckHeroesAndSend(attempt, start);
            return;
        }

        var task = downloadingManager.Download(
            GetRequiredContent(start),
            showNotif: true,
            completeByNotif: true,
            isDownloaded =>
            {
                if (attempt.IsOver)
                    return;
                if (isDownloaded)
                    CheckHeroesAndSend(attempt, start);
                else
                    FailStart("error_battle_content", "The content of the battle could not be downloaded");
            }
        );
        // If there is nothing to download, the task has already called back, and that may have ended the attempt.
        if (!attempt.IsOver && task.TaskSize > 0)
            cache.AddCacheData(UIConst.BATTLE_IS_LOADING, true);
    }

    string[] GetRequiredContent(MissionStart start)
    {
        if (start.Mission == null || start.IsAutoBattle || !campaignStorage.IsTutorialCampaignCompleted)
            return [];

        var heroParts = unitStorage.BattleUnits.SelectMany(hero => PartData.ConvertModelToParts(hero.Visual));
        return [.. heroParts, .. start.Mission.GetUsedResources()];
    }

    void CheckHeroesAndSend(BattleStartAttempt attempt, MissionStart start)
    {
        attempt.SendRequest = () => SendStart(attempt, start);
        if (start.CheckPlayerHeroes)
            checker.Check(start.Mission);
        if (start.CheckPlayerHeroes && !checker.LastCheckData.Result)
            uiMessenger.Raise(BATTLE_SHOW_NOT_READY);
        else
            attempt.SendRequest();
    }

    void SendStart(BattleStartAttempt attempt, MissionStart start)
    {
        start.OnPreStart?.Invoke();
        string id = start.Mission?.MissionId;
        if (start.IsAutoBattle)
            campaignStorage.SetLastLaunchedPveMission(id, isAutoBattle: true);
        var (name, request) = CreateStartRequest(attempt.RequestedType, id, start.IsAutoBattle);

        // Sends the request only when the popup of an automatic battle is open. If the reply came first, the popup
        // would subtract the price twice, or miss the result.
        if (start.IsAutoBattle)
            RunWhenScreensIdle(attempt, Send);
        else
            Send();

        void Send()
        {
            attempt.StartTimeout(() =>
                OnStartReply(attempt, new() { Error = NoAnswer }, retry: null, start.OnFailStart)
            );
            remoteCommunication.InvokeEvent(
                name,
                request,
                reply =>
                {
                    if (start.IsAutoBattle)
                        attempt.SetTimeout(null); // The battle is already over, so there will be no invitation.
                    Action retry = start.MayRetry ? () => Start(start with { MayRetry = false }) : null;
                    OnStartReply(attempt, reply, retry, start.OnFailStart);
                }
            );
        }
    }

    (RemoteEventName Name, IRemoteData Request) CreateStartRequest(
        BattleType? type,
        string missionId,
        bool isAutoBattle
    )
    {
        if (isAutoBattle)
            return (RemoteEventName.run_auto_battle, new TryAutoBattleStartData { MissionId = missionId });

        bool debug = clientSettings.GetValueBool(ClientSettingType.DebugBattle);
        bool step = clientSettings.GetValueBool(ClientSettingType.StepBattle);
        if (type == BattleType.CLAN_BOSS)
            return (
                RemoteEventName.try_battle_clan_boss_start,
                new TryBossBattleStartData { Debug = debug, Step = step }
            );

        var name = type switch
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

    void RunWhenScreensIdle(BattleStartAttempt attempt, Action action)
    {
        if (attempt.IsOver)
            return;

        var screen = sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage()?.Node;
        if (screen?.Graph.IsTransitioning == true)
            Clock.NextFrame(() => RunWhenScreensIdle(attempt, action));
        else
            action();
    }

    /// <summary>
    /// Handles the reply to a start request. If the request was accepted, an invitation follows. If another battle is
    /// still running and its socket is open, the player leaves that battle, and the start is tried again.
    /// </summary>
    void OnStartReply(BattleStartAttempt attempt, RemoteModel reply, Action retry, Action<Action> onFail)
    {
        if (reply.Error == ServerError.OK)
            return;

        bool canLeaveOtherBattle =
            reply.Error == ServerError.ERROR_ALREADY_IN_BATTLE && retry != null && battleClient.IsConnected;
        if (!canLeaveOtherBattle)
            VantorLog.LogError(LogCategory.BATTLE, reply.Error);
        // Shows no message if the player has cancelled the start, or if a friend's duel has started first.
        if (attempt.IsOver)
            return;

        CancelAttempt();
        if (canLeaveOtherBattle)
            _battleServer.Send(RemoteEventName.battle_leave, new SimpleStringDto(), _ => retry());
        else if (onFail == null)
            Error.ShowError(reply.Error);
        else
            onFail(() => Error.ShowError(reply.Error));
    }

    // ---- the queue for rated battles ----

    public void TryStartPvPRatingBattle() => JoinPvPQueue(mayRetry: true);

    void JoinPvPQueue(bool mayRetry)
    {
        if (BattleStartInProgress.Value)
            return;

        var attempt = StartAttempt(BattleType.RATING_PVP, isInvited: false);
        gameMessenger.RaiseEvent(new PvPMatchmakingInitSignal());
        attempt.StartTimeout(() =>
        {
            // Leaves the queue, in case the server has added the player. Otherwise it could find an opponent for him
            // later.
            LeavePvPQueue();
            OnStartReply(attempt, new() { Error = NoAnswer }, retry: null, onFail: null);
        });

        Action retry = mayRetry ? () => JoinPvPQueue(mayRetry: false) : null;
        remoteCommunication.InvokeEvent(
            RemoteEventName.try_join_battle_rating_pvp_queue,
            new TryPvPBattleStartData(),
            reply => OnStartReply(attempt, reply, retry, onFail: null)
        );
    }

    void LeavePvPQueue()
    {
        if (_attempt?.RequestedType == null)
            return;
        if (_attempt.CanBeCancelled) // Without a reply, the search ends all the same.
            _attempt.StartTimeout(() => PvpCancelCallback(new() { Error = ServerError.OK }));
        remoteCommunication.InvokeEvent(RemoteEventName.try_leave_battle_rating_pvp_queue, new SimpleStringDto());
    }

    /// <summary>
    /// Handles the event that follows when the server has accepted the request: the player has joined the queue, or
    /// there is already a battle for him. Then the event names the battle server to sign in to, or already describes
    /// the battle.
    /// </summary>
    public void PvpBattleJoinedQueueCallback(RemoteModel reply)
    {
        Search?.SetTimeout(null); // The search can take any time.
        if (reply.Error != ServerError.OK)
        {
            FailStart(errorKey: reply.Error, logLine: reply.Error);
            gameMessenger.RaiseEvent(new PvPMatchmakingCanceledSignal());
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

    /// <summary>Called when the server has ended the search.</summary>
    public void PvpCancelCallback(RemoteModel reply)
    {
        if (reply.Error != ServerError.OK)
            return;

        gameMessenger.RaiseEvent(new PvPMatchmakingCanceledSignal());
        uiMessenger.Raise(BATTLE_SEARCH_CANCELED);
        if (Search != null)
            StartBattleComplete(isSuccess: false);
    }

    // ---- from the invitation to the arena ----

    /// <summary>Called if the player has returned to a running battle. The server will send the invitation.</summary>
    public void WaitForInitialBattleStart()
    {
        if (_attempt == null)
            StartAttempt(requestedType: null, isInvited: false).StartTimeout(Restart);
    }

    /// <summary>Signs in to the battle server that the invitation names.</summary>
    public void ServerConnect(ServerInviteCallbackModel invite)
    {
        if (invite.Error != ServerError.OK)
        {
            FailStart(invite.Error, $"Error in battle server invite: {invite.Error} ({invite.Body})");
            gameMessenger.RaiseEvent(new BattleStartErrorSignal(invite.BattleType));
            return;
        }

        if (sceneTransitorHelper.IsOnWayToCity)
        {
            StartBattleComplete(isSuccess: false); // The town cannot finish loading while a battle starts.
            sceneTransitorHelper.Arrived = () => ServerConnect(invite);
            return;
        }

        bool hasConnected = false;
        var attempt = StartAttempt(_attempt?.RequestedType, isInvited: true);
        attempt.StartTimeout(() =>
        {
            bool isThere = battleClient is { IsConnected: true, Ping: < MaxPing };
            battleClient.Stop(isNormal: true); // Otherwise, the closed connection would be reported too.
            ReportLostServer(isThere);
        });

        Secrets.Add(invite.InviteKey);
        battleClient.Stop(isNormal: true);
        var login = new ServerLoginRequestModel
        {
            BattleId = invite.BattleId,
            PlayerId = invite.PlayerId,
            InviteKey = invite.InviteKey,
        };
        battleClient.Connect(
            invite.NodeUrl,
            () =>
            {
                hasConnected = true;
                _battleServer.Send(RemoteEventName.battle_enter, login, OnLoginReply);
            },
            _ => ReportLostServer(hasConnected)
        );

        // If the server responds, the game restarts by itself. If not, it waits for the player's confirmation, because
        // it could otherwise restart again and again.
        void ReportLostServer(bool isThere)
        {
            if (lostConnection.IsSignedInElsewhere)
                return; // The player already sees a message about that.
            // Replaces the timeout, so that the message disappears when the attempt ends.
            attempt.SetTimeout(
                isThere
                    ? lostConnection.ShowConnectionLost("error_battle_server", Restart)
                    : Error.ShowUntilAnswered("error_battle_server", Restart)
            );
        }
    }

    /// <summary>Opens the scene of the battle. While the client is starting, the invitation is stored.</summary>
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
        if (!IsInited.Value)
        {
            StartAttempt(_attempt?.RequestedType, isInvited: true).PendingInvite = invite;
            return;
        }

        // Keeps the key out of the logs. It can differ from the key of the first invitation.
        Secrets.Add(invite.InviteKey);
        VantorLog.PrecreatedLogs.SendBattleInvite(invite.InviteKey);

        bool hasSearchedOpponent =
            invite.Type == BattleType.RATING_PVP && _attempt?.RequestedType == BattleType.RATING_PVP;
        StartBattleComplete(isSuccess: true); // Clears _attempt.
        gameMessenger.RaiseEvent(new BattleLoadStartSignal(invite.Type));
        uiMessenger.Raise(BATTLE_LOAD_START);
        if (invite.IsPvP)
            LoadAvailableArena(invite, showFade: !hasSearchedOpponent);
        else
            LoadArena(invite, showFade: true);
    }

    /// <summary>
    /// Loads the arena of the invitation. If it would have to be downloaded, loads the default arena instead, because
    /// the opponent does not wait.
    /// </summary>
    void LoadAvailableArena(BattleInviteCallbackModel invite, bool showFade)
    {
        var size = ContentSystem.GetDownloadSize(invite.SceneId);
        size.Completed += _ =>
        {
            if (size.Result > 0)
                invite.SceneId = ResourceConst.DEFAULT_PVP_ARENA_NAME;
            LoadArena(invite, showFade);
        };
    }

    void LoadArena(BattleInviteCallbackModel invite, bool showFade)
    {
        prepareBattle.Invite = invite;
        sceneTransitorHelper.TransitToBattle(
            showFade,
            waitForUnitsLoad: invite.Type != BattleType.DUEL,
            isReplay: false,
            invite.SceneId,
            waitUINodeName: "",
            $"{invite.Type}",
            () =>
            {
                uiMessenger.Raise(BATTLE_LOADED_COMPLETE);
                gameMessenger.RaiseEvent(new BattleLoadCompleteSignal(invite.Type));
            }
        );
    }

    void OnLoginReply(RemoteModel reply)
    {
        if (reply is BattleInviteCallbackModel invite)
        {
            BattleInvite(invite);
            return;
        }

        StartBattleComplete(isSuccess: false);
        VantorLog.LogError(LogCategory.BATTLE, "Server invite response is wrong type " + reply.GetType().Name);
        Restart();
    }

    // ---- starting and ending attempts ----

    /// <summary>Starts a new attempt, and ends the previous one.</summary>
    BattleStartAttempt StartAttempt(BattleType? requestedType, bool isInvited)
    {
        _attempt?.Dispose();
        _attempt = new(requestedType, isInvited);
        BattleStartInProgress.Value = true;
        return _attempt;
    }

    /// <summary>Ends the attempt without a message, and closes the search for an opponent.</summary>
    void CancelAttempt()
    {
        if (_attempt is not { } attempt)
            return;

        StartBattleComplete(isSuccess: false);
        if (attempt.RequestedType == BattleType.RATING_PVP)
            gameMessenger.RaiseEvent(new PvPMatchmakingCanceledSignal());
    }

    /// <summary>Ends the attempt with a message for the player.</summary>
    void FailStart(string errorKey, string logLine)
    {
        VantorLog.LogError(LogCategory.BATTLE, logLine);
        Error.ShowError(errorKey);
        StartBattleComplete(isSuccess: false);
    }

    /// <summary>
    /// Ends the attempt, successful or not. After a success, <see cref="BattleStartInProgress"/> stays true until the
    /// arena has loaded.
    /// </summary>
    void StartBattleComplete(bool isSuccess)
    {
        if (!isSuccess && _attempt is { IsInvited: true })
            battleClient.Stop(isNormal: true);
        _attempt?.Dispose();
        _attempt = null;
        if (cache.GetData<bool>(UIConst.BATTLE_IS_LOADING))
            cache.AddCacheData(UIConst.BATTLE_IS_LOADING, false);
        if (!isSuccess)
            BattleStartInProgress.Value = false;
    }

    void Restart()
    {
        if (!lostConnection.IsSignedInElsewhere)
            taskFactory.Create<RestartTask>().Start();
    }

    sealed record MissionStart(
        IMission Mission,
        bool IsAutoBattle,
        bool CheckPlayerHeroes,
        Action OnPreStart,
        Action<Action> OnFailStart,
        bool MayRetry = true
    );
}
