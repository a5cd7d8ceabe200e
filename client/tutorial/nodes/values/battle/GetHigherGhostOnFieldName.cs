namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>The hero who stands highest on the field, among all of them.</summary>
public sealed class GetHigherGhostOnFieldName : TutorialDataUnit
{
    GhostsController _ghostsController;

    [Inject]
    void Constructor(GhostsController ghostsController) => _ghostsController = ghostsController;

    protected override void Definition()
    {
        InjectedOutput(
            "GhostObject",
            _ =>
            {
                var name = "";
                var highest = -1;
                foreach (var ghost in _ghostsController.Ghosts)
                    if (ghost.GhostDragble.GhostCell.Value.Y is var y && y > highest)
                    {
                        name = ghost.PlayerUnit.UnitTemlate;
                        highest = y;
                    }
                return name;
            }
        );
    }
}
