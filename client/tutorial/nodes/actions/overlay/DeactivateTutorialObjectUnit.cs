/*
 * Calls Deactivate on the overlay that the injected property holds when the step runs, so the
 * property must hold one by then.
 */
namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Hides the tutorial's overlay.</summary>
[Unused]
public sealed class DeactivateTutorialObjectUnit : TutorialUnit
{
    SpecialReactiveProperty<TutorialObject> _tutorialObject;

    [Inject]
    void Construct(SpecialReactiveProperty<TutorialObject> tutorialObject) => _tutorialObject = tutorialObject;

    protected override void InnerAction() => _tutorialObject.Value.Deactivate();
}
