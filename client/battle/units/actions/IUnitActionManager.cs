namespace Korvo.Battle.BattleUnit.Actions;

using System.Numerics;
using Korvo.Core;

/// <summary>
/// Runs the actions of a unit. A new action waits for the current one, or replaces it and all that wait: strong moves
/// and jumps, pushes, pulls and death do. In a stance, strong moves wait, too. Positions are given in cells.
/// </summary>
public interface IUnitActionManager
{
    /// <summary>Whether the unit has ever started an action.</summary>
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
