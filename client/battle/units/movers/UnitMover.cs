namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.Interfaces;

/// <summary>
/// Moves a unit in the test scene for effects, where there is no server. In contrast to <see cref="ServerUnitMover"/>,
/// speeds are always in cells per second, a speed also applies to later moves, and a turn takes one step or no time.
/// </summary>
public sealed class UnitMover(
    Transform transform,
    WorldGrid grid,
    BattleEventsController playback,
    BattleSpeedController speedController
) : IMover, ITickable
{
    const float SecondsToTurn = 0.2f;
    const float ArrivalDistance = 0.01f;

    readonly float _cellDistance = Vector3.Distance(
        grid.GetCellWorldPosition(Vector2.Zero),
        grid.GetCellWorldPosition(Vector2.UnitY)
    );

    /// <summary>In cells per second.</summary>
    float _currentSpeed;
    Tween _turn;

    public event Action OnMoveEnd;

    public Vector3 Position => transform ? transform.Position : default;
    public Vector3? NextPosition { get; private set; }

    public void SetEntitySpeed(float speed) => _currentSpeed = speed;

    public void SetPosition(Vector3 position) => transform.Position = position;

    public void StopMoving() => NextPosition = null;

    public void MoveTo(Vector3 target, bool changeRotation, float speed)
    {
        if (speed != IMover.OwnSpeed)
            _currentSpeed = speed;
        NextPosition = target;
        if (changeRotation)
            Watch(target, SecondsToTurn);
    }

    /// <summary>Turns the unit within one step; at a higher playback speed, at once.</summary>
    public void SetRotation(Vector3 eulerAngles, float animateTime)
    {
        _turn?.Kill();
        if (speedController.CurrentSpeed.Value > 1)
        {
            transform.Euler = eulerAngles;
            return;
        }

        _turn = Tween
            .RotateTo(() => transform.Euler, angles => transform.Euler = angles, eulerAngles, playback.StepSeconds)
            .OwnedBy(transform.Object);
    }

    public void Watch(Vector3 target, float animateTime)
    {
        if (target == Position)
            return;
        var angles = Angles.ToEuler(Angles.LookRotation(target - Position));
        if (animateTime == 0)
        {
            _turn?.Kill();
            transform.Euler = angles;
        }
        else
        {
            SetRotation(angles, animateTime);
        }
    }

    public void Tick()
    {
        if (NextPosition is not { } target)
            return;

        transform.Position = transform.Position.MoveTowards(target, _currentSpeed * _cellDistance * Clock.Delta);
        if (Vector3.Distance(transform.Position, target) > ArrivalDistance)
            return;

        NextPosition = null; // before the event, whose handlers can start the next move
        OnMoveEnd?.Invoke();
    }
}
