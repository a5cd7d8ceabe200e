/*
 * Marks cells through the same grid call as SetActiveCellsUnit, but leaves GhostsController alone,
 * so placing is not limited. StopAnimateCellsUnit clears the marks.
 */
namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;

/// <summary>Makes cells blink. The player can still place heroes on other cells.</summary>
[Unused]
public sealed class StartAnimateCellsUnit : TutorialUnit
{
    ValueInput<List<Vector2>> Cells;
    GridVisualManager _gridVisualManager;

    [Inject]
    void Construct(GridVisualManager gridVisualManager) => _gridVisualManager = gridVisualManager;

    protected override void Definition()
    {
        base.Definition();
        // An unset input gives the grid an empty list, not null.
        Cells = ValueInput<List<Vector2>>(nameof(Cells), []);
    }

    protected override void InnerAction() =>
        _gridVisualManager.CurrentGrid.Value.SetTutorialCells(_flow.GetValue(Cells));
}
