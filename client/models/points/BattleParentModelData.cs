namespace Korvo.Game.Controllers;

using Korvo.Battle;
using Korvo.Engine;

/// <summary>The bind points of a unit in a battle, with those for indicators and for attacks.</summary>
public sealed class BattleParentModelData : ParentModelData, IUnitWorldPoints
{
    PositionedTransform _topPointPositioned;
    PositionedTransform _attackPointPositioned;

    public IPositioned TopPointPositioned => _topPointPositioned;
    public IPositioned AttackPointPositioned => _attackPointPositioned;
    public Transform UnitRoot => Transform;

    protected override void Created()
    {
        base.Created();
        UpdatePoints();
    }

    public override void Retarget(Component other)
    {
        base.Retarget(other);
        UpdatePoints();
    }

    /// <summary>
    /// Updates the top point and the attack point. Reuses their objects, because other code holds references to them.
    /// </summary>
    void UpdatePoints()
    {
        _topPointPositioned ??= new(followed: null);
        _topPointPositioned.Update(GetPoint(BindPointNames.Top));
        _attackPointPositioned ??= new(followed: null);
        _attackPointPositioned.Update(GetPoint(BindPointNames.Attack));
    }
}
