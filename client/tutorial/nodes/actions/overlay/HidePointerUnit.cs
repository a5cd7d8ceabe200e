/*
 * Stops the hand's animation and passes the running script's name, the same name that
 * ShowPointerUnit passes when it starts the animation.
 */
namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Hides the hand, if this script has shown it.</summary>
[Unused]
public sealed class HidePointerUnit : TutorialUnit
{
    SpecialReactiveProperty<TutorialObject> _tutorialObject;

    [Inject]
    void Construct(SpecialReactiveProperty<TutorialObject> tutorialObject) => _tutorialObject = tutorialObject;

    protected override void InnerAction() => _tutorialObject.Value.HandPointer.StopHandAnimation(_flow.Runner.Name);
}
