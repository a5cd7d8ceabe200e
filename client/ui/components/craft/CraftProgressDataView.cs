namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Craft;

/// <summary>Shows the progress of a craft as a bar, which changes once a second.</summary>
public sealed class CraftProgressDataView : AbstractDataView
{
    [Authored("fills")]
    Image _fill;

    /// <summary>
    /// If true, the bar is already full when a chain craft reaches its stop, like the timer beside it.
    /// </summary>
    [Authored("toStop")]
    bool _isFullAtStop;
    CraftSlot _craftSlot;
    int _secondsShown;

    protected override void SetOutput(object obj)
    {
        _craftSlot = obj as CraftSlot;
        if (_craftSlot != null)
            Show();
    }

    protected override void Frame()
    {
        if (_craftSlot != null && _craftSlot.ElapsedSeconds != _secondsShown)
            Show();
    }

    void Show()
    {
        _secondsShown = _craftSlot.ElapsedSeconds;
        _fill.FillAmount = _isFullAtStop ? _craftSlot.PartToStop : _craftSlot.DonePart;
    }
}
