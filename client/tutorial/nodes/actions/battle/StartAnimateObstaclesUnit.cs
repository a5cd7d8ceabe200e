namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;

/// <summary>Highlights all cells that units cannot enter.</summary>
[Unused]
public sealed class StartAnimateObstaclesUnit : TutorialUnit
{
    GridVisualManager _gridVisualManager;

    [Inject]
    void Construct(GridVisualManager gridVisualManager) => _gridVisualManager = gridVisualManager;

    protected override void Definition()
    {
        base.Definition();
        // Scripts can contain this input, but it has no effect.
        ValueInput<List<Vector2>>("Cells", []);
    }

    protected override void InnerAction() => _gridVisualManager.CurrentGrid.Value.AnimateObstacleCells();
}
