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
/// Brings a battle's camera closer to those who are alive, as near as all of them can be seen, and lets it follow them.
/// It stands still while the player points at something, shows the whole field to him who has chosen a spell by a tap,
/// and shakes under heavy blows.
/// </summary>
public sealed class FightCamera : Component
{
    const float SecondsBetweenLooks = 0.3f;

    /// <summary>A goal that is hardly another is not worth a move: a camera that always drifts makes one seasick.</summary>
    const float LeastMove = 0.7f;

    /// <summary>Seconds in which it covers most of the way.</summary>
    const float Calm = 0.55f;
    const float Quick = 0.1f;

    const float SecondsOfShake = 0.28f;

    /// <summary>Between two shakes of the same strength, or a large fight would never stop trembling.</summary>
    const float SecondsOfRest = 0.8f;
    const float ShakeOfCritical = 0.07f;

    /// <summary>Parts of the picture: what is kept free at its edges, and between fighters and interface.</summary>
    const float Margin = 0.05f;
    const float Gap = 0.015f;

    /// <summary>In metres: how far it goes in, and what is kept free around a fighter's feet.</summary>
    float _closest = 6;
    float _elbowRoom = 1.1f;

    /// <summary>Over a head, for the bar.</summary>
    float _barRoom = 0.7f;

    /// <summary>From feet to bar, also while the head nods. Who is taller than that is also wider.</summary>
    float _usualHeight = 2;

    CameraDirector _director;
    RemoteBattleModel _battle;
    RoundController _rounds;
    UnitsInBattle _units;
    Camera _camera;

    /// <summary>The round whose fight it follows; null while the director leads.</summary>
    RoundData _round;

    /// <summary>From where all of the field can be seen.</summary>
    Vector3 _home;
    Vector3 _goal;

    /// <summary>Where it would be if it did not shake.</summary>
    Vector3 _place;
    float _shake;
    float _shakeLeft;
    float _nextLook;

    /// <summary>What of the interface lies over the fight, at the upper or the lower edge.</summary>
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
                    Shake(ShakeOfCritical);
            })
            .AddTo(Object);
        _director = director;
        _battle = battle;
        _rounds = rounds;
        _units = units;
    }

    protected override void Created() => _camera = Get<Camera>();

    /// <param name="metres">How far it is thrown at first.</param>
    public void Shake(float metres)
    {
        if (_shakeLeft > -SecondsOfRest && metres <= _shake)
            return;
        _shake = metres;
        _shakeLeft = SecondsOfShake;
    }

    protected override void Frame()
    {
        var round = _rounds.CurrentRoundData;
        bool isChoosing = _director.CurrentPoint == round.PointTakeGhost;
        bool isLeading = _round == round && (isChoosing || _director.CurrentPoint == round.PointBattle);
        if (_battle.Status.Value != BattleStatus.Update || _director.InAnimation && !isLeading)
        {
            _round = null;
            return;
        }
        if (_round == null)
        {
            _round = round;
            _place = Transform.Position;
            _goal = Transform.Position;
            _nextLook = 0;
        }
        _director.Yield();
        if (Device.PointerHeld)
        {
            _nextLook = 0;
            return;
        }
        _nextLook -= Clock.Delta;
        if (_nextLook <= 0)
        {
            _nextLook = SecondsBetweenLooks;
            _home = _director.GetPoint(_director.CurrentPoint).GetScreenAspect().Position;
            var best = isChoosing ? _home : _home + WayToAll();
            if (Vector3.Distance(best, _goal) > LeastMove)
                _goal = best;
        }
        _place = Vector3.Lerp(_place, _goal, 1 - MathF.Exp(-Clock.Delta / (isChoosing ? Quick : Calm)));
        _shakeLeft -= Clock.Delta;
        float swing = _shake * MathF.Sin(_shakeLeft * 75) * Math.Max(0, _shakeLeft) / SecondsOfShake;
        Transform.Position = _place + Transform.Up * swing + Transform.Right * (swing * 0.4f);
    }

    /// <summary>The lower and the upper end of what the interface leaves free, in parts of the picture.</summary>
    (float Low, float High) Free()
    {
        float low = Margin;
        float high = 1 - Margin;
        foreach (var cover in Covers)
        {
            float bottom = UiSpace.ToScreen(cover.ToWorld(new(cover.Rect.Min, 0))).Y / Device.Height;
            float top = UiSpace.ToScreen(cover.ToWorld(new(cover.Rect.Max, 0))).Y / Device.Height;
            if (bottom + top > 1)
                high = Math.Min(high, bottom - Gap);
            else
                low = Math.Max(low, top + Gap);
        }
        return (low, high);
    }

    /// <summary>
    /// From home to where everybody just fits into the free part of the picture. Each fighter allows a range of places
    /// across the view, which narrows as the camera goes in.
    /// </summary>
    Vector3 WayToAll()
    {
        var corner = _camera.ViewportToWorld(new(1, 1, 1)) - Transform.Position;
        var lens = new Vector2(Vector3.Dot(corner, Transform.Right), Vector3.Dot(corner, Transform.Up));
        var (low, high) = Free();
        var least = (new Vector2(Margin, low) * 2 - Vector2.One) * lens;
        var most = (new Vector2(1 - Margin, high) * 2 - Vector2.One) * lens;
        var from = new Vector2(float.MinValue);
        var to = new Vector2(float.MaxValue);
        foreach (var (_, unit) in _units.Units)
        {
            if (!unit.IsAlive.Value)
                continue;
            var feet = FromHome(unit.Position);
            // A tall one's head is much closer to the camera than his feet, and seems to be higher for that.
            var head = FromHome(unit.BodyNode.Get<BattleParentModelData>().TopPointPositioned.Position);
            float bar = Math.Max(head.Y + _barRoom, feet.Y + _usualHeight);
            float elbowRoom = _elbowRoom * (bar - feet.Y) / _usualHeight;
            from = Vector2.Max(from, new Vector2(feet.X + elbowRoom, bar) - most * new Vector2(feet.Z, head.Z));
            to = Vector2.Min(to, new Vector2(feet.X - elbowRoom, feet.Y - _elbowRoom) - least * feet.Z);
        }
        if (from.X == float.MinValue)
            return default;
        var room = (to - from) / (most - least);
        float closer = Math.Clamp(Math.Min(room.X, room.Y), 0, _closest);
        var aside = (from + most * closer + to + least * closer) / 2;
        return Transform.Right * aside.X + Transform.Up * aside.Y + Transform.Forward * closer;
    }

    /// <summary>To the right, up and away, as the camera sees it.</summary>
    Vector3 FromHome(Vector3 place)
    {
        var way = place - _home;
        return new(
            Vector3.Dot(way, Transform.Right),
            Vector3.Dot(way, Transform.Up),
            Vector3.Dot(way, Transform.Forward)
        );
    }
}
