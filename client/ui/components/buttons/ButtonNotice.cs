namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Answers a click of the button on the same object with a toast, such as why it leads nowhere.</summary>
public sealed class ButtonNotice : Component
{
    [Authored("notice"), Names(NamesAttribute.Text)]
    string _key;
    NotificationController _notifications;

    [Inject]
    void Construct(NotificationController notifications) => _notifications = notifications;

    protected override void Created() => Get<Button>().Clicked += () => _notifications.ShowToast(_key);
}
