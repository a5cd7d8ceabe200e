namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>
/// Turns a fighter's figure a little towards the player, and his face a little more, so that one sees who he is. His
/// body keeps the direction that the fight gives it.
/// </summary>
public sealed class TurnsToViewer : Component
{
    /// <summary>Degrees for one who looks across the field.</summary>
    float _body = 30;
    float _face = 28;

    /// <summary>Degrees by which everybody looks up from under his hat.</summary>
    float _lift = 22;

    Animator _animator;

    protected override void Created() => _animator = Get<Animator>();

    protected override void Frame()
    {
        // The viewer stands at -z: whoever looks across has him at his side, and nobody is turned past him.
        float aside = Transform.Forward.X;
        _animator.Lean("Hips", new(0, _body * aside, 0));
        _animator.Lean("Head", new(-_lift * Math.Abs(aside), _face * aside, 0));
    }
}
