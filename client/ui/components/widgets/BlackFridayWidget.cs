namespace Korvo.UI;

using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The button that opens the promotion of a seasonal sale.</summary>
[Unused]
public sealed class BlackFridayWidget : Component
{
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(UIMessenger uiMessenger) => _uiMessenger = uiMessenger;

    public void ShowBreadDayPopup() => _uiMessenger.Raise(SHOW_BLACK_FRIDAY_PROMO);
}
