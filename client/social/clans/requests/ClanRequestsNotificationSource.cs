namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Shows a badge to the leader of a clan while players are asking to join it.</summary>
public sealed class ClanRequestsNotificationSource(
    ClansStorage clans,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
)
    : RequestsNotificationSource<ClanRequestsUpdateSignal>(
        gameMessenger,
        uiMessenger,
        NotificationBadgeType.CLAN,
        "ClanRequests"
    )
{
    protected override bool HasUnansweredRequests => clans.PlayerClan is { IsEmptyReceivedRequests: false };
}

/// <summary>Shows a badge while the player has an invitation to a clan.</summary>
public sealed class PersonalClanRequestsNotificationSource(
    ClansStorage clans,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
)
    : RequestsNotificationSource<ClanRequestsUpdateSignal>(
        gameMessenger,
        uiMessenger,
        NotificationBadgeType.CLAN,
        "MyClanRequests"
    )
{
    protected override bool HasUnansweredRequests => !clans.IsEmptyReceivedRequests;
}
