namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Somebody would like to join the clan that the player leads.</summary>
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
    protected override bool IsAnybodyWaiting => clans.PlayerClan is { IsEmptyReceivedRequests: false };
}

/// <summary>A clan would like to have the player.</summary>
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
    protected override bool IsAnybodyWaiting => !clans.IsEmptyReceivedRequests;
}
