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

    /// <summary>What the last snapshot said of it.</summary>
    BattleEntity BattleEntity { get; }

    [Unused]
    bool IsDragble { get; }

    Color DebugColor { get; }

    /// <summary>While the player places it, its ghost says where it stands and whither it looks.</summary>
    bool IsPositionControlledByGhost { get; set; }

    bool IsRotationControlledByGhost { get; set; }

    /// <summary>Whether the unit may vanish even while the fight is shown.</summary>
    bool IsCanRemoveUnit { get; set; }

    /// <summary>The server has taken it off the field; its body goes a frame later.</summary>
    bool IsLeaving { get; }

    string Name { get; set; }

    string LastAttackAnimation { get; set; }

    /// <summary>Positions count in cells.</summary>
    /// <param name="strongMove">Does not wait for what the unit is doing.</param>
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

    /// <summary>What it has hooked has arrived.</summary>
    void PullEnd();
}
