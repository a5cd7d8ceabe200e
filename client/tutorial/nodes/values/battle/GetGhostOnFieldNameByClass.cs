namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>Returns the id of the first hero of a class, even if he is not on the field.</summary>
[Unused]
public sealed class GetGhostOnFieldNameByClass : TutorialDataUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> Class;
    GhostsController _ghostsController;

    [Inject]
    void Constructor(GhostsController ghostsController) => _ghostsController = ghostsController;

    protected override void Definition()
    {
        Class = ValueInput(nameof(Class), "");
        CreateInjectedOutput(
            "GhostName",
            flow =>
            {
                string wanted = flow.GetValue(Class);
                return _ghostsController
                        .Ghosts.FirstOrDefault(ghost => ghost.PlayerUnit.ClassRole?.UnitClass == wanted)
                        ?.PlayerUnit.UnitTemlate
                    ?? "";
            }
        );
    }
}
