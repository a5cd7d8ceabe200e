/*
 * Hands the hero's name to the ghosts controller when the output is evaluated and returns the
 * answer unchanged, so a failed lookup is neither logged nor replaced here.
 */
namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>Returns the object of a hero on the field.</summary>
[Unused]
public sealed class GetGhostOnField : TutorialDataUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> HeroName;
    GhostsController _ghostsController;

    [Inject]
    void Constructor(GhostsController ghostsController) => _ghostsController = ghostsController;

    protected override void Definition()
    {
        HeroName = ValueInput(nameof(HeroName), "");
        CreateInjectedOutput("GhostObject", flow => _ghostsController.GetGhostOnFieldByName(flow.GetValue(HeroName)));
    }
}
