namespace Korvo.Social;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>A player's message, and all that can be done with it and with its writer.</summary>
[Variant(ChatMessageType.UserChatMessage)]
public sealed class UserChatMessage(
    int id, string serverId, string text, int timeStamp, ChatRules chatRules, PersonCard card,
    UIMessenger uiMessenger, CacheDataController cacheDataController)
    : BaseUserChatMessage(id, serverId, text, timeStamp, chatRules, card), IDisposable
{
    static readonly int[] BanLengths = [120, 3 * 86400, 7 * 86400];

    public override ChatMessageType MessageType => ChatMessageType.UserChatMessage;

    public override List<MessageButton> GetMessageButtons() =>
    [
        new("button.go_to_other_player_profile", OpenPlayerInfoScreen),
        new("button.go_to_barracks", OpenPlayerBarracksScreen),
        ChatRules.IsCanRemoveMessage ? new DeleteButton("chat_button.message_delete", MessageDelete)
            : new ComplaintButton("chat_button.message_complaint", MessageComplaint),
        .. ChatRules.IsCanBanUser ? BanLengths.Select(seconds => new BanButton("chat_button.ban_user", () => BanUser(seconds), seconds)) : [],
    ];

    public void OpenPlayerInfoScreen() => OpenOtherPlayer(SHOW_OTHER_PLAYER_SCREEN_VIEW);
    public void OpenPlayerBarracksScreen() => OpenOtherPlayer(SHOW_OTHER_PLAYER_BARRACKS_SCREEN_VIEW);
    public void OpenPlayerInvestmentsScreen() => OpenOtherPlayer(SHOW_OTHER_PLAYER_INVESTMENTS_SCREEN_VIEW);

    void OpenOtherPlayer(string message)
    {
        cacheDataController.AddCacheData(UIConst.REQUESTED_PLAYER_INFO_CACHE_NAME, GetOwnerId());
        uiMessenger.RaiseEvent(new UIMessage(message));
    }

    public void CreatePrivateChannel() => _gameMessenger?.RaiseEvent(new CreatePrivateChannelSignal(_playerLoginId, GetOwnerId()));

    /// <summary>The player no longer sees it, whatever the moderators think.</summary>
    public void MessageComplaint() => _gameMessenger?.RaiseEvent(new LocalReplaceChatMessageSignal(new SystemAlertMessage
    {
        Id = Id, ServerId = ServerId, TimeStamp = TimeStamp, Text = "system_alert_chat_widget.message_hidden", AlertIcon = "chat_icon_hidden",
    }));

    public void MessageDelete() => DialogWindow.Instance.ShowDialogYesNo("message.confirm_operation_title", "message.remove_user_message",
        () => _gameMessenger?.RaiseEvent(new DeleteChatMessageSignal(Id, ServerId)), null);

    public void BanUser(int seconds) => DialogWindow.Instance.ShowDialogYesNo("message.confirm_operation_title", "message.ban_user",
        () => _gameMessenger?.RaiseEvent(new BanUserSignal(GetOwnerId(), seconds)), null);

    public void OnMuteClick() => SetMuteStatus(!IsMuted);

    public void Dispose() { }

    public sealed class Factory : Factory<int, string, string, int, ChatRules, PersonCard, UserChatMessage>;
}
