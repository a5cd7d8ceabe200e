namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Shows a toast with the reason when the player clicks the button on the same object while it is disabled.
/// </summary>
public sealed class WhyOff : Component, IPointerClick
{
    [Authored("why"), RefersTo(RefersToAttribute.Text)]
    public string Key;
    NotificationController _notifications;
    Selectable _button;

    [Inject]
    void Construct(NotificationController notifications) => _notifications = notifications;

    protected override void Created() => _button = GetComponent<Selectable>();

    public void OnPointerClick(PointerEvent e)
    {
        if (!_button.IsInteractable && !UiInput.IsDoubleClick)
            _notifications.ShowToast(Key);
    }
}
