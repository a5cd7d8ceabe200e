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
                // Despite the step's name, also finds heroes who are not on the field.
                string unitClass = flow.GetValue(Class);
                var ghost = _ghostsController.Ghosts.FirstOrDefault(ghost =>
                    ghost.PlayerUnit.ClassRole?.UnitClass == unitClass
                );
                return ghost?.PlayerUnit.UnitTemlate ?? "";
            }
        );
    }
}
