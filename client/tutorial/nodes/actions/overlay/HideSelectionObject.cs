/*
 * Asks the overlay to hide its selector and passes the running script's name, as
 * SetSelectionObject does when it shows one.
 */
namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Hides the frame, if this script has shown it.</summary>
public sealed class HideSelectionObject : TutorialUnit
{
    ValueInput<bool> HideBlocker;
    SpecialReactiveProperty<TutorialObject> _tutorialObject;

    [Inject]
    void Construct(SpecialReactiveProperty<TutorialObject> tutorialObject) => _tutorialObject = tutorialObject;

    protected override void Definition()
    {
        base.Definition();
        // On by default, so a script must set false to hide only the frame.
        HideBlocker = ValueInput(nameof(HideBlocker), true);
    }

    protected override void InnerAction() =>
        _tutorialObject.Value.HideSelector(_flow.GetValue(HideBlocker), _flow.Runner.Name);
}
