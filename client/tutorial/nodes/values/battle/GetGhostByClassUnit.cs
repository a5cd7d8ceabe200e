namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>Returns the card of the first hero of a class who has not been placed yet.</summary>
[Unused]
public sealed class GetGhostByClassUnit : TutorialDataUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> ClassName;
    GhostsController _ghostsController;

    [Inject]
    void Constructor(GhostsController ghostsController) => _ghostsController = ghostsController;

    protected override void Definition()
    {
        ClassName = ValueInput(nameof(ClassName), "");
        CreateInjectedOutput(
            "GhostObject",
            flow =>
            {
                var ghost = _ghostsController.GetGhostByClass(flow.GetValue(ClassName));
                return ghost == null ? null : _ghostsController.GetGhostCard(ghost.UnitId)?.Object;
            }
        );
    }
}
