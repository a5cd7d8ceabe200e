namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Engine;

/// <summary>Squashes a unit for a moment when it is hit, and more strongly if the hit is critical.</summary>
public sealed class Flinches : Component
{
    const float Seconds = 0.2f;
    const float Usual = 0.14f;
    const float Critical = 0.26f;

    [Unused]
    UnitMessenger _messenger;
    Transform _figure;
    Vector3 _scale;
    float _strength;
    float _left;

    /// <summary>Outside the container of a battle unit, the parameter is null.</summary>
    [Inject]
    void Construct(UnitMessenger messenger = null) => messenger?.Subscribe<OwnUnitAttackedSignal>(Hit);

    protected override void OnDisabled() => Recover();

    void Hit(OwnUnitAttackedSignal signal)
    {
        if (signal.AttackInfo is not { Damage: > 0, IsDodge: false })
            return;
        Recover();
        _figure = Object.FindDescendant("Hips")?.Transform;
        if (!_figure)
            return;
        _scale = _figure.LocalScale;
        _strength = signal.AttackInfo.IsCrit ? Critical : Usual;
        _left = Seconds;
    }

    protected override void Frame()
    {
        if (_left <= 0)
            return;
        _left -= Clock.Delta;
        if (_left <= 0 || !_figure)
        {
            Recover();
            return;
        }
        // The unit is squashed at once, and swings back a little beyond its full height.
        float press = _strength * MathF.Cos((1 - _left / Seconds) * 4.2f) * (_left / Seconds);
        _figure.LocalScale = _scale * new Vector3(1 + press * 0.7f, 1 - press, 1 + press * 0.7f);
    }

    void Recover()
    {
        if (_figure)
            _figure.LocalScale = _scale;
        _figure = null;
        _left = 0;
    }
}
