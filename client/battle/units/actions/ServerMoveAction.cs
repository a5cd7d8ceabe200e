/*
 * Feeds a queue of world positions to the mover one at a time. Each end of a move calls
 * MoveToNextPoint, which sends the next distant point or, when none is left, finishes the action.
 * Initialize must fill the path before Start. Subclasses vary the animation, speed and turning
 * through the virtual properties.
 */
namespace Korvo.Battle.BattleUnit.Actions;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Interfaces;

/// <summary>The unit walks along a path.</summary>
public class ServerMoveAction(IMover mover, WorldGrid grid, BattleUnitAnimator animator) : IFinishingAction
{
    const float MIN_DISTANCE_START = 0.1f;

    readonly Queue<Vector3> _path = [];
    bool _animate;

    public event Action OnFinish;

    public bool Finished { get; private set; }

    protected IMover Mover => mover;

    protected WorldGrid Grid => grid;

    protected BattleUnitAnimator Animator => animator;

    [Unused]
    protected Vector3? NextOnPath => _path.TryPeek(out var point) ? point : null;

    protected virtual string AnimationState => UnitAnimationState.WALK;

    protected virtual bool TurnsToPoints => _animate;

    protected virtual float Speed => IMover.OwnSpeed;

    public ServerMoveAction Initialize(bool animate, Vector2[] positions)
    {
        _animate = animate;
        foreach (var cell in positions)
            _path.Enqueue(grid.GetCellWorldPosition(cell));
        return this;
    }

    public virtual void Start()
    {
        if (Finished)
            return; // It was cancelled before its start.

        mover.OnMoveEnd += MoveToNextPoint;
        if (_animate)
        {
            animator.UpdateWalkOffsetIfNeed();
            animator.SetTrigger(AnimationState);
        }
        MoveToNextPoint();
    }

    public virtual void Stop() { }

    public virtual void Cancel() => MoveFinished();

    void MoveToNextPoint()
    {
        while (_path.TryDequeue(out var point))
        {
            // Skips points the unit has practically reached: with the unit at the first of three
            // points, the first MoveTo already goes to the second.
            if (Vector3.Distance(point, mover.Position) <= MIN_DISTANCE_START)
                continue;
            mover.MoveTo(point, TurnsToPoints, Speed);
            return;
        }
        MoveFinished();
    }

    void MoveFinished()
    {
        // Must be set before OnFinish, whose handler in ServerUnitActionManager starts the next
        // action at once and would put it back into the queue behind an unfinished one.
        Finished = true;
        mover.StopMoving();
        mover.OnMoveEnd -= MoveToNextPoint;
        OnFinish?.Invoke();
    }
}
