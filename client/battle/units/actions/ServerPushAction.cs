namespace Korvo.Battle.BattleUnit.Actions;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Interfaces;

/// <summary>
/// The unit is pushed along a path. The further it is pushed, the faster it moves and the slower its animation plays.
/// </summary>
public class ServerPushAction(IMover mover, WorldGrid grid, IBattleUnit unit, BattleUnitAnimator animator)
    : ServerMoveAction(mover, grid, animator)
{
    const float DEFAULT_PUSH_DISTANCE = 2;
    const float DEFAULT_PUSH_SPEED = 7;

    float _pushSpeed;

    protected override string AnimationState => UnitAnimationState.PUSH;

    protected override bool TurnsToPoints => false;

    protected override float Speed => _pushSpeed;

    public override void Start()
    {
        var cell = Grid.GetCellPosition(Mover.Position);
        float distance = unit.BattleEntity.TargetPosition is { } target
            ? Vector2.Distance(new(cell.X, cell.Y), target)
            : 0;
        Animator.UpdatePushSpeed(distance == 0 ? 1 : DEFAULT_PUSH_DISTANCE / distance);
        _pushSpeed = DEFAULT_PUSH_SPEED * Math.Max(distance / DEFAULT_PUSH_DISTANCE, 1);
        base.Start();
    }
}
