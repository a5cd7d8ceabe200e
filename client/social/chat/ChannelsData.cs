namespace Korvo.Social;

using Korvo.Core.DataProvider;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>The chat channels that the server has opened for the player.</summary>
[DataRoot("ChannelsData")]
public sealed class ChannelsData(AllChannelConfigs allChannelConfigs)
{
    const string GREETING = "chat_greeting_message";
    const string NO_CHANNEL = "-1";

    public bool IsChatEnabled;

    /// <summary>What the player is allowed to do, such as removing messages.</summary>
    public ChatRules ChatRules = new();

    public event Action<NewMessagesState> OnAnyChannelNewStatusChanged;
    public event Action<ChannelTypes, NewMessagesState> OnChannelNewStatusChanged;

    /// <summary>Raised with the text of a new message, unless its writer is muted.</summary>
    public event Action<string> OnAnyMessageReceived;

    public List<ChannelInfo> ActiveChannels { get; } = [];

    /// <summary>The channel that the chat shows; null if there is none.</summary>
    public ChannelInfo SelectedChannel { get; private set; }

    /// <summary>
    /// The player's unfinished messages, by channel id. They are stored here because a reconnect replaces the channel
    /// objects.
    /// </summary>
    public Dictionary<string, string> Unsent { get; } = [];

    /// <summary>The number of unread messages in all channels.</summary>
    public int TotalNewMessagesCount { get; private set; }

    /// <summary>Removes the channels before a new connection. The new ones then update the unread messages.</summary>
    public void ClearAllChannels()
    {
        foreach (var channel in ActiveChannels)
            ReleaseChannel(channel);
        ActiveChannels.Clear();
        SelectedChannel = null;
    }

    public void AddChannel(ChannelInfo channel)
    {
        channel.OnNewStatusUpdated += OnNewStatusUpdated;
        ActiveChannels.Add(channel);
    }

    public void RemoveChannel(ChannelInfo channel)
    {
        bool wasActive = ActiveChannels.Remove(channel);
        if (!wasActive)
            return;

        ReleaseChannel(channel);
        if (SelectedChannel == channel)
            SelectedChannel = null;
        CheckAllChannelsNewStatus();
    }

    void ReleaseChannel(ChannelInfo channel)
    {
        channel.OnNewStatusUpdated -= OnNewStatusUpdated;
        channel.Dispose();
    }

    /// <summary>Selects a channel. If it does not exist, the selection does not change.</summary>
    public void SelectChannel(string channelId) => SelectedChannel = GetChannel(channelId) ?? SelectedChannel;

    public ChannelInfo GetChannel(string channelId) => ActiveChannels.Find(channel => channel.Id == channelId);

    [Unused]
    public ChannelInfo GetChannel(ChannelTypes channelType) =>
        ActiveChannels.Find(channel => channel.ChannelType == channelType);

    void OnNewStatusUpdated(ChannelTypes type, NewMessagesState state)
    {
        OnChannelNewStatusChanged?.Invoke(type, state);
        CheckAllChannelsNewStatus();
    }

    /// <summary>Adds up the unread messages of all channels, and reports the result.</summary>
    public void CheckAllChannelsNewStatus()
    {
        var state = NewMessagesState.NoNewMessages;
        TotalNewMessagesCount = 0;
        foreach (var channel in ActiveChannels)
        {
            TotalNewMessagesCount += channel.NewMessagesCount;
            if (channel.NewMessageState > state)
                state = channel.NewMessageState;
        }
        OnAnyChannelNewStatusChanged?.Invoke(state);
    }

    // ---- messages ----

    /// <param name="isLastMessagesInChannel">
    /// Whether these messages are the channel's history. The player may already have seen them.
    /// </param>
    public void ReceiveMessages(string channelId, List<BaseChatMessage> messages, bool isLastMessagesInChannel)
    {
        var channel = GetChannel(channelId);
        if (channel == null)
            return;

        foreach (var message in messages)
        {
            if (isLastMessagesInChannel)
            {
                if (message.TimeStamp <= channel.GetLastMessageTime())
                    message.MarkMessageAsViewed();
            }
            else if (!channel.IsMessageMuted(message.GetOwnerId(), isNeedConsiderChannelMute: true))
            {
                OnAnyMessageReceived?.Invoke(message.ContentText);
            }
        }
        channel.ReceiveMessages(messages);
    }

    /// <summary>Adds a greeting to empty channels. All later messages appear below it.</summary>
    public void PushGreetingMessages()
    {
        foreach (var channel in ActiveChannels)
        {
            var config = allChannelConfigs.GetChanelConfig(channel.ChannelType);
            if (channel.IsChannelEmpty && config is { IsNeedShowGreetingMessage: true })
                channel.ReceiveMessages([new GreetingsMessage { Text = GREETING }]);
        }
    }

    /// <returns>The id of the channel that contains the message, or an empty text.</returns>
    public string LocalReplaceMessage(BaseChatMessage newMessage)
    {
        var channel = ActiveChannels.Find(channel => channel.IsMessageCreated(newMessage.Id));
        if (channel == null)
            return "";

        channel.ReplaceMessage(newMessage);
        return channel.Id;
    }

    public string GetChannelId(int messageId) =>
        ActiveChannels.Find(channel => channel.IsMessageCreated(messageId))?.Id ?? NO_CHANNEL;

    public BaseChatMessage GetMessage(string channelId, string serverMessageId) =>
        GetChannel(channelId)?.GetMessageByServerId(serverMessageId);

    [Unused]
    public static BaseChatMessage ParseMessage(MessageContainer container)
    {
        var message = Json.Read<BaseChatMessage>(container.message);
        message.Id = container.id;
        return message;
    }

    [Unused]
    public void ReplaceMessage(string channelId, MessageContainer container) =>
        GetChannel(channelId)?.ReplaceMessage(ParseMessage(container));
}
