/*
 * Bases the badge on the number of received requests in FriendsStorage. FriendsController updates
 * the storage before it raises FriendsDataUpdateSignal, so the count is already current then.
 */
namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Shows a badge while the player has unanswered friend requests.</summary>
public sealed class FriendsNotificationSource(
    FriendsStorage friends,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
)
    : RequestsNotificationSource<FriendsDataUpdateSignal>(
        gameMessenger,
        uiMessenger,
        NotificationBadgeType.FRIEND_REQUEST,
        "Requests"
    )
{
    protected override bool HasUnansweredRequests => friends.ReceivedRequests.Count > 0;
}
