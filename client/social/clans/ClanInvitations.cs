namespace Korvo.Social;

using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.UI;

/// <summary>How a leader invites players whom he meets outside of the clan's screens.</summary>
public sealed class ClanInvitations(
    ClansStorage clans,
    ClansController clansController,
    Player player,
    NotificationController notifications
)
{
    public bool IsMember(int other) => clans.PlayerClan?.Members.Exists(member => member.ID == other) == true;

    public bool IsInvited(int other) =>
        clans.PlayerClan?.SentRequests.Values.Any(request => request.CandidatePlayerId == other) == true;

    /// <summary>Whoever has a clan has to leave it first.</summary>
    public bool CanInvite(int other, bool isInClan) =>
        clans.IsShowLeaderFunctionality && !isInClan && !IsMember(other) && !IsInvited(other);

    /// <summary>The key of what already ties somebody to the clan that the player leads; empty if nothing does.</summary>
    public string TieTo(int other) =>
        !clans.IsShowLeaderFunctionality ? ""
        : IsMember(other) ? "friends.clanmate"
        : IsInvited(other) ? "friends.recruited"
        : "";

    public void Invite(int other, Action onCompleted = null) =>
        clansController.JoinClan(
            new()
            {
                Inviter = player.ID,
                ClanId = clans.PlayerClan?.ClanId,
                Candidate = other,
            },
            result =>
            {
                if (result == ServerError.OK)
                    notifications.ShowToast("notifications.notifications.join_clan_request_sent", isCounted: true);
                onCompleted?.Invoke();
            }
        );
}
