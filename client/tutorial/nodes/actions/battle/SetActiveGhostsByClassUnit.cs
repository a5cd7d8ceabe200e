namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>Allows the player to place only heroes of this class. An empty class allows all heroes.</summary>
[Unused]
public sealed class SetActiveGhostsByClassUnit : TutorialUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> Class;
    GhostsController _ghostsController;

    [Inject]
    void Construct(GhostsController ghostsController) => _ghostsController = ghostsController;

    protected override void Definition()
    {
        base.Definition();
        Class = ValueInput(nameof(Class), "");
    }

    protected override void InnerAction() => _ghostsController.SetActiveGhostsClass(_flow.GetValue(Class));
}
