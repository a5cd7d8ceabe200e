/*
 * Keeps the top and attack points of a unit on the bind points of its current model, by looking
 * them up again on creation and after each retarget.
 */
namespace Korvo.Game.Controllers;

using Korvo.Battle;
using Korvo.Engine;

/// <summary>The bind points of a unit in a battle, with those for indicators and for attacks.</summary>
public sealed class BattleParentModelData : ParentModelData, IUnitWorldPoints
{
    /// <summary>
    /// These objects stay the same when the model changes; only the transform they are given is
    /// replaced.
    /// </summary>
    readonly PositionedTransform _topPointPositioned = new(followed: null);
    readonly PositionedTransform _attackPointPositioned = new(followed: null);

    public IPositioned TopPointPositioned => _topPointPositioned;
    public IPositioned AttackPointPositioned => _attackPointPositioned;
    public Transform UnitRoot => Transform;

    protected override void Created()
    {
        base.Created();
        UpdatePoints();
    }

    /// <summary>
    /// The base call must come first, because it replaces the list that UpdatePoints searches.
    /// </summary>
    public override void Retarget(Component other)
    {
        base.Retarget(other);
        UpdatePoints();
    }

    void UpdatePoints()
    {
        _topPointPositioned.Update(GetPoint(BindPointNames.Top));
        _attackPointPositioned.Update(GetPoint(BindPointNames.Attack));
    }
}
