namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;

/// <summary>A view of badges. It hears of their changes itself, so that no window has to read all its data again for them.</summary>
public abstract class BadgeDataView : AbstractDataView
{
    protected NotificationBadgeController _notificationBadgeController;
    protected INotificationBadge _iBadge;
    UIMessenger _uiMessenger;
    IDisposable _changes;

    [Inject]
    void Construct(NotificationBadgeController notificationBadgeController, UIMessenger uiMessenger) =>
        (_notificationBadgeController, _uiMessenger) = (notificationBadgeController, uiMessenger);

    protected override void OnEnabled()
    {
        _changes = _uiMessenger.Subscribe(GameEvents.NOTIFICATION_BADGE_UPDATED, _ => OnBadgesChanged());
        OnBadgesChanged();
    }

    protected override void OnDisabled() => _changes?.Dispose();

    protected abstract void OnBadgesChanged();
}
