namespace Korvo.Battle.BattleUnit.Actions;

using System.Numerics;
using Korvo.Battle.Weapon;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Interfaces;

/// <summary>
/// The unit jumps to a cell. It takes off when its animation says so, and has finished when its body has arrived.
/// </summary>
public sealed class ServerJumpAction(IMover mover, WorldGrid grid, IWeapon weapon, BattleUnitAnimator animator)
    : IFinishingAction
{
    const float JumpSpeed = 20;

    readonly CompositeDisposable _events = new();
    Vector3 _landingPoint;
    AttackContainer _attack;

    public event Action OnFinish;

    public bool Finished { get; private set; }

    public ServerJumpAction Initialize(Vector2 cell, AttackContainer attack)
    {
        _landingPoint = grid.GetCellWorldPosition(cell);
        _attack = attack;
        return this;
    }

    public void Start()
    {
        weapon.StartCast(_attack);
        mover.OnMoveEnd += MoveFinished;
        _events.Add(
            animator.JumpStartObservable.Subscribe(_ => mover.MoveTo(_landingPoint, changeRotation: true, JumpSpeed))
        );
        // Our clips report the landing only after the unit has arrived, and has therefore finished already.
        _events.Add(animator.JumpEndObservable.Subscribe(_ => Finished = true));
        animator.SetTrigger(UnitAnimationState.JUMP);
    }

    /// <summary>
    /// Unsubscribes from the animation, so that the take-off of a later jump does not move the unit to this cell.
    /// <see cref="MoveFinished"/> unsubscribes from the mover.
    /// </summary>
    public void Stop() => _events.Dispose();

    public void Cancel()
    {
        Stop();
        MoveFinished();
    }

    void MoveFinished()
    {
        // Also after a cancellation. Otherwise, actions that wait for the landing would never start.
        Finished = true;
        animator.SetTrigger(UnitAnimationState.JUMP_FINISHED);
        mover.StopMoving();
        mover.OnMoveEnd -= MoveFinished;
        OnFinish?.Invoke();
    }
}
