namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Hides all that lies over the windows.</summary>
[Unused]
public sealed class DeactivateTutorialObjectUnit : TutorialUnit
{
    SpecialReactiveProperty<TutorialObject> _tutorialObject;

    [Inject]
    void Construct(SpecialReactiveProperty<TutorialObject> tutorialObject) => _tutorialObject = tutorialObject;

    protected override void InnerAction() => _tutorialObject.Value.Deactivate();
}
