namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Somebody would like to be the player's friend.</summary>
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
    protected override bool IsAnybodyWaiting => friends.ReceivedRequests.Count > 0;
}
