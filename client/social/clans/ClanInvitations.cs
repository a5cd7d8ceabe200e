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

    public bool CanInvite(int other) => clans.IsShowLeaderFunctionality && !IsMember(other) && !IsInvited(other);

    /// <summary>The key of why a leader cannot invite somebody; empty if he can.</summary>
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
