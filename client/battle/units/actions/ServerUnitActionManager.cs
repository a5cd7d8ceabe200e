namespace Korvo.Battle.BattleUnit.Actions;

using System.Numerics;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Core;
using Korvo.Engine;

/// <inheritdoc cref="IUnitActionManager"/>
public sealed class ServerUnitActionManager : IUnitActionManager, ITickable
{
    readonly ServerActionFactory _actionFactory;
    readonly Queue<IBattleUnitAction> _actionQueue = [];

    /// <summary>True from the unit's first action on.</summary>
    readonly SpecialReactiveProperty<bool> _isBusy = new();

    /// <summary>The active auras that stun the unit. It is stunned until the last of them ends.</summary>
    readonly HashSet<string> _stuns = [];
    IBattleUnitAction _currentAction;

    /// <summary>The last attack in a stance. It runs beside the current action, and can outlast the stance.</summary>
    ServerAttackAction _attackInStance;

    public ServerUnitActionManager(ServerActionFactory actionFactory, UnitMessenger unitMessenger)
    {
        _actionFactory = actionFactory;
        unitMessenger.Subscribe<OwnUnitAuraStartSignal>(AuraStarted);
        unitMessenger.Subscribe<OwnUnitAuraStopSignal>(AuraStopped);
    }

    public IReadOnlyReactiveProperty<bool> IsBusy => _isBusy;

    bool IsInStance => _currentAction is ServerCrossBowCastFireAction;

    public void Tick()
    {
        _currentAction?.Update();
        // Attacks raise no event when they finish, so this checks them in every frame. Otherwise, a new walk could
        // start before a waiting one, and the unit would walk back.
        if (_currentAction is ServerAttackAction { Finished: true })
            SetNextAction();
    }

    public void Cancel()
    {
        ClearActions();
        var cancelled = _currentAction;
        _currentAction = null;
        cancelled?.Cancel();
    }

    public void StartMoveAction(bool strongMove, bool animate, Vector2[] positions)
    {
        var move = Create<ServerMoveAction>().Initialize(animate, positions);

        EndCurrentMove();
        bool canInterrupt = strongMove && !IsInStance; // A stance may have waited for the end of the current move.
        SetAction(move, addToQueue: !canInterrupt);
    }

    public void StartJumpAction(bool strongMove, AttackContainer attackContainer, Vector2[] positions)
    {
        Vector2 landingCell = positions[0];
        var jump = Create<ServerJumpAction>().Initialize(landingCell, attackContainer);
        EndCurrentMove();
        SetAction(jump, addToQueue: !strongMove);
    }

    public void StartAttackAction(AttackContainer attackData) =>
        SetAction(Create<ServerAttackAction>().SetAttackInfo(attackData), addToQueue: true);

    public void SetPush(bool strongMove, bool animate, Vector2[] positions)
    {
        if (!IsInStance)
            StartForcedMove(Create<ServerPushAction>().Initialize(animate, positions));
    }

    public void SetHooked(bool strongMove, bool animate, Vector2[] positions) =>
        StartForcedMove(Create<ServerHookedAction>().Initialize(animate, positions));

    public void SetIdle() => SetAction(Create<ServerIdleAction>(), addToQueue: true);

    public void SetVictory() => SetAction(Create<ServerVictoryAction>(), addToQueue: true);

    /// <summary>Nothing can replace this action, because a dead unit is neither stunned nor moved.</summary>
    public void SetDeath()
    {
        if (_currentAction is not ServerDeathAction)
            SetAction(Create<ServerDeathAction>(), addToQueue: false);
    }

    TAction Create<TAction>()
        where TAction : IBattleUnitAction
    {
        var action = _actionFactory.Create<TAction>();
        if (action is IFinishingAction finishing)
            finishing.OnFinish += SetNextAction;
        return action;
    }

    /// <summary>Starts a push or a pull. If the unit is stunned, the stun continues when it has landed.</summary>
    void StartForcedMove(ServerMoveAction move)
    {
        bool wasStunned = _currentAction is ServerStunAction { Finished: false };
        SetAction(move, addToQueue: false);
        if (wasStunned)
            StartStunAction(addToQueue: true);
    }

    /// <param name="addToQueue">
    /// If true, the action waits until the current one has finished. Otherwise it replaces all others.
    /// </param>
    void SetAction(IBattleUnitAction action, bool addToQueue)
    {
        if (action is ServerStunAction)
            (_currentAction as ServerAttackAction)?.StunCancel();

        // A unit attacks without leaving its stance.
        if (action is ServerAttackAction attack && _currentAction is ServerCrossBowCastFireAction stance)
        {
            _attackInStance = attack;
            stance.OnAttack(attack);
            attack.Start();
            return;
        }

        if (addToQueue && _currentAction is { Finished: false })
        {
            _actionQueue.Enqueue(action);
            return;
        }

        if (!addToQueue)
            ClearActions();
        if (_currentAction is { Finished: true })
            _currentAction.Stop();
        else
            _currentAction?.Cancel();

        _isBusy.Value = true;
        _currentAction = action;
        action.Start();
    }

    /// <summary>Ends a walk, push or pull where the unit is now, and starts the next waiting action.</summary>
    void EndCurrentMove() => (_currentAction as ServerMoveAction)?.Cancel();

    /// <summary>Cancels all waiting actions, and the attack in a stance.</summary>
    void ClearActions()
    {
        _attackInStance?.Cancel();

        // Empties the queue first, because a cancelled move reports that it has finished, which starts the next action.
        IBattleUnitAction[] waiting = [.. _actionQueue];
        _actionQueue.Clear();
        foreach (var action in waiting)
            action.Cancel();
    }

    void SetNextAction()
    {
        while (_actionQueue.TryDequeue(out var next))
        {
            bool isNeedlessIdle = next is ServerIdleAction && _actionQueue.Count > 0;
            bool isEndedStun = next is ServerStunAction && _stuns.Count == 0;
            if (isNeedlessIdle || isEndedStun)
                continue;

            SetAction(next, addToQueue: true);
            return;
        }
    }

    void AuraStarted(OwnUnitAuraStartSignal signal)
    {
        if (signal.Aura.Tag == AuraTags.Stun)
        {
            _stuns.Add(signal.Aura.Id);
            // Lets a moving unit complete its move, because it would stop between two cells.
            StartStunAction(addToQueue: _currentAction is ServerMoveAction or ServerJumpAction);
        }
        else if (signal.Aura.Tag == AuraTags.Steadfastness)
        {
            SetAction(Create<ServerCrossBowCastFireAction>(), addToQueue: _currentAction is ServerMoveAction);
        }
    }

    void AuraStopped(OwnUnitAuraStopSignal signal)
    {
        var aura = signal.BattleAura;
        if (aura.Tag == AuraTags.Stun)
        {
            _stuns.Remove(aura.VisualId);
            if (_stuns.Count > 0)
                return; // Another aura still stuns the unit.
        }

        switch (aura.Tag, _currentAction)
        {
            case (AuraTags.Stun, ServerStunAction stun):
                stun.Stop();
                break;
            case (AuraTags.Stun, ServerCrossBowCastFireAction stance):
                stance.StopStun();
                break;
            case (AuraTags.Steadfastness, ServerCrossBowCastFireAction stance):
                stance.Stop();
                break;
        }
    }

    void StartStunAction(bool addToQueue)
    {
        if (_currentAction is ServerCrossBowCastFireAction stance)
            stance.Stun();
        else
            SetAction(Create<ServerStunAction>(), addToQueue);
    }
}
