namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.InGameEvents;

/// <summary>
/// Opens the popup of an event when the event's shortcut is clicked. The event's configuration names the popup.
/// </summary>
public sealed class EventPromoComponent : Component
{
    Button _button;

    protected override void Created()
    {
        _button = GetComponent<Button>();
        _button.Clicked += Open;
    }

    protected override void Destroyed() => _button.Clicked -= Open;

    void Open() => (GetComponent<SubDataViewModel>()?.Object as BaseInGameEvent)?.ShowPromo();
}
