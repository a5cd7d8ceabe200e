namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>
/// Turns the model of a unit a little towards the player, and its face a little more, so that the player recognizes it.
/// The direction of the unit itself does not change.
/// </summary>
public sealed class TurnsToViewer : Component
{
    /// <summary>
    /// How far the body turns if the unit looks across the field, and how far the head turns in addition, in degrees.
    /// </summary>
    float _bodyAngle = 30;
    float _headAngle = 28;

    /// <summary>
    /// How far a unit that looks across the field raises its head, so that a hat does not hide its face. In degrees.
    /// </summary>
    float _raiseAngle = 22;

    Animator _animator;

    protected override void Created() => _animator = GetComponent<Animator>();

    protected override void Frame()
    {
        // The viewer is at -z. X is 1 or -1 for a unit that looks across the field, and 0 for one that faces the
        // viewer. A negative angle raises the head.
        float aside = Transform.Forward.X;
        _animator.SetExtraRotation("Hips", new(0, _bodyAngle * aside, 0));
        _animator.SetExtraRotation("Head", new(-_raiseAngle * Math.Abs(aside), _headAngle * aside, 0));
    }
}
