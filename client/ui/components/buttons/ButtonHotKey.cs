namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Lets a key click the button on the same object, whenever a tap would.</summary>
public sealed class ButtonHotKey : Component
{
    static readonly List<UiHit> Hits = [];

    [Authored("key")]
    Key _keyCode;
    Button _button;

    protected override void Started() => _button = Get<Button>();

    protected override void Frame()
    {
        if (
            _keyCode != Key.None
            && Device.KeyUp(_keyCode)
            && UiInput.Enabled
            && !IsCovered()
            && _button is { IsAlive: true, IsReady: true }
        )
            _button.Click();
    }

    /// <summary>
    /// Whether something covers the button, a popup for example: it would be strange if what lies below went on
    /// meanwhile. What lies behind it may get the taps all the same, as beside a word of advice.
    /// </summary>
    bool IsCovered()
    {
        UiInput.RaycastAll(UiSpace.ToScreen(Object.Rect.Position), Hits);
        var order = Canvas.InDrawOrder;
        return Hits is [var top, ..]
            && top.Object.GetUp<ButtonHotKey>() != this
            && order.IndexOf(top.Graphic) > order.IndexOf(Get<Graphic>());
    }
}
