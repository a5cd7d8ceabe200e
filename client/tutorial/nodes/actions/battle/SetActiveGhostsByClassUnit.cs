namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>Only heroes of this class can be placed; all of them, if none is named.</summary>
[Unused]
public sealed class SetActiveGhostsByClassUnit : TutorialUnit
{
    [Names(NamesAttribute.Id)]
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
