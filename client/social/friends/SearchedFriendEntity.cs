/*
 * Offers a friend request or a clan invitation to a player found by the search. Its state is
 * looked up by ID in FriendsStorage and ClanInvitations on each access, so it follows their
 * changes without an update of this object.
 */
namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>A person in the search results who is not a friend.</summary>
public sealed class SearchedFriendEntity(
    FriendData data,
    FriendContext context,
    FriendsStorage storage,
    ClanInvitations invitations
) : BaseFriendEntity(data, context)
{
    public bool IsFriend => CheckIfFriend();
    public bool IsSentRequest => CheckIfSentRequest();
    public bool IsShowAddFriendButton => !CheckIfFriend() && !CheckIfSentRequest();

    [Unused]
    public bool IsInvitedToClan => invitations.IsInvited(FriendId);

    [Unused]
    public bool IsClanMember => invitations.IsMember(FriendId);
    public override string ClanTie => invitations.GetClanLabelKey(FriendId);

    public override List<FriendButton> TooltipButtons =>
        invitations.CanInvite(FriendId, IsInClan)
            ? [.. base.TooltipButtons, new("button.invite_to_clan", InviteToClan)]
            : base.TooltipButtons;

    /// <summary>
    /// The callback makes the screen read the clan label and the buttons again, because they are
    /// computed on access and do not announce changes.
    /// </summary>
    public void InviteToClan() => invitations.Invite(FriendId, () => Raise(UPDATE_FRIENDS_UI));

    /// <summary>
    /// Compares IDs, because a friend is represented by a different object in the friends list.
    /// </summary>
    public bool CheckIfFriend() => storage.Friends.Exists(friend => friend.FriendId == FriendId);

    public bool CheckIfSentRequest() => storage.SentRequests.Exists(asked => asked.FriendId == FriendId);

    public sealed class Factory : Factory<FriendData, SearchedFriendEntity>;
}
