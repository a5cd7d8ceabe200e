/*
 * Animates its own transform between its resting pose and a shifted, rescaled one, each call
 * replacing the animation before it.
 */
namespace Korvo.Battle.UnitSpawn;

using System.Numerics;
using Korvo.Engine;

/// <summary>Shrinks a hero and moves him aside, while he would swap places with the dragged one.</summary>
public sealed class GhostUnitSwipeVisualizer : Component
{
    /// <summary>
    /// Added to the resting local position, whereas _scale replaces the resting scale.
    /// </summary>
    [Authored("stepsAside")]
    Vector3 _position;

    [Authored("shrinksTo")]
    Vector3 _scale = Vector3.One;

    [Authored]
    float _animationTime = 0.3f;

    (Vector3 Position, Vector3 Scale)? _default;
    Sequence _sequence;

    public event Action OnMinimize;
    public event Action OnMaximize;

    (Vector3 Position, Vector3 Scale) Default => _default ??= (Transform.LocalPosition, Transform.LocalScale);

    public void Minimize()
    {
        // The first read of Default stores the pose before Play changes it, so later interrupted
        // animations cannot shift it.
        Play(Default.Position + _position, _scale);
        OnMinimize?.Invoke();
    }

    public void Maximize()
    {
        Play(Default.Position, Default.Scale);
        // Raised as the animation starts, not when it ends.
        OnMaximize?.Invoke();
    }

    void Play(Vector3 position, Vector3 scale)
    {
        // Otherwise two sequences could drive the same transform at once.
        _sequence?.Kill();
        _sequence = new Sequence()
            .OwnedBy(this)
            .Insert(0, Transform.MoveLocalTo(position, _animationTime))
            .Insert(0, Transform.ScaleTo(scale, _animationTime));
    }
}
