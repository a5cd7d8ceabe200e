namespace Korvo.Battle.UnitSpawn;

using System.Numerics;
using Korvo.Protocol;

// The tutorial can restrict which heroes the player can place, and where.
public sealed partial class GhostsController
{
    /// <summary>The cells on which the tutorial allows heroes; null or empty if it allows all.</summary>
    [Unused]
    List<Vector2> _currentActiveCells;

    /// <summary>The template id of the only hero whom the player can move; empty if he can move all.</summary>
    [Unused]
    string _tutorialActiveHero;

    [Unused]
    bool _tutorialDisableDragGhost;

    [Unused]
    bool _tutorialDisableUnitRemove;

    [Unused]
    public bool TutorialDisableUnitRemove => _tutorialDisableUnitRemove;

    [Unused]
    public void SetActiveCells(List<Vector2> cells) => _currentActiveCells = cells;

    [Unused]
    public void ClearActiveCells() => _currentActiveCells = null;

    [Unused]
    public void SetTutorialDisableDragGhost(bool isDisabled) => _tutorialDisableDragGhost = isDisabled;

    [Unused]
    public void SetTutorialActiveHero(string heroName) => _tutorialActiveHero = heroName;

    [Unused]
    public void SetDisableUnitRemove(bool isDisabled) => _tutorialDisableUnitRemove = isDisabled;

    [Unused]
    public void SetActiveGhostsClass(string unitClass) => SetGhostInHandActiveTutorial(active: true, unitClass);

    [Unused]
    public void ClearActiveGhostsClass() => SetGhostInHandActiveTutorial(active: false, unitClass: "");

    [Unused]
    public void SetGhostInHandActiveTutorial(bool active, string unitClass)
    {
        bool isAnyClass = string.IsNullOrEmpty(unitClass);
        foreach (var ghost in _ghosts)
        {
            ghost.PlayerUnit.IsActive = active && (isAnyClass || ghost.PlayerUnit.ClassRole?.UnitClass == unitClass);
            if (isAnyClass)
            {
                ghost.ClearGhostTutorialActive();
            }
            else if (ghost.PlayerUnit.IsActive)
            {
                ghost.SetGhostTutorialActive();
                GetGhostCard(ghost.UnitId)?.CreateSelectionObject(ghost);
            }
            else
            {
                ghost.UnsetGhostTutorialActive();
                GetGhostCard(ghost.UnitId)?.DisableSelectionObject(ghost);
            }
        }
    }

    /// <summary>Whether the tutorial allows a cell; null if it does not restrict the cells.</summary>
    bool? IsActiveCell(GridPosition cell) =>
        _currentActiveCells is { Count: > 0 } active ? active.Contains(new(cell.X, cell.Y)) : null;
}
