namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Shows a toast when the button on the same object is clicked, for instance to say why the button does nothing.
/// </summary>
public sealed class ButtonNotice : Component
{
    [Authored("notice"), RefersTo(RefersToAttribute.Text)]
    string _key;
    NotificationController _notifications;

    [Inject]
    void Construct(NotificationController notifications) => _notifications = notifications;

    protected override void Created() => GetComponent<Button>().Clicked += () => _notifications.ShowToast(_key);
}
