namespace Korvo.Social;

using Korvo.Core.Signals;
using Korvo.ErrorService;
using Korvo.Logging;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

public sealed partial class ChatController
{
    // ---- receiving messages ----

    void GetLastMessagesFromServer(List<ChannelInfo> channels)
    {
        foreach (var channel in channels)
        {
            string id = channel.Id;
            if (string.IsNullOrEmpty(id) || requestedLastMessages.Contains(id))
                continue;

            requestedLastMessages.Add(id);
            _remoteCommunication.InvokeEvent(
                RemoteEventName.chat_get,
                new SimpleStringDto { Data = id },
                reply => ChatHistoryCallback(id, reply)
            );
        }
    }

    /// <summary>
    /// Adds the history of a channel. After an error, uses an empty history, because the chat only connects when all
    /// channels have one.
    /// </summary>
    void ChatHistoryCallback(string channelId, RemoteModel reply)
    {
        bool isRefused = Error.ShowRefusal(reply, LogCategory.REMOTE);
        var history = isRefused ? null : reply as ReceivedChatHistoryData;

        if (channelId == GetDefaultChannelId())
            _chatModel.ClearHistory();
        ReceiveRecords(channelId, history?.Messages ?? [], isLastMessages: true);
    }

    /// <summary>Receives a new message from the server.</summary>
    public void OnChannelMessagesReceived(string channelId, ReceivedChatMessageData message, bool isLastMessages) =>
        ReceiveRecords(channelId, [message], isLastMessages);

    /// <summary>Adds messages to their channel, and to the small chat panel.</summary>
    void ReceiveRecords(string channelId, ReceivedChatMessageData[] records, bool isLastMessages)
    {
        AddToChatModel(channelId, records);
        var messages = records.Select(record => _messageFactory.GetUserMessage(_chatRules, record));
        OnChannelMessagesReceived(channelId, [.. messages], isLastMessages);
    }

    /// <summary>
    /// Adds messages to <see cref="ChatModel"/>, a simple list for the small chat panel. It only contains the first
    /// channel.
    /// </summary>
    void AddToChatModel(string channelId, ReceivedChatMessageData[] records)
    {
        if (channelId != GetDefaultChannelId())
            return;

        var newestFirst = records
            .AsEnumerable()
            .Reverse() // Needed because OrderByDescending keeps the order of equal times.
            .OrderByDescending(record => record.Time);
        _chatModel.AddMessages([
            .. newestFirst.Select(record => new ChatMessage
            {
                Id = record.Id,
                Time = record.Time,
                Channel = channelId,
                Name = record.Name,
                Icon = record.Icon,
                Border = record.Border,
                Owner = record.Owner,
                Message = record.Message,
            }),
        ]);
    }

    void RemoveFromChatModel(string channelId, string messageId)
    {
        ChatMessage[] others =
        [
            .. _chatModel.Messages.Where(line => line.Channel != channelId || line.Id != messageId),
        ];
        _chatModel.ClearHistory();
        _chatModel.AddMessages(others);
    }

    /// <summary>Adds messages to their channel.</summary>
    /// <param name="isLastMessages">
    /// Whether these are the history of the channel. The chat is only connected when all histories have arrived, so
    /// none arrives later.
    /// </param>
    public void OnChannelMessagesReceived(string channelId, List<BaseChatMessage> messages, bool isLastMessages)
    {
        EngineConsole.Write(
            $"CHAT_DEBUG: OnChannelMessagesReceived: channelId {channelId} message count: {messages.Count}"
        );
        messages = [.. messages.OrderBy(message => message.TimeStamp)];
        foreach (var message in messages)
            message.SetPlayerLoginId(_player.ID);

        bool isReceivingHistories = connectStatus == ChatStatus.ReceiveLastMeessages;
        if (isReceivingHistories && isLastMessages)
        {
            ReceiveHistory(channelId, messages);
        }
        else if (isReceivingHistories && requestedLastMessages.Contains(channelId))
        {
            // Ignores these messages, because the requested history will contain them.
            EngineConsole.Write($"Ignore received messages in channel {channelId}");
        }
        else if (isReceivingHistories || connectStatus == ChatStatus.Connected)
        {
            _channelsData.ReceiveMessages(channelId, messages, isLastMessagesInChannel: false);
            _uiMessenger.Raise(NEW_CHAT_MESSAGE);
        }
    }

    /// <summary>Adds the history of a channel. The chat is connected when the last one has arrived.</summary>
    void ReceiveHistory(string channelId, List<BaseChatMessage> messages)
    {
        bool wasRequested = requestedLastMessages.Remove(channelId);
        if (!wasRequested)
        {
            EngineConsole.WriteError($"Ignore received messages in channel {channelId} with isLastMessages marker");
            return;
        }

        _channelsData.ReceiveMessages(channelId, messages, isLastMessagesInChannel: true);
        if (requestedLastMessages.Count > 0)
            return;

        connectStatus = ChatStatus.Connected;
        var waiting = _onConnectAction;
        _onConnectAction = null;
        waiting?.Invoke(true);
        _uiMessenger.Raise(NEW_CHAT_MESSAGE);
    }

    /// <summary>Shows a notice in place of a message that a moderator has removed.</summary>
    public void RemoveMessage(ChatMessageReplaceModel model)
    {
        var message = _channelsData.GetMessage(model.ChannelId, model.MessageId);
        if (message == null)
            return;

        _channelsData.LocalReplaceMessage(
            new SystemAlertMessage
            {
                Id = message.Id,
                ServerId = message.ServerId,
                TimeStamp = message.TimeStamp,
                Text = "system_alert_chat_widget.deleted_by_moderator",
                AlertIcon = "chat_icon_deleted",
            }
        );
        RemoveFromChatModel(model.ChannelId, model.MessageId);
        _uiMessenger.Raise(UPDATE_CHAT_UI);
    }

    [Unused]
    public void ReplaceMessage(string channelId, MessageContainer messageContainer) =>
        _channelsData.ReplaceMessage(channelId, messageContainer);

    // ---- the player's actions ----

    public string GetDefaultChannelId() => _channelsData.ActiveChannels.FirstOrDefault()?.Id ?? DEFAULT_CHANNEL;

    [Unused]
    public void SendMessageToDefaultChannel(string messageText) =>
        SendMessageToChannel(GetDefaultChannelId(), messageText);

    public void SendMessageToChannel(string channelId, string messageText)
    {
        var channel = _channelsData.GetChannel(channelId);
        if (channel == null)
            return;
        if (channel.IsSendDelayActive)
        {
            // The chat screen does not try to send during the delay, and keeps the player's text.
            EngineConsole.Write("Send delay active");
            return;
        }

        channel.UpdateMessageTimeout();
        _remoteCommunication.InvokeEvent(
            RemoteEventName.chat,
            new SendChatMessageData { Channel = channelId, Message = messageText },
            reply =>
            {
                if (!Error.ShowRefusal(reply, LogCategory.UI))
                    VantorLog.PrecreatedLogs.SendChatMessageSent();
            }
        );
    }

    /// <summary>Reports a message to the moderators, and hides it from the player.</summary>
    void LocalReplaceMessage(LocalReplaceChatMessageSignal signal)
    {
        string channelId = _channelsData.LocalReplaceMessage(signal.NewMessage);
        RemoveFromChatModel(channelId, signal.NewMessage.ServerId);
        SendRequest(
            RemoteEventName.chat_message_complaint,
            new MessageComplaintRequestModel { ChannelId = channelId, MessageId = signal.NewMessage.ServerId }
        );
        _uiMessenger.Raise(UPDATE_CHAT_UI);
    }

    /// <summary>Asks the server to remove a message for everybody. It then calls <see cref="RemoveMessage"/>.</summary>
    void DeleteMessage(DeleteChatMessageSignal signal) =>
        SendRequest(
            RemoteEventName.chat_message_remove,
            new MessageComplaintRequestModel
            {
                ChannelId = _channelsData.GetChannelId(signal.MessageId),
                MessageId = signal.ServerId,
            }
        );

    void BanUser(BanUserSignal signal) =>
        SendRequest(
            RemoteEventName.chat_player_ban,
            new ChatBanPlayerRequestModel { PlayerId = signal.LoginId, SecondsToBan = signal.Seconds }
        );
}
