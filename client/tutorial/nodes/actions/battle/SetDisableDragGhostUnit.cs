/*
 * Passes one flag to GhostsController when the script reaches the step. Nothing here sets it back,
 * so dragging is allowed again by another such step with false.
 */
namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>Sets whether the player is prevented from dragging heroes.</summary>
[Unused]
public sealed class SetDisableDragGhostUnit : TutorialUnit
{
    ValueInput<bool> IsDisable;
    GhostsController _ghostsController;

    [Inject]
    void Construct(GhostsController ghostsController) => _ghostsController = ghostsController;

    protected override void Definition()
    {
        base.Definition();
        // A step whose input is left unset allows dragging.
        IsDisable = ValueInput(nameof(IsDisable), false);
    }

    protected override void InnerAction() => _ghostsController.SetTutorialDisableDragGhost(_flow.GetValue(IsDisable));
}
