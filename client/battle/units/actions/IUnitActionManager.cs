namespace Korvo.Battle.BattleUnit.Actions;

using System.Numerics;
using Korvo.Core;

/// <summary>
/// Decides whether a new action of a unit replaces the current one or waits for it. Positions are given in cells. A
/// strong move waits only for a unit that braces itself.
/// </summary>
public interface IUnitActionManager
{
    /// <summary>True from the unit's first action on.</summary>
    IReadOnlyReactiveProperty<bool> IsBusy { get; }

    void Cancel();

    void StartMoveAction(bool strongMove, bool animate, Vector2[] positions);

    void StartJumpAction(bool strongMove, AttackContainer attackContainer, Vector2[] positions);

    void StartAttackAction(AttackContainer attackData);

    void SetPush(bool strongMove, bool animate, Vector2[] positions);

    void SetHooked(bool strongMove, bool animate, Vector2[] positions);

    void SetIdle();

    void SetVictory();

    void SetDeath();
}
