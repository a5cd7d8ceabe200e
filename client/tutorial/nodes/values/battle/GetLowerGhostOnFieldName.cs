namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>Returns the id of the hero in the lowest row of the field, or null if there is none.</summary>
[Unused]
public sealed class GetLowerGhostOnFieldName : TutorialDataUnit
{
    GhostsController _ghostsController;

    [Inject]
    void Constructor(GhostsController ghostsController) => _ghostsController = ghostsController;

    protected override void Definition()
    {
        // Scripts know the output by this name, although it is not an object.
        CreateInjectedOutput(
            "GhostObject",
            _ =>
            {
                var ghostsOnField = _ghostsController.Ghosts.Where(ghost => ghost.IsGhostOnField);
                var lowest = ghostsOnField.MinBy(ghost => ghost.GhostDragble.GhostCell.Value.Y);
                return lowest?.PlayerUnit.UnitTemlate;
            }
        );
    }
}
