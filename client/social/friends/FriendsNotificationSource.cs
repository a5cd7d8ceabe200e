namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;
using static Korvo.Const.GameEvents;

/// <summary>Marks the way to the requests as long as somebody waits there for an answer.</summary>
public sealed class FriendsNotificationSource(FriendsStorage friends, GameMessenger gameMessenger, UIMessenger uiMessenger) : NotificationSource, IInitializable
{
    public void Initialize() => gameMessenger.Subscribe<FriendsDataUpdateSignal>(OnFriendsUpdated);
    public override void Dispose() => gameMessenger.Unsubscribe<FriendsDataUpdateSignal>(OnFriendsUpdated);

    public override void RecreateNotification()
    {
        _notifications.Clear();
        if (friends.ReceivedRequests.Count > 0) _notifications.Add(Create(NotificationBadgeType.FRIEND_REQUEST, "Requests"));
    }

    void OnFriendsUpdated(FriendsDataUpdateSignal signal)
    {
        int before = _notifications.Count;
        RecreateNotification();
        ExecuteUpdate();
        if (before > 0 && _notifications.Count != before) uiMessenger.RaiseEvent(new UIMessage(NOTIFICATION_BADGE_UPDATED));
    }
}
