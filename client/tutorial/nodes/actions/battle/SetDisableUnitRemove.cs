/*
 * Passes one flag to GhostsController, which keeps it after the step has ended; a second step with
 * false allows removal again.
 */
namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>Sets whether the player is prevented from removing heroes from the field.</summary>
[Unused]
public sealed class SetDisableUnitRemove : TutorialUnit
{
    ValueInput<bool> IsDisable;
    GhostsController _ghostsController;

    [Inject]
    void Construct(GhostsController ghostsController) => _ghostsController = ghostsController;

    protected override void Definition()
    {
        // Creates the enter and exit ports, without which the script could neither run this step
        // nor leave it.
        base.Definition();
        IsDisable = ValueInput(nameof(IsDisable), false);
    }

    protected override void InnerAction() => _ghostsController.SetDisableUnitRemove(_flow.GetValue(IsDisable));
}
