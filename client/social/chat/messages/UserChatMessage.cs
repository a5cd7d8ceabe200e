/*
 * Offers the actions for a player's message as a list of buttons, whose callbacks call the methods
 * below. Actions on the writer go to the friend and duel controllers or open a screen, while
 * actions on the message raise signals on _gameMessenger and do nothing as long as it is null. The
 * buttons depend on friends, requests and duels, so UpdateChat announces changes to these.
 * SetGameMessenger subscribes to new duels, and Dispose has to end that subscription, or the
 * messenger would keep calling a removed message.
 */
namespace Korvo.Social;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>A player's message, with the actions for it and for its writer.</summary>
[Variant(ChatMessageType.UserChatMessage)]
public sealed class UserChatMessage(
    int id,
    string serverId,
    string text,
    int timeStamp,
    ChatRules chatRules,
    PersonCard card,
    FriendsController friendsController,
    FriendsStorage friendsStorage,
    UIMessenger uiMessenger,
    CacheDataController cacheDataController,
    FriendsDuelController duelController
) : BaseUserChatMessage(id, serverId, text, timeStamp, chatRules, card), IDisposable
{
    /// <summary>Two minutes, three days and a week, in seconds.</summary>
    static readonly int[] BanLengths = [120, 3 * 86400, 7 * 86400];

    [Unused]
    public override ChatMessageType MessageType => ChatMessageType.UserChatMessage;

    /// <summary>
    /// Builds new buttons on each call from the current state, so a list that was fetched earlier
    /// does not follow later changes. The rules choose between deleting and complaining, never
    /// both. With the right to ban, one button per entry of BanLengths follows, and each passes its
    /// own length to BanUser, for example 259200 seconds for three days.
    /// </summary>
    public override List<MessageButton> GetMessageButtons() =>
        [
            .. CreateFriendButtons(),
            new("button.go_to_other_player_profile", OpenPlayerInfoScreen),
            new("button.go_to_barracks", OpenPlayerBarracksScreen),
            ChatRules.IsCanRemoveMessage
                ? new DeleteButton("chat_button.message_delete", MessageDelete)
                : new ComplaintButton("chat_button.message_complaint", MessageComplaint),
            .. ChatRules.IsCanBanUser
                ? BanLengths.Select(seconds => new BanButton("chat_button.ban_user", () => BanUser(seconds), seconds))
                : [],
        ];

    /// <summary>
    /// Returns one button at most. A friend gets the duel button or nothing, a writer with a
    /// pending request gets the button to cancel it, and anyone else gets the button to add a
    /// friend.
    /// </summary>
    IEnumerable<MessageButton> CreateFriendButtons()
    {
        int writerId = GetOwnerId();
        if (friendsController.IsFriend(writerId))
        {
            // Find gives null if the storage has no entry for the friend. The pattern below then
            // fails, so no duel is offered.
            var friend = friendsStorage.Friends.Find(friend => friend.FriendId == writerId);
            bool isDuelPossible = friend is { IsCanDuel: true } && duelController.IsCanSendDuelInvite;
            return isDuelPossible ? [new DuelButton("button.duel", RequestDuel)] : [];
        }

        bool isRequestSent = friendsStorage.SentRequests.Exists(friend => friend.FriendId == writerId);
        return isRequestSent
            ? [new CancelSentFriendRequestButton("chat_button.cancel_friend_request", CancelRequest)]
            : [new AddFriendButton("chat_button.add_to_friends", AddToFriends)];
    }

    public void RequestDuel() => duelController.RequestDuel(GetOwnerId());

    /// <summary>
    /// The reply is ignored, so the chat is told to update whatever the result was.
    /// </summary>
    public void AddToFriends() => friendsController.SendFriendRequest(GetOwnerId(), _ => UpdateChat());

    public void CancelRequest() => friendsController.CancelSentFriendRequest(GetOwnerId(), _ => UpdateChat());

    public void OpenPlayerInfoScreen() => OpenOtherPlayer(SHOW_OTHER_PLAYER_SCREEN_VIEW);

    public void OpenPlayerBarracksScreen() => OpenOtherPlayer(SHOW_OTHER_PLAYER_BARRACKS_SCREEN_VIEW);

    [Unused]
    public void OpenPlayerInvestmentsScreen() => OpenOtherPlayer(SHOW_OTHER_PLAYER_INVESTMENTS_SCREEN_VIEW);

    /// <summary>
    /// The message carries no player id, so the id has to be in the cache before the message is
    /// raised.
    /// </summary>
    void OpenOtherPlayer(string message)
    {
        cacheDataController.AddCacheData(UIConst.REQUESTED_PLAYER_INFO_CACHE_NAME, GetOwnerId());
        uiMessenger.Raise(message);
    }

    public void CreatePrivateChannel() =>
        _gameMessenger?.RaiseEvent(new CreatePrivateChannelSignal(_playerLoginId, GetOwnerId()));

    /// <summary>Reports the message to the moderators, and immediately hides it from the player.</summary>
    public void MessageComplaint() =>
        _gameMessenger?.RaiseEvent(
            new LocalReplaceChatMessageSignal(
                new SystemAlertMessage
                {
                    Id = Id,
                    ServerId = ServerId,
                    TimeStamp = TimeStamp,
                    Text = "system_alert_chat_widget.message_hidden",
                    AlertIcon = "chat_icon_hidden",
                }
            )
        );

    /// <summary>
    /// Only a "yes" in the dialog raises the signal. It carries both the client's id and the
    /// server's id of the message.
    /// </summary>
    public void MessageDelete() =>
        DialogWindow.Instance.ShowDialogYesNo(
            "message.confirm_operation_title",
            "message.remove_user_message",
            () => _gameMessenger?.RaiseEvent(new DeleteChatMessageSignal(Id, ServerId)),
            onCancel: null
        );

    /// <summary>
    /// Asks first, like MessageDelete. The owner's id is read when the player confirms, not when
    /// the dialog opens.
    /// </summary>
    public void BanUser(int seconds) =>
        DialogWindow.Instance.ShowDialogYesNo(
            "message.confirm_operation_title",
            "message.ban_user",
            () => _gameMessenger?.RaiseEvent(new BanUserSignal(GetOwnerId(), seconds)),
            onCancel: null
        );

    public void OnMuteClick() => SetMuteStatus(!IsMuted);

    // ---- duels ----

    public override void SetGameMessenger(GameMessenger gameMessenger)
    {
        base.SetGameMessenger(gameMessenger);
        gameMessenger?.Subscribe<DuelCreated>(OnDuelCreated);
    }

    /// <summary>Updates the chat, because the button for duels may have changed.</summary>
    void OnDuelCreated(DuelCreated signal) => UpdateChat();

    /// <summary>
    /// Changes nothing in this object; it only raises the event after which views can fetch the
    /// buttons again.
    /// </summary>
    void UpdateChat() => uiMessenger.Raise(UPDATE_CHAT_UI);

    /// <summary>Called when the channel removes or replaces the message, and when the channel is removed.</summary>
    public void Dispose() => _gameMessenger?.Unsubscribe<DuelCreated>(OnDuelCreated);

    /// <summary>
    /// Callers pass only these six values. The constructor's controllers, storage and messenger are
    /// not among them.
    /// </summary>
    public sealed class Factory : Factory<int, string, string, int, ChatRules, PersonCard, UserChatMessage>;
}
