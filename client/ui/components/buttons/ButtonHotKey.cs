namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Lets the player click the button on the same object with a key. The key works only when a tap would, too.
/// </summary>
public sealed class ButtonHotKey : Component
{
    static readonly List<UiHit> Hits = [];

    [Authored("key")]
    Key _keyCode;
    Button _button;

    protected override void Started() => _button = GetComponent<Button>();

    protected override void Frame()
    {
        if (
            _keyCode != Key.None
            && PlayerInput.WasKeyReleased(_keyCode)
            && UiInput.Enabled
            && !IsCovered()
            && _button is { IsAlive: true, AcceptsTaps: true }
        )
            _button.Click();
    }

    /// <summary>
    /// Whether something in front of the button covers it, such as a popup. Objects behind the button are ignored, even
    /// if they receive the taps, as they do next to a tutorial hint.
    /// </summary>
    bool IsCovered()
    {
        UiInput.RaycastAll(UiSpace.ToScreen(Object.Rect.Position), Hits);
        if (Hits.Count == 0)
            return false;

        var top = Hits[0];
        bool belongsToButton = top.Object.GetComponentInParent<ButtonHotKey>() == this;
        if (belongsToButton)
            return false;

        var order = Canvas.GraphicsInDrawOrder;
        return order.IndexOf(top.Graphic) > order.IndexOf(GetComponent<Graphic>());
    }
}
