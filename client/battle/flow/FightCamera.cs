namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Controllers;
using Korvo.Presentation;

/// <summary>
/// Keeps the camera of a fight as close as possible, with all living units in view. The camera does not move while the
/// pointer is held down, shows the whole field while a spell is selected, and shakes at heavy hits.
/// </summary>
public sealed class FightCamera : Component
{
    const float UpdateInterval = 0.3f;

    /// <summary>
    /// The shortest distance for which the camera moves, in metres. A camera that never stops makes players seasick.
    /// </summary>
    const float MinMove = 0.7f;

    /// <summary>The time constant of the camera's moves in seconds: normally, and while a spell is selected.</summary>
    const float FightMoveTime = 0.55f;
    const float SpellMoveTime = 0.1f;

    const float ShakeDuration = 0.28f;

    /// <summary>The speed of the shaking, in radians per second, and how far it also goes to the side.</summary>
    const float ShakeSpeed = 75;
    const float SidewaysShake = 0.4f;

    /// <summary>
    /// The pause in seconds before another shake of the same strength. Without it, the camera would shake all the time
    /// in a large fight.
    /// </summary>
    const float ShakePause = 0.8f;
    const float CriticalShake = 0.07f;

    /// <summary>
    /// The free space at the window's edges, and between units and UI, as fractions of the window's size.
    /// </summary>
    const float Margin = 0.05f;
    const float Gap = 0.015f;

    /// <summary>How far the camera can move in, and the free space around a unit's feet, in metres.</summary>
    const float MaxApproach = 6;
    const float UnitMargin = 1.1f;

    /// <summary>The space for the health bar above a head, in metres.</summary>
    const float HealthBarSpace = 0.7f;

    /// <summary>
    /// The minimum height from the feet to the health bar, in metres, also while the unit lowers its head. Taller units
    /// also get more space at their sides.
    /// </summary>
    const float MinUnitHeight = 2;

    CameraDirector _director;
    RemoteBattleModel _battle;
    RoundController _rounds;
    UnitsInBattle _units;
    Camera _camera;

    /// <summary>
    /// The round whose fight the camera follows; null while <see cref="CameraDirector"/> controls it.
    /// </summary>
    RoundData _round;

    /// <summary>The position from which the whole field is visible.</summary>
    Vector3 _homePosition;
    Vector3 _targetPosition;

    /// <summary>The position of the camera without the shaking.</summary>
    Vector3 _steadyPosition;
    float _shakeDistance;
    float _shakeTimeLeft;
    float _timeToUpdate;

    /// <summary>The parts of the UI that cover the fight, at the top or bottom of the window.</summary>
    public List<RectTransform> Covers { get; } = [];

    [Inject]
    void Construct(
        CameraDirector director,
        RemoteBattleModel battle,
        RoundController rounds,
        UnitsInBattle units,
        BattleMessenger messenger
    )
    {
        messenger
            .Subscribe<UnitReceiveDamageSignal>(signal =>
            {
                if (signal.AttackInfo.IsCrit)
                    Shake(CriticalShake);
            })
            .AddTo(Object);
        _director = director;
        _battle = battle;
        _rounds = rounds;
        _units = units;
    }

    protected override void Created() => _camera = GetComponent<Camera>();

    /// <param name="metres">The distance by which the camera swings at first.</param>
    public void Shake(float metres)
    {
        // After a shake, the time left becomes negative and measures the pause.
        bool isTooSoon = _shakeTimeLeft > -ShakePause;
        if (isTooSoon && metres <= _shakeDistance)
            return;

        _shakeDistance = metres;
        _shakeTimeLeft = ShakeDuration;
    }

    protected override void Frame()
    {
        _shakeTimeLeft -= Clock.Delta; // Also while the camera does not move. Otherwise, it would shake too late.

        var round = _rounds.CurrentRoundData;
        // From this point, the whole field is visible: for placing heroes, and during a fight for aiming a spell.
        bool isAimingSpell = _director.CurrentPoint == round.PointTakeGhost;
        bool isFollowing = _round == round && (isAimingSpell || _director.CurrentPoint == round.PointBattle);
        bool isMovingElsewhere = _director.InAnimation && !isFollowing;
        if (_battle.Status.Value != BattleStatus.Update || isMovingElsewhere)
        {
            _round = null;
            return;
        }

        if (_round == null)
            TakeControl(round);

        _director.StopMove(); // The director starts a move when a spell is selected or deselected.
        if (PlayerInput.IsPointerHeld)
            _timeToUpdate = 0;
        else
            Move(isAimingSpell);
    }

    /// <summary>Begins to follow the fight from where the director has left the camera.</summary>
    void TakeControl(RoundData round)
    {
        _round = round;
        _steadyPosition = Transform.Position;
        _targetPosition = Transform.Position;
        _timeToUpdate = 0;
    }

    void Move(bool isAimingSpell)
    {
        _timeToUpdate -= Clock.Delta;
        if (_timeToUpdate <= 0)
        {
            _timeToUpdate = UpdateInterval;
            _homePosition = _director.GetPoint(_director.CurrentPoint).GetScreenPose().Position;
            var best = isAimingSpell ? _homePosition : _homePosition + GetOffsetToUnits();
            if (Vector3.Distance(best, _targetPosition) > MinMove)
                _targetPosition = best;
        }

        float moveTime = isAimingSpell ? SpellMoveTime : FightMoveTime;
        _steadyPosition = Vector3.Lerp(_steadyPosition, _targetPosition, 1 - MathF.Exp(-Clock.Delta / moveTime));

        float swing =
            _shakeDistance * MathF.Sin(_shakeTimeLeft * ShakeSpeed) * Math.Max(0, _shakeTimeLeft) / ShakeDuration;
        Transform.Position = _steadyPosition + Transform.Up * swing + Transform.Right * (swing * SidewaysShake);
    }

    /// <summary>The lower and upper end of the area without UI, as fractions of the window's height.</summary>
    (float Low, float High) GetFreeHeight()
    {
        float low = Margin;
        float high = 1 - Margin;
        foreach (var cover in Covers)
        {
            float bottom = UiSpace.ToScreen(cover.ToWorld(new(cover.LocalRect.Min, 0))).Y / Device.Height;
            float top = UiSpace.ToScreen(cover.ToWorld(new(cover.LocalRect.Max, 0))).Y / Device.Height;
            bool isAtTop = bottom + top > 1;
            if (isAtTop)
                high = Math.Min(high, bottom - Gap);
            else
                low = Math.Max(low, top + Gap);
        }
        return (low, high);
    }

    /// <summary>
    /// The offset from <see cref="_homePosition"/> to the closest position from which all living units are visible
    /// beside the <see cref="Covers"/>. The closer the camera is, the less it can move without losing a unit from view.
    /// </summary>
    Vector3 GetOffsetToUnits()
    {
        // The corners of the area without UI, one metre in front of the camera.
        var corner = _camera.ViewportToWorld(new(1, 1, 1)) - Transform.Position;
        var halfView = new Vector2(Vector3.Dot(corner, Transform.Right), Vector3.Dot(corner, Transform.Up));
        var (low, high) = GetFreeHeight();
        var lowerLeft = (new Vector2(Margin, low) * 2 - Vector2.One) * halfView;
        var upperRight = (new Vector2(1 - Margin, high) * 2 - Vector2.One) * halfView;

        // How many metres the camera can move to the sides, up and down without losing a unit from view.
        var minOffset = new Vector2(float.MinValue);
        var maxOffset = new Vector2(float.MaxValue);
        foreach (var (_, unit) in _units.Units)
        {
            if (!unit.IsAlive.Value)
                continue;

            var feet = GetCameraOffset(unit.Position);
            // The head of a tall unit is much closer to the camera than its feet, so it appears higher in the window.
            var head = GetCameraOffset(unit.BodyNode.GetComponent<BattleParentModelData>().TopPointPositioned.Position);
            float bar = Math.Max(head.Y + HealthBarSpace, feet.Y + MinUnitHeight);
            float elbowRoom = UnitMargin * (bar - feet.Y) / MinUnitHeight;
            var upperPoint = new Vector2(feet.X + elbowRoom, bar);
            var lowerPoint = new Vector2(feet.X - elbowRoom, feet.Y - UnitMargin);

            // The sides of the view are computed at the distance of the feet, its upper edge at that of the head.
            minOffset = Vector2.Max(minOffset, upperPoint - upperRight * new Vector2(feet.Z, head.Z));
            maxOffset = Vector2.Min(maxOffset, lowerPoint - lowerLeft * feet.Z);
        }

        bool isAnyAlive = minOffset.X != float.MinValue;
        if (!isAnyAlive)
            return default;

        // Moving closer narrows this range, until only one position is left. If the units do not even fit into the view
        // from here, the range is negative, and the camera moves to its middle.
        var limits = (maxOffset - minOffset) / (upperRight - lowerLeft);
        float closer = Math.Clamp(Math.Min(limits.X, limits.Y), 0, MaxApproach);
        var aside = (minOffset + upperRight * closer + maxOffset + lowerLeft * closer) / 2;
        return Transform.Right * aside.X + Transform.Up * aside.Y + Transform.Forward * closer;
    }

    /// <summary>The offset from <see cref="_homePosition"/> along the axes of the camera: right, up, forward.</summary>
    Vector3 GetCameraOffset(Vector3 position)
    {
        var way = position - _homePosition;
        return new(
            Vector3.Dot(way, Transform.Right),
            Vector3.Dot(way, Transform.Up),
            Vector3.Dot(way, Transform.Forward)
        );
    }
}
