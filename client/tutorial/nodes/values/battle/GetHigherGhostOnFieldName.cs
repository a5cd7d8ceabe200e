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
        CreateInjectedOutput(
            "GhostObject",
            _ =>
            {
                string name = "";
                int highest = -1;
                foreach (var ghost in _ghostsController.Ghosts)
                {
                    int row = ghost.GhostDragble.GhostCell.Value.Y;
                    if (row <= highest)
                        continue;
                    highest = row;
                    name = ghost.PlayerUnit.UnitTemlate;
                }
                return name;
            }
        );
    }
}
