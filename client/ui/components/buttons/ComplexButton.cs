/*
 * Switches up to three objects on and off as the control state changes. Created subscribes to
 * StateChanged and also applies the current state once, so the objects need not wait for the first
 * change.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A button that can show a separate object for each state, where a style is not enough.</summary>
[Unused]
public sealed class ComplexButton : Button
{
    bool _overrideTransition;

    [Optional]
    SceneObject _normalState;

    [Optional]
    SceneObject _pressedState;

    [Optional]
    SceneObject _disabledState;

    protected override void Created()
    {
        StateChanged += DoStateTransition;
        DoStateTransition(State);
    }

    public void DoStateTransition(ControlState state)
    {
        if (_overrideTransition)
            ChangeButtonState(state);
    }

    void ChangeButtonState(ControlState state)
    {
        // Any state other than pressed or disabled counts as normal. An object that is not set is
        // skipped.
        _normalState.OrNull()?.SetActive(state is not (ControlState.Pressed or ControlState.Disabled));
        _pressedState.OrNull()?.SetActive(state == ControlState.Pressed);
        _disabledState.OrNull()?.SetActive(state == ControlState.Disabled);
    }
}
