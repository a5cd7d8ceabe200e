namespace Korvo.Social;

using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Shows a badge while the player can collect items on the page for aid requests.</summary>
public sealed class AidRequestNotificationSource : NotificationSource
{
    readonly AidRequestsConroller _aid;

    public AidRequestNotificationSource(AidRequestsConroller aid)
    {
        _aid = aid;
        aid.OnRequestsDataUpdated += OnRequestsUpdated;
    }

    public override void Dispose() => _aid.OnRequestsDataUpdated -= OnRequestsUpdated;

    /// <summary>Does nothing when the player opens the page, because the items must still be collected.</summary>
    public override bool UnmarkNotification(NotificationBadgeData record) => false;

    public override void RecreateNotification()
    {
        _notifications.Clear();
        if (_aid.AidRequests.Exists(request => request.IsMineRequest && request.CollectCount > 0))
            _notifications.Add(Create(NotificationBadgeType.CLAN, "AidRequests"));
    }

    void OnRequestsUpdated()
    {
        RecreateNotification();
        ExecuteUpdate();
    }
}
