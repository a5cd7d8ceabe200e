namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>Returns the id of the hero in the highest row, including heroes who are not on the field.</summary>
[Unused]
public sealed class GetHigherGhostOnFieldName : TutorialDataUnit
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
                string name = "";
                int highestRow = -1; // The row of heroes who have never been on the field.
                foreach (var ghost in _ghostsController.Ghosts)
                {
                    int row = ghost.GhostDragble.GhostCell.Value.Y;
                    if (row <= highestRow)
                        continue;

                    highestRow = row;
                    name = ghost.PlayerUnit.UnitTemlate;
                }
                return name;
            }
        );
    }
}
