namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Engine;

/// <summary>Squashes a unit for a moment when it is hit, and more strongly if the hit is critical.</summary>
public sealed class Flinches : Component
{
    const float Seconds = 0.2f;
    const float NormalStrength = 0.14f;
    const float CriticalStrength = 0.26f;

    /// <summary>How much wider the unit becomes, relative to the loss of height.</summary>
    const float Widening = 0.7f;

    /// <summary>The part of a cosine wave that the height follows, in radians.</summary>
    const float SwingAngle = 4.2f;

    [Unused]
    UnitMessenger _messenger;
    Transform _hips;
    Vector3 _scale;
    float _strength;
    float _timeLeft;

    /// <summary>The parameter is null if the model does not belong to a unit in a battle.</summary>
    [Inject]
    void Construct(UnitMessenger messenger = null) => messenger?.Subscribe<OwnUnitAttackedSignal>(Hit);

    protected override void OnDisabled() => ResetScale();

    void Hit(OwnUnitAttackedSignal signal)
    {
        var hit = signal.AttackInfo;
        if (hit.Damage <= 0 || hit.IsDodge)
            return;

        ResetScale();
        _hips = Object.FindDescendant("Hips")?.Transform;
        if (!_hips)
            return;

        _scale = _hips.LocalScale;
        _strength = hit.IsCrit ? CriticalStrength : NormalStrength;
        _timeLeft = Seconds;
    }

    protected override void Frame()
    {
        if (_timeLeft <= 0)
            return;

        _timeLeft -= Clock.Delta;
        if (_timeLeft <= 0 || !_hips)
        {
            ResetScale();
            return;
        }

        // The unit is squashed at once, and swings back a little beyond its full height.
        float remaining = _timeLeft / Seconds;
        float press = _strength * MathF.Cos((1 - remaining) * SwingAngle) * remaining;
        float width = 1 + press * Widening;
        _hips.LocalScale = _scale * new Vector3(width, 1 - press, width);
    }

    void ResetScale()
    {
        if (_hips)
            _hips.LocalScale = _scale;
        _hips = null;
        _timeLeft = 0;
    }
}
