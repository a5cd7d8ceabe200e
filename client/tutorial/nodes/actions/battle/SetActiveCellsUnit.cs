namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;

/// <summary>Lets cells blink: heroes can be put on no others.</summary>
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
        // Scripts may write it; nothing depends on it.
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
