/*
 * Clears the marks of StartAnimateCellsUnit or SetActiveCellsUnit. The placing limit of the latter
 * stays until ClearActiveCellsUnit runs.
 */
namespace Korvo.Tutorial;

using Korvo.Battle.WorldSpace;
using Korvo.Engine;

/// <summary>Stops the blinking of cells.</summary>
[Unused]
public sealed class StopAnimateCellsUnit : TutorialUnit
{
    GridVisualManager _gridVisualManager;

    [Inject]
    void Construct(GridVisualManager gridVisualManager) => _gridVisualManager = gridVisualManager;

    protected override void InnerAction() => _gridVisualManager.CurrentGrid.Value.ClearTutorialCells();
}
