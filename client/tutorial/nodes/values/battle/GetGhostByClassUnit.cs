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
                _ghostsController.GetGhostByClass(flow.GetValue(ClassName)) is { } ghost
                    ? _ghostsController.GetGhostCard(ghost.UnitId)?.Object
                    : null
        );
    }
}
