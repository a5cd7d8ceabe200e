/*
 * Undoes both halves of SetActiveCellsUnit: the marked cells on the grid and the limit in
 * GhostsController. StopAnimateCellsUnit undoes only the first.
 */
namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;

/// <summary>Allows the player to place heroes on all cells of his side again.</summary>
[Unused]
public sealed class ClearActiveCellsUnit : TutorialUnit
{
    GhostsController _ghostsController;
    GridVisualManager _gridVisualManager;

    [Inject]
    void Construct(GhostsController ghostsController, GridVisualManager gridVisualManager)
    {
        _ghostsController = ghostsController;
        _gridVisualManager = gridVisualManager;
    }

    protected override void InnerAction()
    {
        // If this call throws, the limit below is not cleared; Enter logs the error and the script
        // continues.
        _gridVisualManager.CurrentGrid.Value.ClearTutorialCells();
        _ghostsController.ClearActiveCells();
    }
}
