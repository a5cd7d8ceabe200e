namespace Korvo.Social;

using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Invites players to the clan from other places than the clan screen, such as the list of friends.</summary>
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

    /// <summary>Whether the player can invite somebody. A player in another clan has to leave it first.</summary>
    public bool CanInvite(int other, bool isInClan) =>
        clans.IsShowLeaderFunctionality && !isInClan && !IsMember(other) && !IsInvited(other);

    /// <summary>The label for members and invited players if the player leads a clan, otherwise empty.</summary>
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
