namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Base class of the views that show badges. They are notified of changes directly, so that no window has to update all
/// its data for a badge.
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
