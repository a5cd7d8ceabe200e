/*
 * Offers an output that searches the current grid for the cell at the given position and returns
 * that cell's object.
 */
namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;

/// <summary>Returns the object of a cell on the battlefield.</summary>
[Unused]
public sealed class GetCellUnit : TutorialDataUnit
{
    ValueInput<Vector2> CellPosition;
    GridVisualManager _gridVisualManager;

    [Inject]
    void Constructor(GridVisualManager gridVisualManager) => _gridVisualManager = gridVisualManager;

    protected override void Definition()
    {
        CellPosition = ValueInput<Vector2>(nameof(CellPosition));
        CreateInjectedOutput("CellObject", flow => GetCell(flow.GetValue(CellPosition)));
    }

    /// <summary>
    /// Returns null if there is no grid or no cell matches. Coordinates are compared without
    /// rounding, so (2.5, 3) does not find the cell at (2, 3).
    /// </summary>
    SceneObject GetCell(Vector2 position) =>
        _gridVisualManager
            .CurrentGrid.Value?.CurrentGrid.Find(cell => cell.X == position.X && cell.Y == position.Y)
            ?.Object;
}
