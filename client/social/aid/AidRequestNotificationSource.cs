namespace Korvo.Social;

using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Marks the way to the page of aid as long as something waits there to be collected.</summary>
public sealed class AidRequestNotificationSource : NotificationSource
{
    readonly AidRequestsConroller _aid;

    public AidRequestNotificationSource(AidRequestsConroller aid)
    {
        _aid = aid;
        aid.OnRequestsDataUpdated += OnRequestsUpdated;
    }

    public override void Dispose()
    {
        _aid.OnRequestsDataUpdated -= OnRequestsUpdated;
        base.Dispose();
    }

    /// <summary>Looking does not collect it.</summary>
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
