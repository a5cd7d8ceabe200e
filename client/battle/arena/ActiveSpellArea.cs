namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Engine;

/// <summary>Marks the cells that a spell will hit.</summary>
public sealed class ActiveSpellArea : Component
{
    const float MaxDelay = 0.5f;

    Sequence _animationSequence;

    public List<SceneObject> GetCells() => [.. Transform.Children.Select(child => child.Object)];

    /// <summary>Lets the marks grow until the spell lands.</summary>
    /// <param name="waitTime">The unscaled seconds until the spell lands.</param>
    /// <param name="onOverdue">
    /// Called if the marks still exist half a second later, because the spell was refused or was cast on a hero.
    /// </param>
    public void AnimateCells(List<SceneObject> activatedCells, float waitTime, Action onOverdue)
    {
        _animationSequence?.Kill();
        _animationSequence = new Sequence().Unscaled().OwnedBy(this).InsertCallback(waitTime + MaxDelay, onOverdue);
        foreach (var cell in activatedCells)
        {
            cell.Transform.LocalScale = new(0, 1, 0);
            _animationSequence.Insert(0, cell.Transform.ScaleTo(1, waitTime, Ease.Linear));
        }
    }
}
