namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A view of badges. It hears of their changes itself, so that no window has to read all its data again for them.
/// </summary>
public abstract class BadgeDataView : AbstractDataView
{
    protected NotificationBadgeController _notificationBadgeController;
    protected INotificationBadge _iBadge;

    [Inject]
    void Construct(NotificationBadgeController notificationBadgeController) =>
        _notificationBadgeController = notificationBadgeController;

    protected override void OnEnabled()
    {
        _notificationBadgeController.OnChanged += OnBadgesChanged;
        OnBadgesChanged();
    }

    protected override void OnDisabled() => _notificationBadgeController.OnChanged -= OnBadgesChanged;

    protected abstract void OnBadgesChanged();
}
