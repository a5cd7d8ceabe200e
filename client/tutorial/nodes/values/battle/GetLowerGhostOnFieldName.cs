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
        CreateInjectedOutput(
            "GhostObject",
            _ =>
            {
                string name = null;
                int lowest = 1000;
                foreach (var ghost in _ghostsController.Ghosts)
                {
                    int row = ghost.GhostDragble.GhostCell.Value.Y;
                    if (!ghost.IsGhostOnField || row >= lowest)
                        continue;
                    lowest = row;
                    name = ghost.PlayerUnit.UnitTemlate;
                }
                return name;
            }
        );
    }
}
