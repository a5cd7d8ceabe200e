/*
 * Turns on the shared overlay and then sets or removes its blocker, as IsSetBlocker says. The
 * overlay is read from the injected property when the step runs, so the property must hold one by
 * then.
 */
namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Shows the tutorial's overlay. By default, it blocks taps on all objects except the named ones.</summary>
public sealed class ActivateTutorialObjectUnit : TutorialUnit
{
    ValueInput<bool> IsSetBlocker;
    ValueInput<TutorialObject.BlockerType> BlockerType;

    [RefersTo(RefersToAttribute.Object)]
    ValueInput<List<string>> IgnoreBlockerList;
    SpecialReactiveProperty<TutorialObject> _tutorialObject;

    [Inject]
    void Construct(SpecialReactiveProperty<TutorialObject> tutorialObject) => _tutorialObject = tutorialObject;

    protected override void Definition()
    {
        base.Definition();
        IsSetBlocker = ValueInput(nameof(IsSetBlocker), true);
        BlockerType = ValueInput(nameof(BlockerType), TutorialObject.BlockerType.General);
        IgnoreBlockerList = ValueInput<List<string>>(nameof(IgnoreBlockerList), []);
        // The property is read only when a script asks for this output; ?. gives null if Construct
        // has not run yet.
        ValueOutput("TutorialObject", _ => _tutorialObject?.Value);
    }

    protected override void InnerAction()
    {
        // One value drives both the back button and the blocker, so the two cannot disagree. With
        // false, a blocker left by an earlier step is removed.
        bool isSetBlocker = _flow.GetValue(IsSetBlocker);
        _tutorialObject.Value.Activate(deactivateBackButton: isSetBlocker);
        if (isSetBlocker)
            _tutorialObject.Value.SetBlocker(_flow.GetValue(BlockerType), _flow.GetValue(IgnoreBlockerList));
        else
            _tutorialObject.Value.RemoveBlocker();
    }
}
