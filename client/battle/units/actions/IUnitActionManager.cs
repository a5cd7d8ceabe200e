namespace Korvo.Battle.BattleUnit.Actions;

using System.Numerics;
using Korvo.Core;

/// <summary>
/// Decides whether what a fighter is told replaces what he does, or waits for it. Positions count in cells; a strong
/// move never waits.
/// </summary>
public interface IUnitActionManager
{
    /// <summary>True from his first action on.</summary>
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
