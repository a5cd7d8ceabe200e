namespace Korvo.Tools;

using Korvo.Engine;

/// <summary>
/// Clicks a button twice, for buttons that need a second click as a confirmation. Called by events in the content.
/// </summary>
[Unused]
public sealed class DoubleClickComponent : Component
{
    Button _button;

    protected override void Started()
    {
        if (!_button)
            _button = GetComponent<Button>();
    }

    /// <summary>Clicks the button now, and again in the next frame.</summary>
    public void SimulateDoubleButton()
    {
        if (!_button)
            return;
        _button.Click();
        Clock.NextFrame(_button.Click, owner: _button);
    }
}
