/*
 * Turns the server's records of one unit into movement, attacks, health, targets and death on the
 * screen. Snapshots arrive in UpdateEntity, which compares them with BattleEntity and then,
 * depending on the battle's status, lets the unit fight, idle or wait. Casts and hits arrive as
 * separate signals, so the shown health can lag behind the record until a hit is reported.
 * RefreshState skips this staging and applies a record at once. Death happens once, in Die, and
 * stops the handling of ordinary snapshots; removal is a separate, later step that returns the
 * body to its pool.
 */
namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Battle.BattleUnit.Actions;
using Korvo.Battle.BattleUnit.Effects;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Interfaces;

/// <summary>
/// A unit in a battle, which the server controls. Compares each snapshot with the previous one, and turns the changes
/// into actions of the unit and signals for the components that display it.
/// </summary>
public sealed partial class ServerBattleUnit : ServerBattleEntity, IBattleUnit
{
    const float SecondsToTurn = 0.2f;

    static readonly Vector3 FacingTheEnemy = new(0, -90, 0);
    /// <summary>
    /// Both points are cells, not world positions; GetDefaultUnitLookAt converts them.
    /// </summary>
    static readonly Vector2 PlayerSideCell = new(2, 3);
    static readonly Vector2 EnemySideCell = new(9, 3);

    readonly IUnitActionManager _actionManager;
    readonly IBattleUnitAnimator _animationDriver;
    readonly BattleUnitEffectAggregator _effectAggregator;
    readonly UnitMessenger _unitMessenger;
    readonly RemoteBattleModel _battleModel;
    readonly UnitsInBattle _unitsInBattle;
    readonly DummyBattleUnitController _poolReadyObj;
    readonly BattleParentModelData _points;
    readonly HeroAudioGroupGetter _audioGroupGetter;
    readonly ContentReference[] _deathEffects;
    /// <summary>
    /// Set when an attack starts, and read for sounds that depend on the victim's armor. It is
    /// independent of the target id in the snapshots.
    /// </summary>
    readonly SpecialReactiveProperty<IAttackTarget> _attackTarget = new();
    readonly SpecialReactiveProperty<bool> _isAlive = new();
    /// <summary>
    /// Set by Die and not reset. It can differ from the record: a unit whose state is already "die"
    /// stays false here until its last hit is shown.
    /// </summary>
    bool _isUnitDead;
    /// <summary>
    /// False until a target has been found and marked. Without it, the constructor's call of
    /// UpdateTarget would compare the record with itself and never mark the first target.
    /// </summary>
    bool _isTargetSet;

    public ServerBattleUnit(
        [Id("Uid")] string uid,
        SceneObject rootObject,
        IMover mover,
        int teamId,
        IUnitActionManager actionManager,
        IBattleUnitAnimator animationDriver,
        BattleMessenger battleMessenger,
        BattleUnitEffectAggregator effectAggregator,
        BattleEntity entity,
        IGridManager grid,
        UnitMessenger unitMessenger,
        RemoteBattleModel battleModel,
        DummyBattleUnitController body,
        TeamAttitude team,
        BattleParentModelData points,
        UnitsInBattle unitsInBattle,
        HeroAudioGroupGetter audioGroupGetter,
        ContentReference[] deathEffects
    )
        : base(entity, mover, battleMessenger, rootObject, grid)
    {
        Uid = uid;
        TeamId = teamId;
        Team = team;
        BattleEntity = entity;
        _actionManager = actionManager;
        _animationDriver = animationDriver;
        _effectAggregator = effectAggregator;
        _unitMessenger = unitMessenger;
        _battleModel = battleModel;
        _unitsInBattle = unitsInBattle;
        _poolReadyObj = body;
        _points = points;
        _audioGroupGetter = audioGroupGetter;
        _deathEffects = deathEffects;

        SubscribeToBattle();
        SubscribeToBody();
        // Subscribed before UpdateHealth below, so that the first health value already reaches
        // IsAlive.
        Health.Subscribe(health => _isAlive.Value = health > 0);

        UpdateHealth();
        UpdateEnergy();
        SetSpeed(entity.Speed);
        UpdateTarget(entity);
        // There is no earlier record to compare with, and UpdateAuras would compare this one with
        // itself and find nothing new. So the starts are raised directly.
        foreach (var aura in Auras)
            RaiseAuraStarted(aura);
    }

    public string Uid { get; }

    public int TeamId { get; }

    public TeamAttitude Team { get; }

    public string Name { get; set; }

    public string LastAttackAnimation { get; set; }

    /// <summary>
    /// The record that this class has applied. While UpdateEntity compares, it is still the
    /// previous one, although the base class has already replaced Entity.
    /// </summary>
    public BattleEntity BattleEntity { get; private set; }

    /// <summary>
    /// The health that is shown, not the newest known. If a snapshot lowers the record from 500 to
    /// 380 during a fight, this stays at 500 until TakeDamage copies the new value.
    /// </summary>
    public SpecialReactiveProperty<int> Health { get; } = new();

    public SpecialReactiveProperty<int> MaxHealth { get; } = new();

    public SpecialReactiveProperty<float> Energy { get; } = new();

    public SpecialReactiveProperty<float> MaxEnergy { get; } = new();

    public SpecialReactiveProperty<float> AbilityCooldown { get; } = new();

    public SpecialReactiveProperty<UnitState> State { get; } = new();

    public IReadOnlyReactiveProperty<bool> IsAlive => _isAlive;

    public IReadOnlyReactiveProperty<bool> IsBusy => _actionManager.IsBusy;

    [Unused]
    public IReadOnlyReactiveProperty<IAttackTarget> AttackTarget => _attackTarget;

    /// <summary>
    /// While true, Wait leaves the unit where it is instead of putting it on the cell of its
    /// record.
    /// </summary>
    public bool IsPositionControlledByGhost { get; set; }

    /// <summary>
    /// While true, Wait does not turn this unit, and other units do not turn to it either.
    /// </summary>
    public bool IsRotationControlledByGhost { get; set; } = true;

    public bool IsCanRemoveUnit { get; set; }

    /// <summary>
    /// Set once, when the removal is scheduled, so that a second request does not schedule it
    /// again.
    /// </summary>
    public bool IsLeaving { get; private set; }

    /// <summary>Whether the unit is on the player's side but belongs to another player.</summary>
    public bool IsAlly => Team == TeamAttitude.Friendly && TeamId != _battleModel.PlayerTeamId;

    [Unused]
    public bool IsDragble => Team == TeamAttitude.Friendly && Status != BattleStatus.Update;

    [Unused]
    public Vector3? NextPosition => Mover.NextPosition;

    BattleStatus Status => _battleModel.Status.Value;

    /// <summary>
    /// Null if the id is empty or the unit is not on the field. It follows BattleEntity, so it is
    /// the old target until the record is replaced.
    /// </summary>
    IBattleUnit Target => _unitsInBattle.GetUnitById(BattleEntity.TargetUnitId);

    public override void Initialize()
    {
        // Compares the record with itself, so the auras that the constructor announced are not
        // started twice.
        RefreshState(BattleEntity);

        bool isPlayersOwn = Team == TeamAttitude.Friendly && !IsAlly;
        if (isPlayersOwn)
        {
            ChangeRotation(FacingTheEnemy);
        }
        else
        {
            Mover.Watch(GetDefaultUnitLookAt(), animateTime: 0);
            IsRotationControlledByGhost = false; // Only the player's own heroes have ghosts.
        }
    }

    public Vector3 GetDefaultUnitLookAt() =>
        Grid.GetCellWorldPosition(Team == TeamAttitude.Enemy ? PlayerSideCell : EnemySideCell);

    // ---- commands ----

    public void MoveTo(Vector2 position, bool strongMove, bool animate, bool instant, Vector2[] path)
    {
        // Asks the record, not _isUnitDead, so a unit that still waits for its last hit does not
        // walk either.
        if (BattleEntity.State == UnitState.die)
            return;

        // The position is used here alone and the path is ignored; the other branches follow the
        // path and ignore the position.
        if (instant)
        {
            _actionManager.Cancel();
            Mover.SetPosition(Grid.GetCellWorldPosition(position));
        }
        else if (BattleEntity.State == UnitState.push)
        {
            // Pushes and pulls are always animated.
            _actionManager.SetPush(strongMove, animate: true, path);
        }
        else if (HasAura(AuraTags.Hook))
        {
            _actionManager.SetHooked(strongMove, animate: true, path);
        }
        else
        {
            _actionManager.StartMoveAction(strongMove, animate, path);
        }
    }

    public void Jump(Vector2 position, AttackContainer attackContainer)
    {
        // The landing cell is the whole path. The jump is not strong, so it waits for the current
        // action.
        if (BattleEntity.State != UnitState.die)
            _actionManager.StartJumpAction(strongMove: false, attackContainer, [position]);
    }

    public void Attack(AttackContainer attackContainer)
    {
        if (attackContainer.IsPassiveAbility || attackContainer.IsAlreadyShot)
            return;

        if (HasAura(AuraTags.Jump))
        {
            // On the server, the unit is already in the cell where it will land.
            Jump(BattleEntity.Position, attackContainer);
        }
        else
        {
            _actionManager.StartAttackAction(attackContainer);
            _attackTarget.Value = attackContainer.AttackData.MainTarget;
        }
    }

    public void TakeDamage(AttackInfo attackInfo)
    {
        if (_isUnitDead)
            return;

        // The same hit can be reported several times.
        bool isFirstReport = attackInfo.TryClaimDisplay();
        // Hits on dead units return above, before they are claimed.
        if (!isFirstReport)
            return;

        UpdateHealth(); // The last snapshot already includes the damage.
        // With two hits in one snapshot, say from 500 to 300, the first report already shows 300
        // and the second leaves the number unchanged. For the same reason, a deadly snapshot kills
        // with the first hit that is reported.
        if (Health.Value < 1)
            Die();

        RaiseRefreshed();
        _unitMessenger.RaiseEvent(new OwnUnitAttackedSignal(attackInfo));
        Messenger.RaiseEvent(new UnitReceiveDamageSignal(attackInfo)); // shows the effects of the hit
        Messenger.RaiseEvent(new UnitAttackedSignal(attackInfo));
    }

    /// <summary>Stops the unit's current action. Ignores dead units, because they would stand up again.</summary>
    public void Halt(bool isSetIdle)
    {
        if (_isUnitDead)
            return;
        // Drops the waiting actions as well as the current one, so none of them starts after the
        // halt.
        _actionManager.Cancel();
        Mover.StopMoving();
        if (isSetIdle)
            _actionManager.SetIdle();
    }

    public void ChangePosition(Vector3 position) => Mover.SetPosition(position);

    public void ChangeRotation(Vector3 eulerAngles) => Mover.SetRotation(eulerAngles, animateTime: 0);

    [Unused]
    public bool AddEffect(UnitEffect effect) => _effectAggregator.AddEffect(effect);

    /// <summary>
    /// Keeps the scale of the current record, because the walk animation depends on both values.
    /// </summary>
    public void SetSpeed(float newSpeed) => UpdateEntitySpeed(newSpeed, BattleEntity.Scale);

    public void PullEnd() => _animationDriver.SetTrigger(UnitAnimationState.PULL_FINISH);

    public void ShowTarget(string fromId, string targetRole) =>
        _unitMessenger.RaiseEvent(new OwnUnitTargetShowSignal(fromId, targetRole));

    public void HideTarget(string fromId, string targetRole) =>
        _unitMessenger.RaiseEvent(new OwnUnitTargetHideSignal(fromId, targetRole));

    // ---- signals of the battle ----

    void SubscribeToBattle()
    {
        // Unlike UpdateEntity, this does not ask whether the unit is dead.
        Subscribe<InstantUpdateBattleEntity>(signal =>
        {
            if (signal.Entity.Id == Uid)
                RefreshState(signal.Entity);
        });
        Subscribe<InstantKillBattleEntity>(InstantKill);
        Subscribe<AddCastSignal>(signal =>
        {
            // A cast without an attacker gives null here and matches no unit.
            if (signal.AttackContainer.AttackData.Attacker?.Uid == Uid)
                Attack(signal.AttackContainer);
        });
        Subscribe<UpdateFireSignal>(ApplyHits);
        Subscribe<BattleStatusSignal>(OnStatusChanged);
        Subscribe<RoundEndSignal>(_ =>
        {
            // A dead unit is still standing if its last hit was not shown.
            if (BattleEntity.Health < 1)
                Die();
            else
                Halt(isSetIdle: true);
        });
        Subscribe<BattleEndSignal>(signal =>
        {
            // An enemy unit wins when the player does not: IsWin is false and the comparison with
            // Friendly is false, so the two are equal and hasWon is true.
            bool hasWon = signal.IsWin == (Team == TeamAttitude.Friendly);
            if (hasWon && BattleEntity.State != UnitState.die)
                _actionManager.SetVictory();
        });
        // Clears away the bodies that RemoveEntity left on the field during the fight.
        Subscribe<TransitToNewRoundCompleteSignal>(_ => RemoveUnit(removeOnlyDead: true));
        Subscribe<GetUnitAllAurasSignal>(OnAurasRequested);
    }

    protected override void UpdateEntity(UpdateBattleEntity update)
    {
        base.UpdateEntity(update);
        var next = update.Entity;
        // The base class has stored the record in Entity by now, but a dead unit keeps its last
        // BattleEntity, so later snapshots cannot move it or give it new auras.
        if (next.Id != Uid || _isUnitDead)
            return;

        // This already replaces BattleEntity with the new record. The comparisons below then find
        // no movement and no changed auras, and Fight does not make the unit walk to its new cell.
        if (update.IsNewRoundUpdate)
            RefreshState(next);
        UpdateEntitySpeed(next.Speed, next.Scale);

        // These steps compare the new record with the previous one, so BattleEntity is replaced after them.
        bool hasMoved = AreDifferent(next.Position, BattleEntity.Position);
        // Sends the cell that the unit leaves, since BattleEntity is still the previous record.
        if (hasMoved)
            Messenger.RaiseEvent(new BattleUnitPositionChanged(Uid, BattleEntity.Position));
        State.Value = next.State;
        UpdateAuras(next);
        UpdateTarget(next);
        BattleEntity = next;

        // Reads BattleEntity, so it must follow the replacement. Health is left out on purpose of
        // the display: it changes when the hit is shown.
        UpdateEnergy();
        if (AbilityCooldown.Value != next.AbilityCooldown)
        {
            AbilityCooldown.Value = next.AbilityCooldown;
            Messenger.RaiseEvent(new UpdateAbilityCooldown(Uid, next.AbilityCooldown));
        }
        _unitMessenger.RaiseEvent(new OwnUnitEnergyRefreshedSignal());

        // In the remaining statuses nobody fights, so Wait places the unit without an action.
        if (Status == BattleStatus.Update || update.IsNewRoundUpdate)
            Fight(hasMoved);
        else if (Status == BattleStatus.UpdateEnd)
            _actionManager.SetIdle();
        else
            Wait();
    }

    void Fight(bool hasMoved)
    {
        var entity = BattleEntity;
        // A unit in another state, such as one that attacks, keeps its current action. Its casts
        // arrive through AddCastSignal.
        if (!hasMoved)
        {
            // A dying unit idles until its last hit is shown, and falls then.
            if (entity.State is UnitState.idle or UnitState.die)
                _actionManager.SetIdle();
            return;
        }

        // The action of the jump moves the unit.
        if (HasAura(AuraTags.Jump))
            return;

        bool isTeleport = HasAura(AuraTags.Teleport);
        // The path ends with the cell of the record. Steps (3,3) and (4,3) with the position (5,3)
        // give three cells; without steps, the position alone is the path. A teleport skips the
        // path.
        MoveTo(
            entity.Position,
            strongMove: false,
            animate: !isTeleport,
            instant: isTeleport,
            [.. entity.PositionPath ?? [], entity.Position]
        );
    }

    void Wait()
    {
        // Sets the position in each such snapshot, so a unit that has been moved to another cell
        // follows without walking.
        if (!IsPositionControlledByGhost)
            Mover.SetPosition(Grid.GetCellWorldPosition(BattleEntity.Position));

        // While heroes are placed, units turn to their targets. In PvP, this would reveal the opponent's hidden units.
        bool canTurn = Status == BattleStatus.WaitingForOpponent && !_battleModel.IsPvPBattle;
        if (canTurn && !IsRotationControlledByGhost && Target is { IsRotationControlledByGhost: false } target)
            Mover.Watch(target.Position, SecondsToTurn);
    }

    /// <summary>Applies a state at once, without showing how the unit got there.</summary>
    void RefreshState(BattleEntity entity)
    {
        // No idle action is requested, because the record may be that of a dead unit, which falls
        // at the end of this method.
        Halt(isSetIdle: false);
        UpdateAuras(entity); // Compares the two records, so it comes before the next line.
        BattleEntity = entity;
        Mover.SetPosition(Grid.GetCellWorldPosition(entity.Position));
        UpdateHealth();
        RaiseRefreshed();
        UpdateEnergy();
        if (entity.State == UnitState.die)
            Die();
    }

    void InstantKill(InstantKillBattleEntity signal)
    {
        if (signal.EntityId != Uid)
            return;
        // Changes the shown health but not the record, which may still hold a positive value. Die
        // must follow, so that later snapshots do not treat the unit as living.
        Health.Value = 0;
        RaiseRefreshed();
        Die();
    }

    void ApplyHits(UpdateFireSignal signal)
    {
        // One attack can hit several units, or one unit several times. Each unit picks out its own
        // hits, and TakeDamage drops those already shown.
        foreach (var hit in signal.AttackContainer.AttackData.TargetsAttackInfo)
            if (hit.Target?.Uid == Uid)
                TakeDamage(hit);
    }

    void OnStatusChanged(BattleStatusSignal signal)
    {
        // Ends whatever is left of the previous actions before heroes are placed. When the fight
        // begins, opponents that were hidden in PvP appear; this clears the hiding by the rules,
        // not just the one for loading.
        if (signal.BattleStatus == BattleStatus.WaitingForOpponent)
            Halt(isSetIdle: true);
        else if (signal.BattleStatus == BattleStatus.Update && IsHumanOpponent)
            ShowEntity(isServiceShow: false);
    }

    void UpdateEntitySpeed(float speed, float scale)
    {
        // The mover gets the real speed, and the scale affects the animation alone. At speed 3 and
        // scale 1.5, the legs move as at speed 2. A scale of zero or less is ignored, which avoids
        // dividing by zero.
        Mover.SetEntitySpeed(speed);
        // A larger model takes longer steps.
        _animationDriver.UpdateWalkSpeed(scale > 0 ? speed / scale : speed);
    }

    void UpdateTarget(BattleEntity next)
    {
        bool isSameTarget = next.TargetUnitId == BattleEntity.TargetUnitId;
        if (_isTargetSet && isSameTarget)
            return;

        // Returns without setting _isTargetSet. At the start, units may appear before their
        // targets do, so the search is repeated with each snapshot until the first target is
        // found.
        if (_unitsInBattle.GetUnitById(next.TargetUnitId) is not ServerBattleUnit target)
            return;

        // Finds the old target through BattleEntity, so it must run before the record is replaced.
        // For the first target, old and new are the same unit, and hiding before showing leaves
        // the mark visible.
        ClearTarget(next.Class);
        target.ShowTarget(Uid, next.Class);
        _isTargetSet = true;
    }

    void ClearTarget(string role) => (Target as ServerBattleUnit)?.HideTarget(Uid, role);

    void UpdateHealth()
    {
        Health.Value = BattleEntity.Health;
        MaxHealth.Value = BattleEntity.HealthMax;
    }

    void UpdateEnergy()
    {
        Energy.Value = BattleEntity.Energy;
        MaxEnergy.Value = BattleEntity.EnergyMax;
    }

    void RaiseRefreshed()
    {
        _unitMessenger.RaiseEvent(new OwnUnitHealthRefreshedSignal());
        _unitMessenger.RaiseEvent(new OwnUnitEnergyRefreshedSignal());
    }

    // ---- death and removal ----

    void Die()
    {
        // Several paths lead here for the same death, such as a hit, the end of the round and a
        // refresh, so repeated calls must do nothing. The model may also be gone already.
        if (_isUnitDead || !RootObject)
            return;

        Halt(isSetIdle: false); // Ignores dead units, so it comes first.
        _isUnitDead = true;

        // Later snapshots are ignored, so UpdateAuras would no longer report that these auras have
        // ended.
        foreach (var aura in Auras)
            RaiseAuraStopped(aura);
        ClearTarget(BattleEntity.Class);

        _actionManager.SetDeath();
        Messenger.RaiseEvent(new BattleUnitDiedSignal(this, _deathEffects));
        (Mover as ServerUnitMover)?.TryPlayDeathRotateAnim();
    }

    /// <summary>
    /// Removes the unit from the field. During a fight, bodies stay until the round is over, except those of units that
    /// a tester has killed.
    /// </summary>
    protected override void RemoveEntity(RemoveEntityRemoteSignal removal)
    {
        if (removal.Entity.Id != Uid)
            return;

        bool areBodiesKept = Status is BattleStatus.Update or BattleStatus.End;
        bool wasKilledByTester = IsCanRemoveUnit;
        // Bodies that are kept here leave with TransitToNewRoundCompleteSignal.
        if (!areBodiesKept || wasKilledByTester)
            RemoveUnit(removeOnlyDead: false);
    }

    void RemoveUnit(bool removeOnlyDead)
    {
        // A unit that is already leaving is skipped in both cases; a living one is skipped if only
        // the dead are to go.
        if (IsLeaving || removeOnlyDead && !_isUnitDead)
            return;

        IsLeaving = true;
        // Both this timer and the subscription below can complete the removal. They belong to
        // Subscriptions, so Dispose cancels the one that is still pending.
        Subscriptions.Add(Clock.After(seconds: 0, CompleteRemoval));

        // Frees the hero's id at once if the server adds him again, because two snapshots can be applied in one frame.
        Subscriptions.Add(
            Messenger.Subscribe<SpawnEntityRemoteSignal>(
                signal =>
                {
                    // UnitsInBattle refuses a unit whose id it still holds, so the old unit must
                    // be gone before the new one is added.
                    if (signal.Entity.Id == Uid)
                        CompleteRemoval();
                },
                highPriority: true
            )
        );
    }

    /// <summary>
    /// The target's mark is cleared first, while this unit's record still leads to it. The signal
    /// then makes UnitsInBattle forget the unit, and the root object is destroyed last, after the
    /// body has gone back to the pool.
    /// </summary>
    void CompleteRemoval()
    {
        ClearTarget(BattleEntity.Class);
        RootObject.Container.Dispose(); // before the body is used for another unit
        _poolReadyObj.ReturnToPool();
        Messenger.RaiseEvent(new BattleUnitRemovedSignal(this));
        RootObject.Destroy();
    }

    /// <summary>
    /// Arguments: the model, its position, the unit's team and side, the server's record and the effects of its death.
    /// </summary>
    public sealed class BattleUnitFactory
        : Factory<SceneObject, Vector3, int, BattleTeamEnum, BattleEntity, ContentReference[], IBattleUnit>;
}
