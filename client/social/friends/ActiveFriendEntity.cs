/*
 * Adds duel status, clan invitations and removal to the common data of a player. The constructor
 * sets the status from the data, and from then on duel signals change it. FriendsStorage keeps the
 * object while the player is in the friends list, passes new data to Update, and calls Dispose
 * when he is gone. Questions about the clan go to ClanInvitations with the friend's ID on each
 * access, so the answers are not stored here.
 */
namespace Korvo.Social;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Remote;
using Korvo.UI;

/// <summary>A friend, with the state of a duel between this friend and the player.</summary>
public sealed class ActiveFriendEntity : BaseFriendEntity, IDisposable
{
    readonly FriendsController _friends;
    readonly FriendsDuelController _duels;
    readonly NotificationController _notifications;
    readonly ClanInvitations _invitations;
    readonly CompositeDisposable _subscriptions;

    public ActiveFriendEntity(
        FriendData data,
        FriendContext context,
        FriendsController friends,
        FriendsDuelController duels,
        NotificationController notifications,
        GameMessenger gameMessenger,
        ClanInvitations invitations
    )
        : base(data, context)
    {
        _friends = friends;
        _duels = duels;
        _notifications = notifications;
        _invitations = invitations;
        DuelStatus.Value = data.CanHaveDuel ? UIConst.DUEL_STATE_AVAILABLE : UIConst.DUEL_STATE_NOT_AVAILABLE;
        // DuelCreated is passed on with this friend's ID, but DuelEnded is handled without looking
        // at whose duel it was.
        _subscriptions =
        [
            gameMessenger.Subscribe<DuelCreated>(signal => DuelStatus.OnDuelCreated(signal, FriendId)),
            gameMessenger.Subscribe<DuelEnded>(_ => DuelStatus.End()),
        ];
    }

    /// <summary>
    /// The state of a duel: a DUEL_STATE constant in <see cref="UIConst"/>. Whether duels with this friend are possible
    /// is only checked when the friend is added to the list.
    /// </summary>
    public SpecialReactiveProperty<string> DuelStatus { get; } = new(UIConst.DUEL_STATE_NOT_AVAILABLE);

    [Unused]
    public bool IsInvitedToClan => _invitations.IsInvited(FriendId);

    [Unused]
    public bool IsClanMember => _invitations.IsMember(FriendId);
    public override string ClanTie => _invitations.GetClanLabelKey(FriendId);

    /// <summary>
    /// The removal comes last: three buttons normally, four if the friend can be invited to the
    /// clan.
    /// </summary>
    public override List<FriendButton> TooltipButtons =>
        [
            .. base.TooltipButtons,
            .. _invitations.CanInvite(FriendId, IsInClan)
                ? [new FriendButton("button.invite_to_clan", InviteToClan)]
                : (List<FriendButton>)[],
            new PartingButton("friend_button.remove_from_friend", RemoveFromFriend),
        ];

    public void InviteToClan() => _invitations.Invite(FriendId);

    [Unused]
    public void RequestDuel() => _duels.RequestDuel(FriendId);

    /// <summary>
    /// Confirming only sends the request. The friend stays in the list until the server's next
    /// complete list arrives without him.
    /// </summary>
    public void RemoveFromFriend() =>
        DialogWindow.Instance.ShowDialogYesNo(
            "message.warning",
            "message.delete_active_friend",
            () =>
                _friends.DeleteFriendRequest(
                    FriendId,
                    _notifications.CreateSuccessToast("notifications.delete_requests_accepted")
                ),
            onCancel: null,
            Name
        );

    /// <summary>
    /// Search results share this object, so leaving them must not dispose it; only leaving the
    /// friends list does.
    /// </summary>
    public void Dispose() => _subscriptions.Dispose();

    public sealed class Factory : Factory<FriendData, ActiveFriendEntity>;
}
