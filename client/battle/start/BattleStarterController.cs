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
/// Starts battles: downloads the content, sends the request to the meta server, follows its invitation to the battle
/// server, and loads the arena.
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
    /// The ping in milliseconds from which the battle server counts as silent. No playable connection is that slow.
    /// </summary>
    const double LongestPing = 10_000;

    readonly CompositeDisposable _subscriptions = new();

    /// <summary>
    /// The current attempt to enter a battle; null if there is none, or if the arena is already loading.
    /// </summary>
    Attempt _attempt;
    Attempt Search => _attempt is { IsSearch: true } ? _attempt : null;

    /// <summary>Whether battles can be entered; false while the client is starting.</summary>
    public SpecialReactiveProperty<bool> IsInited { get; } = new(false);

    /// <summary>True from the beginning of a start until the battle has loaded or the start has failed.</summary>
    public SpecialReactiveProperty<bool> BattleStartInProgress { get; } = new(false);

    public void Initialize()
    {
        IsInited.OnlySubscribe(_ => BattleInvite(_attempt?.WaitingInvite));
        On(GameEvents.BATTLE_SCENE_LOAD_COMPLETE, () => BattleStartInProgress.Value = _attempt != null);
        On(AUTO_BATTLE_COMPLETE, CancelMissionAfterCheck); // An automatic battle has no arena.
        On(BATTLE_RESULT_CLOSE, () => battleClient.Stop(isNormal: true));
        On(DOWNLOAD_WIDGET_HIDED, CancelMissionAfterCheck);
        // After the countdown the player cannot leave the search any more. If no invitation comes, a restart leads him
        // into the battle, if there is one.
        On(BATTLE_ENEMY_FOUND, () => Search?.EndIfSilent(Restart));
        On(BATTLE_SEARCH_CANCELED, () => Search?.EndWith(null)); // The opponent has left, and the search goes on.
        _subscriptions.Add(gameMessenger.Subscribe<PvPMatchmakingTryCancelSignal>(_ => LeavePvPQueue()));
        // Requests from before the sign-in are never answered, so the attempt is given up. The server has ended any
        // search with the old connection, and sends a new invitation to a battle that is still running.
        _subscriptions.Add(gameMessenger.Subscribe<LoginSignal>(_ => GiveUp()));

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

    public void StartMissionAfterCheck() => _attempt?.AfterCheck?.Invoke();

    public void ClearMissionAfterCheck() => _attempt?.AfterCheck = null;

    public void CancelMissionAfterCheck()
    {
        if (_attempt is { IsOpen: true })
            GiveUp();
    }

    void Start(MissionStart start)
    {
        if (BattleStartInProgress.Value)
            return;
        var attempt = Begin(start.Mission?.GetBattleType() ?? BattleType.CLAN_BOSS, isInvited: false);
        if (start.Mission?.MissionId.Contains("tutor", StringComparison.OrdinalIgnoreCase) == true)
        {
            CheckHeroes(attempt, start);
            return;
        }
        var task = downloadingManager.Download(
            ContentOf(start),
            showNotif: true,
            completeByNotif: true,
            isDownloaded =>
            {
                if (!attempt.IsOpen)
                    return;
                if (isDownloaded)
                    CheckHeroes(attempt, start);
                else
                    FailStart("error_battle_content", "The content of the battle could not be downloaded");
            }
        );
        if (attempt.IsOpen && task.TaskSize > 0)
            cache.AddCacheData(UIConst.BATTLE_IS_LOADING, true);
    }

    string[] ContentOf(MissionStart start)
    {
        if (start.Mission == null || start.IsAutoBattle || !campaignStorage.IsTutorialCampaignCompleted)
            return [];
        var heroes = unitStorage.BattleUnits.SelectMany(hero => PartData.ConvertModelToParts(hero.Visual));
        return [.. heroes, .. start.Mission.GetUsedResources()];
    }

    void CheckHeroes(Attempt attempt, MissionStart start)
    {
        attempt.AfterCheck = () => SendStart(attempt, start);
        if (start.CheckPlayerHeroes)
            checker.Check(start.Mission);
        if (start.CheckPlayerHeroes && !checker.LastCheckData.Result)
            uiMessenger.Raise(BATTLE_SHOW_NOT_READY);
        else
            attempt.AfterCheck();
    }

    void SendStart(Attempt attempt, MissionStart start)
    {
        start.OnPreStart?.Invoke();
        string id = start.Mission?.MissionId;
        if (start.IsAutoBattle)
            campaignStorage.SetLastLaunchedPveMission(id, isAutoBattle: true);
        var (name, request) = StartRequest(attempt.Asked, id, start.IsAutoBattle);
        // The popup of an automatic battle must be open before the answer comes. Otherwise it would subtract the price
        // twice, or miss the result.
        if (start.IsAutoBattle)
            WhenScreensRest(attempt, Send);
        else
            Send();

        void Send()
        {
            attempt.EndIfSilent(() => TakeStartReply(attempt, new() { Error = NoAnswer }, null, start.OnFailStart));
            remoteCommunication.InvokeEvent(
                name,
                request,
                reply =>
                {
                    if (start.IsAutoBattle)
                        attempt.EndWith(null); // It is over already, and no invitation follows.
                    Action retry = start.MayRetry ? () => Start(start with { MayRetry = false }) : null;
                    TakeStartReply(attempt, reply, retry, start.OnFailStart);
                }
            );
        }
    }

    (RemoteEventName Name, IRemoteData Request) StartRequest(BattleType? type, string missionId, bool isAutoBattle)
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

    void WhenScreensRest(Attempt attempt, Action goOn)
    {
        if (!attempt.IsOpen)
            return;
        if (sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage()?.Node.Graph.IsChanging == true)
            Clock.Next(() => WhenScreensRest(attempt, goOn));
        else
            goOn();
    }

    /// <summary>
    /// Handles the answer to a start request. If the server has accepted it, an invitation follows. If another battle
    /// is in the way, the player gives that up and the start is tried again, provided that its socket is still open.
    /// </summary>
    void TakeStartReply(Attempt attempt, RemoteModel reply, Action retry, Action<Action> onFail)
    {
        if (reply.Error == ServerError.OK)
            return;
        bool mayGiveUpOther =
            reply.Error == ServerError.ERROR_ALREADY_IN_BATTLE && retry != null && battleClient.IsConnected;
        if (!mayGiveUpOther)
            VantorLog.LogError(LogCategory.BATTLE, reply.Error);
        // The player has cancelled the start, or a friend's duel was quicker, so he need not be told.
        if (!attempt.IsOpen)
            return;
        GiveUp();
        if (mayGiveUpOther)
            AskBattleServer(RemoteEventName.battle_leave, new SimpleStringDto(), _ => retry());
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
        var attempt = Begin(BattleType.RATING_PVP, isInvited: false);
        gameMessenger.RaiseEvent(new PvPMatchmakingInitSignal());
        attempt.EndIfSilent(() =>
        {
            // The server may have put the player into the queue all the same, and must not find an opponent later.
            LeavePvPQueue();
            TakeStartReply(attempt, new() { Error = NoAnswer }, null, null);
        });
        remoteCommunication.InvokeEvent(
            RemoteEventName.try_join_battle_rating_pvp_queue,
            new TryPvPBattleStartData(),
            reply => TakeStartReply(attempt, reply, mayRetry ? () => JoinPvPQueue(false) : null, null)
        );
    }

    void LeavePvPQueue()
    {
        if (_attempt is not { Asked: not null })
            return;
        if (_attempt.IsOpen)
            _attempt.EndIfSilent(() => PvpCancelCallback(new() { Error = ServerError.OK }));
        remoteCommunication.InvokeEvent(RemoteEventName.try_leave_battle_rating_pvp_queue, new SimpleStringDto());
    }

    /// <summary>
    /// Handles the answer of the queue: the player has joined it, or there is already a battle for him.
    /// </summary>
    public void PvpBattleJoinedQueueCallback(RemoteModel reply)
    {
        Search?.EndWith(null); // The search may take any time.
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
        if (Search != null)
            StartBattleComplete(false);
    }

    // ---- from the invitation to the arena ----

    /// <summary>
    /// Called if the player left the game in the middle of a battle. The server will send the invitation to it.
    /// </summary>
    public void WaitForInitialBattleStart()
    {
        if (_attempt == null)
            Begin(null, isInvited: false).EndIfSilent(Restart);
    }

    /// <summary>Signs in at the battle server that the invitation names.</summary>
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
            StartBattleComplete(false); // While a battle starts, the town would never be ready.
            sceneTransitorHelper.Arrived = () => ServerConnect(invite);
            return;
        }
        bool hasConnected = false;
        var attempt = Begin(_attempt?.Asked, isInvited: true);
        attempt.EndIfSilent(() =>
        {
            bool isThere = battleClient is { IsConnected: true, Ping: < LongestPing };
            battleClient.Stop(isNormal: true); // Otherwise its end would be reported as well.
            TellLost(isThere);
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
                AskBattleServer(RemoteEventName.battle_enter, login, TakeLoginReply);
            },
            _ => TellLost(hasConnected)
        );

        // If the server cannot be reached or does not answer, the restart waits for the player. Otherwise it would lead
        // back here again and again.
        void TellLost(bool isThere)
        {
            if (lostConnection.IsAccountElsewhere)
                return; // The player already sees a message about that.
            attempt.EndWith(
                isThere
                    ? lostConnection.Tell("error_battle_server", Restart)
                    : Error.ShowUntilAnswered("error_battle_server", Restart)
            );
        }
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
        if (!IsInited.Value)
        {
            Begin(_attempt?.Asked, isInvited: true).WaitingInvite = invite;
            return;
        }

        // The battle server may name another key than the invitation did.
        Secrets.Add(invite.InviteKey);
        VantorLog.PrecreatedLogs.SendBattleInvite(invite.InviteKey);
        bool showFade = invite.Type != BattleType.RATING_PVP || _attempt?.Asked != BattleType.RATING_PVP;
        StartBattleComplete(true);
        gameMessenger.RaiseEvent(new BattleLoadStartSignal(invite.Type));
        uiMessenger.Raise(BATTLE_LOAD_START);
        if (invite.IsPvP)
            GoToArenaAtHand(invite, showFade);
        else
            GoToArena(invite, showFade);
    }

    /// <summary>
    /// Loads the arena of the invitation, or the default one if that would have to be downloaded: an opponent does not
    /// wait for a download.
    /// </summary>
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
    }

    /// <summary>
    /// Sends a request to the battle server. Outside a running battle nothing listens to its socket, so the reply is
    /// passed on from here.
    /// </summary>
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
        if (reply is BattleInviteCallbackModel invite)
        {
            BattleInvite(invite);
            return;
        }
        StartBattleComplete(false);
        VantorLog.LogError(LogCategory.BATTLE, "Server invite response is wrong type " + reply.GetType().Name);
        Restart();
    }

    // ---- beginning and end of a start ----

    /// <summary>Begins a new attempt. The one before has led to it, or is abandoned.</summary>
    Attempt Begin(BattleType? asked, bool isInvited)
    {
        _attempt?.Dispose();
        _attempt = new(asked, isInvited);
        BattleStartInProgress.Value = true;
        return _attempt;
    }

    void GiveUp()
    {
        if (_attempt is not { } attempt)
            return;
        StartBattleComplete(false);
        if (attempt.Asked == BattleType.RATING_PVP)
            gameMessenger.RaiseEvent(new PvPMatchmakingCanceledSignal());
    }

    void FailStart(string errorKey, string logLine)
    {
        VantorLog.LogError(LogCategory.BATTLE, logLine);
        Error.ShowError(errorKey);
        StartBattleComplete(false);
    }

    /// <summary>
    /// Ends the attempt. After a success, <see cref="BattleStartInProgress"/> stays true until the arena has loaded.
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
        if (!lostConnection.IsAccountElsewhere)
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
