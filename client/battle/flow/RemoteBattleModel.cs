namespace Korvo.Battle.Model;

using Korvo.Battle.BattleUnit;
using Korvo.Battle.Interfaces;
using Korvo.Battle.Messenger;
using Korvo.Battle.UnitSpawn;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.Social;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The client's copy of the battle that the server simulates. Turns each snapshot into values for the screens and
/// signals for the units, and leads through the rounds.
/// </summary>
[DataRoot("Battle")]
public sealed class RemoteBattleModel : IInitializable, IDisposable
{
    /// <summary>Seconds between the end of a round and the start of the next.</summary>
    const float RoundChangeTime = 0.75f;

    readonly BattleInviteCallbackModel _invite;
    readonly BattleMessenger _battleMessenger;
    readonly UIMessenger _uiMessenger;
    readonly GameMessenger _gameMessenger;
    readonly RemoteCommunication _remoteCommunication;
    readonly BattleEventsSaverController _eventsSaver;
    readonly AvatarStorage _avatarStorage;
    readonly EmoticonsStorage _emoticonsStorage;
    readonly ClanHeraldicEntity.Factory _heraldicFactory;
    readonly Player _player;
    readonly BattleClientHandler _battleClientHandler;
    readonly CompositeDisposable _subscriptions = new();
    BattleUpdateModel _snapshot;
    IDisposable _roundStart;

    /// <summary>Whether one round has ended and the next has not started. Snapshots are then ignored.</summary>
    bool _isBetweenRounds;
    int _previousUpdateId;

    public RemoteBattleModel(
        BattleInviteCallbackModel invite,
        BattleMessenger battleMessenger,
        UIMessenger uiMessenger,
        RemoteCommunication remoteCommunication,
        BattleEventsSaverController eventsSaver,
        AvatarStorage avatarStorage,
        Player player,
        DynamicConfig dynamicConfig,
        BattleUnitSource battleUnitSource,
        UnitsInBattle unitsInBattle,
        ArmyForceCalculatorSet armyForceCalculators,
        BattleModificationsModel battleModifications,
        EmoticonsStorage emoticonsStorage,
        ClanHeraldicEntity.Factory heraldicFactory,
        GameMessenger gameMessenger,
        BattleClientHandler battleClientHandler = null
    )
    {
        _invite = invite;
        _battleMessenger = battleMessenger;
        _uiMessenger = uiMessenger;
        _remoteCommunication = remoteCommunication;
        _eventsSaver = eventsSaver;
        _avatarStorage = avatarStorage;
        _player = player;
        _battleClientHandler = battleClientHandler;
        UnitsInBattle = unitsInBattle;
        ArmyForceCalculators = armyForceCalculators;
        BattleModifications = battleModifications;
        _emoticonsStorage = emoticonsStorage;
        _heraldicFactory = heraldicFactory;
        _gameMessenger = gameMessenger;
        BossData = new() { Name = invite.BossName };
        DeckModel = new(player, dynamicConfig, uiMessenger, battleMessenger, battleUnitSource, invite.Type);
        if (battleClientHandler == null) // in a replay
            VantorLog.LogImportant(LogCategory.BATTLE, "Warnin! _battleClientHandler is null");

        Subscribe(GameEvents.BATTLE_SCENE_LOAD_COMPLETE, SendReady);
        // With these two, testers let the server simulate a fight one step at a time.
        Subscribe(BATTLE_NEXT_STEP, () => Send(RemoteEventName.battle_next_step));
        Subscribe(BATTLE_STEP_CHANGE, () => Send(RemoteEventName.battle_cheat_switch_step_update));
        Subscribe(BATTLE_LEAVE_OK, GiveUp);
        Subscribe<BattleUnitDragStartSignal>(signal =>
            AdditionalPlayerForce.Value = $"+{signal.PlayerUnit.FormattedHP}"
        );
        Subscribe<BattleUnitDragEndSignal>(_ => AdditionalPlayerForce.Value = "");
        Subscribe<BattleUnitSpawnedSignal>(signal =>
            GetForceCalculator(signal.BattleUnit).RegisterUnit(signal.BattleUnit)
        );
        Subscribe<BattleUnitRemovedSignal>(signal =>
            GetForceCalculator(signal.BattleUnit).UnregisterUnit(signal.BattleUnit)
        );
        _subscriptions.Add(new PlacementRequests(battleMessenger, remoteCommunication));
        Subscribe<GetEntityDataSignal>(signal => signal.ExecuteEntityDataEvent(FindEntity(AllEntities, signal.ID)));
        UpdateId.OnlySubscribe(ReportMissedSnapshots);
    }

    /// <summary>The number of the last snapshot that was played, even if it was ignored between two rounds.</summary>
    public SpecialReactiveProperty<int> UpdateId { get; } = new(0);
    public SpecialReactiveProperty<BattleStatus> Status { get; } = new(BattleStatus.Init);

    /// <summary>The elapsed seconds of the fight or, while heroes are placed in PvP, the remaining seconds.</summary>
    public SpecialReactiveProperty<int> BattleTime { get; } = new(0);

    /// <summary>
    /// A notice about the length of the fight: weaker healing, or the countdown of the last seconds. Null if there is
    /// none.
    /// </summary>
    public SpecialReactiveProperty<FightNotice> Notice { get; } = new();

    /// <summary>The round, counted from 1; 0 before the first snapshot.</summary>
    public SpecialReactiveProperty<int> CurrentStep { get; } = new(0);

    /// <summary>The number of rounds.</summary>
    public SpecialReactiveProperty<int> MaxStep { get; } = new(0);
    public SpecialReactiveProperty<int> PlayerPower { get; } = new(0);
    public SpecialReactiveProperty<int> EnemyPower { get; } = new(0);

    /// <summary>True when the first snapshot has been received.</summary>
    public SpecialReactiveProperty<bool> IsInited { get; } = new(false);
    public SpecialReactiveProperty<bool> IsSceneLoaded { get; } = new(false);

    /// <summary>The health that the dragged hero would add to the player's force, such as "+250".</summary>
    public SpecialReactiveProperty<string> AdditionalPlayerForce { get; } = new("");

    public BossBattleData BossData { get; }
    public DeckModel DeckModel { get; }
    public UnitsInBattle UnitsInBattle { get; }
    public ArmyForceCalculatorSet ArmyForceCalculators { get; }
    public BattleModificationsModel BattleModifications { get; }

    public string PlayerAvatar { get; private set; }
    public string EnemyAvatar { get; private set; }
    public string PlayerAvatarBorder { get; private set; }
    public string EnemyAvatarBorder { get; private set; }

    /// <summary>The portrait of the enemy: the strongest monster of the round, or else the opponent's avatar.</summary>
    public string EnemyFace =>
        StrongestEnemy is { IsMonster: true } monster && !IsPvPBattle ? "face_" + monster.VisualId : EnemyAvatar;

    /// <summary>
    /// The name of the enemy side: the opponent, or the strongest monster of the round. If the strongest unit is a
    /// hero, a general name is used.
    /// </summary>
    public string EnemyName =>
        _invite.Rival is { Length: > 0 } rival ? rival
        : StrongestEnemy is { IsMonster: true, Name: { } monster } ? monster.Translate()
        : "battle.enemy".Translate();

    /// <summary>The emblem of the player's clan; null if he has no clan.</summary>
    public ClanHeraldicEntity PlayerCoatOfArms { get; private set; }
    public ClanHeraldicEntity EnemyCoatOfArms { get; private set; }
    public bool IsPremiumActive { get; private set; }

    public int PlayerTeamId => _invite.TeamId;

    /// <summary>Whether the player has given up or the result has arrived. Later rounds are not shown.</summary>
    public bool IsOver { get; private set; }

    /// <summary>The type of the battle; <see cref="BattleType.PVE"/> until a snapshot has been applied.</summary>
    public BattleType BattleType { get; private set; } = BattleType.PVE;
    public bool IsPvPBattle => BattleType is BattleType.RATING_PVP or BattleType.DUEL;
    public bool IsPvEBattle => !IsPvPBattle && !IsBossBattle;
    public bool IsBossBattle => BattleType == BattleType.CLAN_BOSS;
    public bool IsTutorial => BattleType == BattleType.TUTORIAL;
    public bool IsNeedShowPrepare =>
        Status.Value is BattleStatus.Init or BattleStatus.Prepare or BattleStatus.WaitingForOpponent;
    public bool IsNeedShowRound => IsPvEBattle && IsNeedShowPrepare;
    public bool IsNeedShowTimer => IsPvPBattle && Status.Value == BattleStatus.WaitingForOpponent;
    public bool IsNeedShowSpeedChanged => IsPremiumActive && !IsPvPBattle && !MissionNameContains("tutor");

    /// <summary>The key of the text that tells the player what he loses by leaving now.</summary>
    public string LeaveKey =>
        BattleType switch
        {
            BattleType.replay => "battle_close.replay",
            BattleType.CLAN_BOSS => "battle_close.boss",
            BattleType.DUEL or BattleType.TUTORIAL or BattleType.LABYRINTH => "battle_close.free",
            _ => "battle_close.text",
        };

    /// <summary>
    /// Whether leaving costs rating or the only attempt of the day. The player must then always confirm, even if he has
    /// disabled the question.
    /// </summary>
    public bool IsLossFinal => BattleType is BattleType.CLAN_BOSS or BattleType.RATING_PVP;

    /// <summary>Whether the player may choose not to be asked again for a day.</summary>
    public bool IsSilenceOffered => !IsLossFinal && BattleType != BattleType.replay;

    /// <summary>
    /// Whether to show the hint about which class beats which: in the tutorial, and in the first campaign, whose
    /// missions have names like "camp_1_3".
    /// </summary>
    public bool IsNeedShowRPSIcon => !IsPvPBattle && (IsTutorial || MissionNameContains("_1_"));
    public List<BattleEntity> AllEntities => _snapshot?.entities ?? [];

    [Unused]
    public string StatusStr => $"{Status.Value}";

    BattleEntity StrongestEnemy =>
        AllEntities.Where(entity => entity.TeamSide != _invite.Team).MaxBy(entity => entity.HealthMax);

    public void Initialize()
    {
        EnemyAvatar = _avatarStorage.GetAvatarIcon(_invite.AvatarEnemy);
        PlayerAvatar = _avatarStorage.GetAvatarIcon(_invite.PlayerAvatar);
        EnemyAvatarBorder = _avatarStorage.GetBorderIcon(_invite.BorderEnemy);
        PlayerAvatarBorder = _avatarStorage.GetBorderIcon(_invite.Border);
        EnemyCoatOfArms = CreateEmblem(_invite.EnemyClanData);
        PlayerCoatOfArms = CreateEmblem(_invite.PlayerClanData);
        _emoticonsStorage.SetAvailableEmoticons(_invite.AvailableEmoticons);
        _emoticonsStorage.MuteOpponent(isMuted: false);
        IsPremiumActive = _player.AccountInfo.IsPremium.Value;
    }

    ClanHeraldicEntity CreateEmblem(ClanHeraldicDto clan) => clan == null ? null : _heraldicFactory.Create(clan);

    public void Dispose()
    {
        _subscriptions.Dispose();
        _roundStart?.Dispose();
    }

    // ---- snapshots ----

    public void Update(BattleUpdateModel snapshot)
    {
        UpdateId.Value = snapshot.StepId; // also between rounds, to notice missed snapshots
        if (_isBetweenRounds)
            return;

        snapshot.entities ??= [];
        if (!IsInited.Value)
        {
            IsInited.Value = true;
            _battleMessenger.RaiseEvent(new BattleReceivedInitialState(snapshot));
        }

        UpdateBoss(snapshot.entities);
        UpdateEntities(snapshot.entities);

        int round = snapshot.CurrentStep + 1; // The server counts from 0.
        bool isNewRound = round != CurrentStep.Value;
        // The subscribers read the snapshot in the signal, because this model still has the old round and status.
        _battleMessenger.RaiseEvent(new UpdateBattleModelSignal(snapshot, isNewRound));

        BattleTime.Value = (int)MathF.Ceiling(snapshot.time);
        Notice.Value = snapshot.Notice;
        CurrentStep.Value = round;
        MaxStep.Value = snapshot.MaxStep;
        bool isTeamOne = _invite.Team == BattleTeamEnum.TEAM_ONE;
        PlayerPower.Value = isTeamOne ? snapshot.PowerTeamOne : snapshot.PowerTeamTwo;
        EnemyPower.Value = isTeamOne ? snapshot.PowerTeamTwo : snapshot.PowerTeamOne;
        BattleType = _invite.Type;

        // Status changes are handled with the units of the previous snapshot. A player who joins a fight has none.
        _snapshot ??= snapshot;
        if (snapshot.status != Status.Value)
            ChangeStatus(snapshot.status);
        _snapshot = snapshot;
    }

    /// <summary>Applies a snapshot after others were skipped: all units jump to the state in this snapshot.</summary>
    public void RefreshCurrentStates(BattleUpdateModel snapshot)
    {
        if (snapshot == null)
            return;

        snapshot.entities ??= [];
        foreach (var entity in AllEntities)
            if (FindEntity(snapshot.entities, entity.Id) == null)
                _battleMessenger.RaiseEvent(new InstantKillBattleEntity(entity.Id));

        foreach (var entity in snapshot.entities)
            _battleMessenger.RaiseEvent(new InstantUpdateBattleEntity(entity));
        Update(snapshot);
    }

    public void UpdatePrivate(BattlePrivateModel privateModel)
    {
        if (_isBetweenRounds)
            return; // Its snapshot was ignored, too.

        BossData.WoundsCount.Value = privateModel.BossWoundCount;
        DeckModel.Update(privateModel, AllEntities.Where(entity => entity.TeamId == _invite.TeamId));
    }

    /// <summary>
    /// Updates the health bar of the boss. If there are several bosses, the bar shows the one with the lowest health,
    /// or the first one in a clan's boss battle.
    /// </summary>
    void UpdateBoss(List<BattleEntity> entities)
    {
        BattleEntity boss = null;
        foreach (var entity in entities)
            if (entity.IsBoss && (boss == null || !IsBossBattle && entity.Health < boss.Health))
                boss = entity;
        if (boss == null)
            return;

        if (!IsBossBattle) // In a clan's boss battle, the invitation has already given the same name.
            BossData.Name = boss.Name;
        BossData.HPInPercents.Value = (float)boss.Health / Math.Max(boss.HealthMax, 1);
    }

    /// <summary>
    /// Raises signals for the entities that have appeared, disappeared or changed. <see cref="Status"/> still has the
    /// value of the previous snapshot here.
    /// </summary>
    void UpdateEntities(List<BattleEntity> entities)
    {
        // The ServerSpawner creates the units of the first snapshot.
        if (_snapshot?.entities is { } before)
        {
            // Keeps the visual items of known units. A replay contains them only once, but the unit may need them
            // later, when its body is created.
            foreach (var entity in entities)
                if (FindEntity(before, entity.Id) is { } known)
                    entity.VisualItemsData = known.VisualItemsData;
                else
                    _battleMessenger.RaiseEvent(new SpawnEntityRemoteSignal(entity));
            foreach (var entity in before)
                if (FindEntity(entities, entity.Id) == null)
                    _battleMessenger.RaiseEvent(new RemoveEntityRemoteSignal(entity, Status.Value.IsFight));
        }

        foreach (var entity in entities)
            _battleMessenger.RaiseEvent(new UpdateBattleEntity(entity, Status.Value == BattleStatus.UpdateStart));
    }

    void ChangeStatus(BattleStatus status)
    {
        // If a whole fight was skipped, the status Update is raised all the same, because some subscribers clear the
        // field when a fight begins.
        if (Status.Value == BattleStatus.UpdateStart && status != BattleStatus.Update)
            ChangeStatus(BattleStatus.Update);
        // A player who joins during a fight has missed the signals for its start, so they are raised now.
        bool hasJoinedFight = Status.Value == BattleStatus.Init && status == BattleStatus.Update;
        Status.Value = status;
        if (hasJoinedFight || status == BattleStatus.UpdateStart)
            _battleMessenger.RaiseEvent(new ServerStartRoundSignal());
        if (hasJoinedFight)
            _battleMessenger.RaiseEvent(new BattleStatusSignal(BattleStatus.UpdateStart));
        _battleMessenger.RaiseEvent(new BattleStatusSignal(status));
        _uiMessenger.RaiseEvent(
            new UIMessage(BATTLE_NEW_STATE, status.LowerName, $"{CurrentStep.Value}", $"{MaxStep.Value}")
        );
    }

    /// <summary>Also reports snapshots that playback has skipped.</summary>
    void ReportMissedSnapshots(int id)
    {
        if (_previousUpdateId != 0 && id - _previousUpdateId > 1 && Status.Value == BattleStatus.Update)
            VantorLog.PrecreatedLogs.SendMissedBattleStepError(_invite.InviteKey, _previousUpdateId, id);
        _previousUpdateId = id;
    }

    // ---- rounds ----

    public void NewRound(BattleInviteCallbackModel invite)
    {
        SendRoundEnd();
        SendRoundStart(invite, RoundChangeTime);
    }

    /// <summary>
    /// Ends the round in this client; the server has already ended it. Snapshots are ignored until the next round
    /// starts.
    /// </summary>
    public void SendRoundEnd()
    {
        _isBetweenRounds = true;
        _battleMessenger.RaiseEvent(new RoundEndSignal());
    }

    /// <summary>Starts a round in this client after a pause. From then on, snapshots are applied again.</summary>
    public void SendRoundStart(BattleInviteCallbackModel invite, float waitSeconds)
    {
        _roundStart?.Dispose();
        _roundStart = Clock.After(
            waitSeconds,
            () =>
            {
                _battleMessenger.RaiseEvent(new NewRoundSignal(invite));
                _isBetweenRounds = false;
            }
        );
    }

    void GiveUp()
    {
        IsOver = true;
        Send(RemoteEventName.battle_leave);
    }

    public void BattleComplete()
    {
        IsOver = true;
        _battleMessenger.RaiseEvent(new RoundEndSignal());
        _battleClientHandler?.Unsubscribe();
    }

    // ---- requests ----

    void SendReady()
    {
        Send(RemoteEventName.battle_ready, new BattleReady(), OnReadyReply);
        if (_invite.Debug && _invite.Step)
            Send(RemoteEventName.battle_next_step);
        _uiMessenger.RaiseEvent(new UIMessage(BATTLE_READY));
        IsSceneLoaded.Value = true;
    }

    void OnReadyReply(RemoteModel reply)
    {
        if (reply.Error != ServerError.OK)
        {
            VantorLog.LogError(LogCategory.BATTLE, "Error in battle ready: " + reply.Error);
            // The battle ended before the arena had loaded, so there are no snapshots. The player leaves by answering
            // this message.
            Status.Value = BattleStatus.End;
            _subscriptions.Add(Error.ShowUntilAnswered(reply.Error, LeaveBeforeStart));
        }
        else if (_eventsSaver.BattleNewRound is { } saved)
        {
            // Another round has begun while the arena was loading.
            NewRound(saved);
            _eventsSaver.ClearNewRound();
        }
        else
        {
            SendRoundStart(_invite, 0);
        }
    }

    /// <summary>Leaves a battle that never started, and notifies the matchmaking, which still waits for it.</summary>
    void LeaveBeforeStart()
    {
        _gameMessenger.RaiseEvent(new BattleStartErrorSignal(_invite.Type));
        _uiMessenger.RaiseEvent(new UIMessage(MAP_CLOSE));
    }

    void Send(RemoteEventName name, IRemoteData request = null, Action<RemoteModel> callback = null) =>
        _remoteCommunication.InvokeEvent(ServerType.battle, name, request ?? new SimpleStringDto(), callback);

    void Subscribe(string message, Action handler) =>
        _subscriptions.Add(_uiMessenger.Subscribe(message, _ => handler()));

    void Subscribe<T>(Action<T> handler)
        where T : IBattleSignal => _subscriptions.Add(_battleMessenger.Subscribe(handler));

    IArmyForceCalculator GetForceCalculator(IBattleUnit unit) =>
        unit.Team == TeamAttitude.Friendly
            ? ArmyForceCalculators.FriendArmyForceCalculator
            : ArmyForceCalculators.EnemyArmyForceCalculator;

    bool MissionNameContains(string part) =>
        _invite.MissionName?.Contains(part, StringComparison.OrdinalIgnoreCase) ?? false;

    static BattleEntity FindEntity(List<BattleEntity> entities, string id)
    {
        // A loop, because a lambda would be allocated for each entity of each snapshot.
        foreach (var entity in entities)
            if (entity.Id == id)
                return entity;
        return null;
    }
}
