/*
 * Finds the Button on the script's object in Initial, and fires when it is clicked. OnEnter also
 * hands the button to the current TutorialObject, and OnClick takes it back one frame later.
 * Without a button, the later steps do nothing.
 */
namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Fires when the player has pressed this button or the highlight over it.</summary>
public sealed class PressButtonTrigger : TutorialTrigger
{
    ValueInput<SceneObject> button;
    ValueInput<bool> replace;
    /// <summary>
    /// The current TutorialObject can be missing, so its value is read anew at each use.
    /// </summary>
    SpecialReactiveProperty<TutorialObject> _tutorialObject;
    Button _button;

    [Inject]
    void Construct(SpecialReactiveProperty<TutorialObject> tutorialObject) => _tutorialObject = tutorialObject;

    protected override void Definition()
    {
        base.Definition();
        button = ValueInput<SceneObject>(nameof(button));
        replace = ValueInput(nameof(replace), false);
    }

    /// <summary>
    /// Must run before Subscribe and OnEnter, which rely on _button. The two errors tell a missing
    /// object from an object without a Button.
    /// </summary>
    protected override void Initial(Flow flow)
    {
        base.Initial(flow);
        var buttonObject = flow.GetValue(button).OrNull();
        _button = buttonObject?.GetComponent<Button>();
        if (buttonObject == null)
            VantorLog.LogError(LogCategory.TUTORIAL, $"Tutor {flow.Runner.Name} PressButtonTrigger button is null");
        else if (_button == null)
            VantorLog.LogError(LogCategory.TUTORIAL, $"Tutor {flow.Runner.Name} Button for action not found!");
    }

    protected override void OnEnter(Flow flow)
    {
        base.OnEnter(flow);
        if (_button)
            _tutorialObject.Value.OrNull()?.AddWaitingButton(_button); // The highlight now presses this button.
    }

    protected override void Subscribe()
    {
        if (!_button)
            return;

        // Permanently removes the button's own actions.
        if (_flow.GetValue(replace))
            _button.RemoveClickHandlers();
        // Has to come after RemoveClickHandlers, so that the removal cannot take this handler with
        // it.
        _button.Clicked += OnClick;
    }

    protected override void Unsubscribe()
    {
        if (_button)
            _button.Clicked -= OnClick;
    }

    void OnClick()
    {
        if (!IsWaiting)
            return;
        Clock.NextFrame(() => _tutorialObject.Value.OrNull()?.RemoveWaitingButton());
        Fire();
    }
}
