namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>The cell on which a hero stands; 0,0 if he stands nowhere.</summary>
[Unused]
public sealed class GetGhostCellUnit : TutorialDataUnit
{
    [Names(NamesAttribute.Id)]
    ValueInput<string> HeroName;
    GhostsController _ghostsController;

    [Inject]
    void Constructor(GhostsController ghostsController) => _ghostsController = ghostsController;

    protected override void Definition()
    {
        HeroName = ValueInput(nameof(HeroName), "");
        InjectedOutput(
            "Cell",
            flow =>
                _ghostsController.GetGhostUnitByName(flow.GetValue(HeroName))?.GhostDragble.GhostCell.Value is { } cell
                    ? new Vector2(cell.X, cell.Y)
                    : default
        );
    }
}
