namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;

/// <summary>Points out all cells on which nobody can walk.</summary>
[Unused]
public sealed class StartAnimateObstaclesUnit : TutorialUnit
{
    GridVisualManager _gridVisualManager;

    [Inject]
    void Construct(GridVisualManager gridVisualManager) => _gridVisualManager = gridVisualManager;

    protected override void Definition()
    {
        base.Definition();
        // Scripts may write it; nothing depends on it.
        ValueInput<List<Vector2>>("Cells", []);
    }

    protected override void InnerAction() => _gridVisualManager.CurrentGrid.Value.AnimateObstacleCells();
}
