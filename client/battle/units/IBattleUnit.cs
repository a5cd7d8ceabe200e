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
    /// True while the player places the unit: its ghost then controls its position and, with the next flag, its
    /// rotation.
    /// </summary>
    bool IsPositionControlledByGhost { get; set; }

    bool IsRotationControlledByGhost { get; set; }

    /// <summary>Whether the unit may disappear even during a fight.</summary>
    bool IsCanRemoveUnit { get; set; }

    /// <summary>
    /// True when the server has removed the unit from the field. Its body disappears one frame later.
    /// </summary>
    bool IsLeaving { get; }

    string Name { get; set; }

    string LastAttackAnimation { get; set; }

    /// <summary>Moves the unit. Positions are given in cells.</summary>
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

    /// <summary>Called when the target that the unit has hooked has arrived.</summary>
    void PullEnd();
}
