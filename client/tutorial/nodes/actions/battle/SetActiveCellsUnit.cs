namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;

/// <summary>Makes cells blink, and prevents the player from placing heroes on other cells.</summary>
[Unused]
public sealed class SetActiveCellsUnit : TutorialUnit
{
    ValueInput<List<Vector2>> Cells;
    GhostsController _ghostsController;
    GridVisualManager _gridVisualManager;

    [Inject]
    void Construct(GhostsController ghostsController, GridVisualManager gridVisualManager)
    {
        _ghostsController = ghostsController;
        _gridVisualManager = gridVisualManager;
    }

    protected override void Definition()
    {
        base.Definition();
        Cells = ValueInput<List<Vector2>>(nameof(Cells), []);
        // Scripts can contain these inputs, but they have no effect.
        ValueInput<Vector2>("ZoneStart");
        ValueInput<Vector2>("ZoneEnd");
    }

    protected override void InnerAction()
    {
        var cells = _flow.GetValue(Cells);
        _gridVisualManager.CurrentGrid.Value.SetTutorialCells(cells);
        _ghostsController.SetActiveCells(cells);
    }
}
