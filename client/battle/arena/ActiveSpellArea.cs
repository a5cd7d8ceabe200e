namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Engine;

/// <summary>Marks the cells on which a spell is about to land.</summary>
public sealed class ActiveSpellArea : Component
{
    Sequence _animationSequence;

    public List<SceneObject> GetCells() => [.. Transform.Children.Select(child => child.Object)];

    /// <summary>The marks grow until the spell is due.</summary>
    public void AnimateCells(List<SceneObject> activatedCells, float waitTime)
    {
        _animationSequence?.Kill();
        _animationSequence = new Sequence().OwnedBy(this);
        foreach (var cell in activatedCells)
        {
            cell.Transform.LocalScale = Vector3.UnitY;
            _animationSequence.Insert(0, cell.Transform.ScaleTo(1, waitTime, Ease.Linear));
        }
    }
}
