namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>
/// Turns the model of a unit a little towards the player, and its face a little more, so that the player recognizes it.
/// The direction of the unit itself does not change.
/// </summary>
public sealed class TurnsToViewer : Component
{
    /// <summary>The degrees for a unit that looks across the field.</summary>
    float _body = 30;
    float _face = 28;

    /// <summary>The degrees by which all units raise their heads, so that a hat does not hide the face.</summary>
    float _lift = 22;

    Animator _animator;

    protected override void Created() => _animator = Get<Animator>();

    protected override void Frame()
    {
        // The viewer stands at -z. A unit that looks across the field has him at its side, and is never turned past
        // him.
        float aside = Transform.Forward.X;
        _animator.Lean("Hips", new(0, _body * aside, 0));
        _animator.Lean("Head", new(-_lift * Math.Abs(aside), _face * aside, 0));
    }
}
