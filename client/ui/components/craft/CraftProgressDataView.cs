namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Craft;

/// <summary>Fills a bar as a craft goes on, by one step a second.</summary>
public sealed class CraftProgressDataView : AbstractDataView
{
    [Authored("fills")]
    Image _fill;

    /// <summary>A chain that has a stop fills the bar until there, like the clock beside it.</summary>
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
