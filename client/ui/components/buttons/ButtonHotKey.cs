namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Lets a key click the button on the same object.</summary>
public sealed class ButtonHotKey : Component
{
    [Authored("key")] Key _keyCode;
    Button _button;

    protected override void Started() => _button = Get<Button>();

    protected override void Frame()
    {
        if (_keyCode != Key.None && Device.KeyUp(_keyCode)) _button.OrNull()?.Click();
    }
}
