namespace Korvo.Social;

using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Invites players to the clan. Used by screens outside the clan screen, such as the list of friends.
/// </summary>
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

    /// <summary>Whether the player can invite the other one, who must not be in any clan.</summary>
    public bool CanInvite(int other, bool isInClan) =>
        clans.IsShowLeaderFunctionality && !isInClan && !IsMember(other) && !IsInvited(other);

    /// <summary>
    /// The label that marks another player as a member or as invited. Empty unless the player leads a clan.
    /// </summary>
    public string GetClanLabelKey(int other) =>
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
