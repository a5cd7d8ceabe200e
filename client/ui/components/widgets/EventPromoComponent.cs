namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.InGameEvents;

/// <summary>Stands on the shortcut of an event: a click opens the popup that its tables name.</summary>
public sealed class EventPromoComponent : Component
{
    Button _button;

    protected override void Created()
    {
        _button = Get<Button>();
        _button.Clicked += Open;
    }

    protected override void Destroyed() => _button.Clicked -= Open;

    void Open() => (Get<SubDataViewModel>()?.Object as BaseInGameEvent)?.ShowPromo();
}
