/*
 * Looks up a hero by name through the ghosts controller and converts his cell to a vector for
 * scripts.
 */
namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>Returns the cell of a hero; 0, 0 if he is not on the field.</summary>
[Unused]
public sealed class GetGhostCellUnit : TutorialDataUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> HeroName;
    GhostsController _ghostsController;

    [Inject]
    void Constructor(GhostsController ghostsController) => _ghostsController = ghostsController;

    protected override void Definition()
    {
        HeroName = ValueInput(nameof(HeroName), "");
        // Only a failed lookup gives the zero vector; a hero who is found gives the cell that his
        // GhostDragble holds at that moment.
        CreateInjectedOutput(
            "Cell",
            flow =>
                _ghostsController.GetGhostUnitByName(flow.GetValue(HeroName))?.GhostDragble.GhostCell.Value is { } cell
                    ? new Vector2(cell.X, cell.Y)
                    : default
        );
    }
}
