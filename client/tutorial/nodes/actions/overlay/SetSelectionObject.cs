/*
 * Reads eight inputs from the flow and passes them to SetSelector of the shared overlay. The
 * running script's name goes along with them, and HideSelectionObject passes its own script's name
 * to hide the frame, so showing and hiding belong in the same script.
 */
namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Shows a frame around an object, with an optional text beside it.</summary>
public sealed class SetSelectionObject : TutorialUnit
{
    ValueInput<TutorialObject.SelectorType> SelectorType;
    ValueInput<SceneObject> SelectionObject;
    ValueInput<Vector2> OverrideSize;

    [RefersTo(RefersToAttribute.Text)]
    ValueInput<string> LocalKey;
    ValueInput<bool> ShowBlocker;

    /// <summary>Whether a tap on the frame presses the button for which the script waits.</summary>
    ValueInput<bool> ShowBlockButton;
    ValueInput<TutorialBubble.BubblePosition> BubblePosition;
    ValueInput<bool> IgnoreButtonAction;
    SpecialReactiveProperty<TutorialObject> _tutorialObject;

    [Inject]
    void Construct(SpecialReactiveProperty<TutorialObject> tutorialObject) => _tutorialObject = tutorialObject;

    protected override void Definition()
    {
        base.Definition();
        SelectorType = ValueInput(nameof(SelectorType), TutorialObject.SelectorType.Squad);
        SelectionObject = ValueInput<SceneObject>(nameof(SelectionObject));
        OverrideSize = ValueInput<Vector2>(nameof(OverrideSize));
        LocalKey = ValueInput(nameof(LocalKey), "");
        // Off by default, whereas HideBlocker in HideSelectionObject is on by default. The hiding
        // step therefore asks for the blocker to go even if this step showed none.
        ShowBlocker = ValueInput(nameof(ShowBlocker), false);
        ShowBlockButton = ValueInput(nameof(ShowBlockButton), false);
        BubblePosition = ValueInput(nameof(BubblePosition), TutorialBubble.BubblePosition.LeftUp);
        IgnoreButtonAction = ValueInput(nameof(IgnoreButtonAction), false);
    }

    protected override void InnerAction()
    {
        // Without an object the step ends silently: nothing is logged, and a frame shown earlier
        // is left as it is.
        var selected = _flow.GetValue(SelectionObject).OrNull();
        if (selected == null)
            return;

        // The order of the arguments matters: ShowBlocker and ShowBlockButton are both bools, so
        // swapping them would still compile.
        _tutorialObject.Value.SetSelector(
            _flow.GetValue(SelectorType),
            selected,
            _flow.GetValue(OverrideSize),
            _flow.GetValue(LocalKey),
            _flow.GetValue(ShowBlocker),
            _flow.GetValue(ShowBlockButton),
            _flow.GetValue(BubblePosition),
            _flow.GetValue(IgnoreButtonAction),
            _flow.Runner.Name
        );
    }
}
