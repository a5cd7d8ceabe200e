namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Battle.BattleUnit.Effects;
using Korvo.Core;
using Korvo.Engine;

/// <summary>A hero, a monster or a tower in a battle.</summary>
public interface IBattleUnit : IAttackTarget, IVisualEntity
{
    SceneObject RootObject { get; }

    int TeamId { get; }

    [Unused]
    IReadOnlyReactiveProperty<IAttackTarget> AttackTarget { get; }

    IReadOnlyReactiveProperty<bool> IsBusy { get; }

    SpecialReactiveProperty<UnitState> State { get; }

    /// <summary>The unit's record in the last snapshot.</summary>
    BattleEntity BattleEntity { get; }

    [Unused]
    bool IsDragble { get; }

    Color DebugColor { get; }

    /// <summary>
    /// True while the player can place the unit. Its ghost then controls its position and, if
    /// <see cref="IsRotationControlledByGhost"/> is true, its rotation.
    /// </summary>
    bool IsPositionControlledByGhost { get; set; }

    bool IsRotationControlledByGhost { get; set; }

    /// <summary>Whether the unit can be removed even during a fight. Set when a tester kills it.</summary>
    bool IsCanRemoveUnit { get; set; }

    /// <summary>
    /// True if the server has removed the unit from the field. The unit's body disappears one frame later.
    /// </summary>
    bool IsLeaving { get; }

    string Name { get; set; }

    string LastAttackAnimation { get; set; }

    /// <summary>Moves the unit. Positions are given in cells.</summary>
    /// <param name="position">The goal of an instant move. Other moves follow the path.</param>
    /// <param name="strongMove">Whether to interrupt the unit's current action.</param>
    void MoveTo(Vector2 position, bool strongMove, bool animate, bool instant, Vector2[] path);

    void Jump(Vector2 position, AttackContainer attackContainer);

    void ChangePosition(Vector3 position);

    void ChangeRotation(Vector3 eulerAngles);

    void Attack(AttackContainer attackContainer);

    [Unused]
    bool AddEffect(UnitEffect effect);

    void SetSpeed(float newSpeed);

    [Unused]
    void Halt(bool isSetIdle);

    /// <summary>Called when the unit has pulled its target to itself with a hook.</summary>
    void PullEnd();
}
