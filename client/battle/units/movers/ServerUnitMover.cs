namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Battle.Model;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Interfaces;

/// <summary>Moves and turns the body of a unit.</summary>
public sealed class ServerUnitMover(
    Transform transform,
    WorldGrid grid,
    BattleEventsController playback,
    RemoteBattleModel battle
) : IMover, ITickable
{
    const float SecondsToTurn = 0.2f;
    const float ArrivalDistance = 0.01f;
    const float MinTurn = 0.1f;
    const float SecondsOfServerStep = 0.1f;

    readonly float _cellDistance = Vector3.Distance(
        grid.GetCellWorldPosition(Vector2.Zero),
        grid.GetCellWorldPosition(Vector2.UnitY)
    );

    /// <summary>The unit's own speed, in cells per second.</summary>
    float _speed;

    /// <summary>The speed of the current move, in metres per second.</summary>
    float _entitySpeed;

    Quaternion _turnFrom;
    Quaternion _turnTo;
    float _turnSeconds;
    float _turnTimeLeft;

    public event Action OnMoveEnd;

    public Vector3 Position => transform ? transform.Position : default;

    public Vector3? NextPosition { get; private set; }

    /// <summary>
    /// The factor for the speed of moves during a fight. The playback speed varies with the length of its queue, and a
    /// move must end together with its step.
    /// </summary>
    float SpeedFactor => battle.Status.Value == BattleStatus.Update ? SecondsOfServerStep / playback.StepSeconds : 1;

    /// <summary>Sets the unit's own speed. A move in progress keeps its speed.</summary>
    public void SetEntitySpeed(float speed) => _speed = speed;

    public void SetPosition(Vector3 position) => transform.Position = position;

    public void StopMoving() => NextPosition = null;

    [Unused]
    public void MoveToCell(Vector2 cell) =>
        MoveTo(grid.GetCellWorldPosition(cell), changeRotation: true, IMover.OwnSpeed);

    public void MoveTo(Vector3 target, bool changeRotation, float speed)
    {
        NextPosition = target;
        if (changeRotation)
            Watch(target, SecondsToTurn);
        _entitySpeed = speed == IMover.OwnSpeed ? _speed * _cellDistance : speed;
    }

    public void Watch(Vector3 target, float animateTime)
    {
        if (target != Position)
            SetRotation(Angles.ToEuler(Angles.LookRotation(target - Position)), animateTime);
    }

    /// <summary>
    /// Does nothing if the unit already has this rotation. A turn in progress then continues, and the next step of the
    /// unit's walk corrects it.
    /// </summary>
    public void SetRotation(Vector3 eulerAngles, float animateTime)
    {
        var now = transform.Euler;
        bool isTurned =
            Math.Abs(Angles.GetDifference(now.X, eulerAngles.X)) <= MinTurn
            && Math.Abs(Angles.GetDifference(now.Y, eulerAngles.Y)) <= MinTurn;
        if (isTurned)
            return;

        _turnFrom = transform.Rotation;
        _turnTo = Angles.FromEuler(eulerAngles);
        _turnSeconds = animateTime;
        _turnTimeLeft = animateTime;
        if (animateTime <= 0)
            transform.Rotation = _turnTo;
    }

    /// <summary>Turns a dying unit so that it falls on a free cell, if its animations require this.</summary>
    public void TryPlayDeathRotateAnim()
    {
        var behaviours = transform.GetComponent<Animator>()?.Behaviours ?? [];
        var deathTurn = behaviours.OfType<DeathAnimCustomization>().FirstOrDefault();
        deathTurn?.Execute(grid, transform, this, (int)playback.CurrentSpeed); // 1, 2 or 3
    }

    public void Tick()
    {
        if (_turnTimeLeft > 0)
        {
            _turnTimeLeft = Math.Max(0, _turnTimeLeft - Clock.Delta);
            transform.Rotation = Quaternion.Slerp(
                _turnFrom,
                _turnTo,
                Ease.OutQuad.Evaluate(1 - _turnTimeLeft / _turnSeconds)
            );
        }

        if (NextPosition is not { } target)
            return;

        transform.Position = transform.Position.MoveTowards(target, _entitySpeed * Clock.Delta * SpeedFactor);
        if (Vector3.Distance(transform.Position, target) > ArrivalDistance)
            return;

        NextPosition = null; // before the event, whose handlers can start the next move
        OnMoveEnd?.Invoke();
    }
}
