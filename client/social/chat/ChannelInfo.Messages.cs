namespace Korvo.Social;

using Korvo.Remote;
using Korvo.Tools;

public sealed partial class ChannelInfo
{
    /// <summary>
    /// The next id for a message that the channel itself adds. These ids are negative, and those of all other messages
    /// are not.
    /// </summary>
    int _messageIdGenerator = -1;

    public event Action<BaseChatMessage> OnMessageReceived;
    public event Action<int, BaseChatMessage> OnMessageReplaced;
    public event Action<ChannelTypes, NewMessagesState> OnNewStatusUpdated;

    /// <summary>
    /// How many messages remain when old ones are removed. It must be higher than the number of messages that the
    /// server sends after a reconnect. Otherwise, removed messages would be added again, below the newer ones.
    /// </summary>
    const int MessagesAfterCleanup = 300;
    const int MaxMessages = 500;

    /// <summary>
    /// Whether the player is reading the channel. No old messages are removed during this time, because the list would
    /// move.
    /// </summary>
    public bool IsBeingRead;

    /// <summary>The messages in the order of display, including the greeting and the dates.</summary>
    public List<BaseChatMessage> ReceivedMessages { get; } = [];

    public NewMessagesState NewMessageState { get; private set; }

    /// <summary>The number of unread messages, including those of muted players.</summary>
    public int NewMessagesCount { get; private set; }

    /// <summary>Whether a player who is not muted has written an unread message.</summary>
    public bool IsHaveNewMessages => NewMessageState == NewMessagesState.HaveNonMutesNewMessages;
    public bool IsChannelEmpty => ReceivedMessages.Count == 0;

    [Unused]
    public bool IsChannelHaveNewMessages() => ReceivedMessages.Exists(message => !message.IsViewed);

    public int GetNewMessageId() => _messageIdGenerator--;

    /// <summary>Whether the channel contains a message with this <see cref="BaseChatMessage.Id"/>.</summary>
    public bool IsMessageCreated(int id) => ReceivedMessages.Exists(message => message.Id == id);

    public BaseChatMessage GetMessageByServerId(string serverId) =>
        ReceivedMessages.Find(message => message.ServerId == serverId);

    public BaseChatMessage GetLastMessage() => ReceivedMessages.LastOrDefault();

    public int GetLastMessageIndex() => Math.Max(ReceivedMessages.Count - 1, 0);

    [Unused]
    public int GetLastMessageId() => GetLastMessage()?.Id ?? -1;

    /// <summary>
    /// Returns the newest message that the player has seen, or the first one after it. If there is neither, the message
    /// is null and the index is the number of messages.
    /// </summary>
    [Unused]
    public void LastMessageIndexByDate(out int index, out BaseChatMessage message)
    {
        // The messages are sorted by time, the oldest first.
        index = ReceivedMessages.FindIndex(received => received.TimeStamp >= _lastMessageTime);
        if (index < 0)
            index = ReceivedMessages.Count;
        message = ReceivedMessages.ElementAtOrDefault(index);
    }

    // ---- new messages ----

    /// <param name="messages">Sorted by time, the oldest first.</param>
    public void ReceiveMessages(List<BaseChatMessage> messages)
    {
        var newMessages = new List<BaseChatMessage>();
        foreach (var message in messages)
        {
            bool isKnown = ReplaceIfKnown(message);
            if (!isKnown)
                newMessages.Add(message);
        }
        AddDateMessages(newMessages);

        foreach (var message in newMessages)
        {
            if (message is GreetingsMessage)
                message.Id = GetNewMessageId(); // Dates already have an id.
            if (IsMessageCreated(message.Id))
                continue; // ReplaceIfKnown only recognises messages with a server id.

            InitializeMessage(message);
            ReceivedMessages.Add(message);
            UpdateSameOwnerMode(ReceivedMessages.Count - 1);
            OnMessageReceived?.Invoke(message);
            CalculateResultNewStatus();
        }

        if (ReceivedMessages.Count > MaxMessages && !IsBeingRead)
            RemoveOldestMessages();
    }

    /// <summary>
    /// Whether the channel already contains the message. If so, replaces the old one, because the new one may be
    /// translated. Does not restore messages that the player has hidden or a moderator has removed.
    /// </summary>
    bool ReplaceIfKnown(BaseChatMessage message)
    {
        if (message.ServerId == null)
            return false;
        var old = GetMessageByServerId(message.ServerId);
        if (old == null)
            return false;

        bool isHiddenOrRemoved = old is not BaseUserChatMessage;
        if (!isHiddenOrRemoved)
        {
            message.Id = old.Id;
            ReplaceMessage(message);
        }
        return true;
    }

    void RemoveOldestMessages()
    {
        int oldCount = ReceivedMessages.Count - MessagesAfterCleanup;
        foreach (var message in ReceivedMessages.Take(oldCount))
            (message as IDisposable)?.Dispose();
        ReceivedMessages.RemoveRange(0, oldCount);

        if (ReceivedMessages[0] is not DateChatMessage)
        {
            var date = CreateDateMessage(ReceivedMessages[0]);
            InitializeMessage(date);
            ReceivedMessages.Insert(0, date);
        }
        UpdateSameOwnerMode(1); // The first message below the date needs a name.
        IsLastPositionInitiated = false; // The saved scroll position may be invalid now.
        CalculateResultNewStatus(); // The removed messages may have been unread.
    }

    void InitializeMessage(BaseChatMessage message)
    {
        message.SetMuteGetter(IsMessageMuted, SutMuteStatusForOwner);
        message.SetChannelInfo(Id, ChannelType);
        message.SetGameMessenger(gameMessenger);
    }

    /// <summary>
    /// Sets whether the message is shown without a name, because the previous one is by the same player.
    /// </summary>
    void UpdateSameOwnerMode(int index)
    {
        var message = ReceivedMessages[index];
        var previous = index > 0 ? ReceivedMessages[index - 1] as BaseUserChatMessage : null;
        message.SetSameOwnerMode(previous?.GetOwnerId() == message.GetOwnerId());
    }

    /// <summary>Inserts a date before the first new message of each day. Greetings have no time.</summary>
    void AddDateMessages(List<BaseChatMessage> messages)
    {
        var lastDate = ReceivedMessages.FindLast(message => message is DateChatMessage);
        int day = lastDate == null ? -1 : GetDay(lastDate);
        for (int i = 0; i < messages.Count; i++)
        {
            var message = messages[i];
            if (message is GreetingsMessage || GetDay(message) == day)
                continue;

            day = GetDay(message);
            messages.Insert(i, CreateDateMessage(message));
            i++; // The message now follows its date.
        }
    }

    /// <summary>The day of the year. The year itself does not count.</summary>
    static int GetDay(BaseChatMessage message) => TimeTools.GetLocalTime(message.TimeStamp).DayOfYear;

    public DateChatMessage CreateDateMessage(BaseChatMessage message) =>
        new() { Id = GetNewMessageId(), TimeStamp = message.TimeStamp };

    /// <summary>Replaces every message that has the id of the new one.</summary>
    public void ReplaceMessage(BaseChatMessage newMessage)
    {
        for (int i = 0; i < ReceivedMessages.Count; i++)
        {
            var old = ReceivedMessages[i];
            if (old.Id != newMessage.Id)
                continue;

            if (old.IsViewed)
                newMessage.MarkMessageAsViewed();
            InitializeMessage(newMessage);
            ReceivedMessages[i] = newMessage;
            UpdateSameOwnerMode(i);
            if (i + 1 < ReceivedMessages.Count)
                UpdateSameOwnerMode(i + 1); // The next message may now need a name.

            (old as IDisposable)?.Dispose();
            OnMessageReplaced?.Invoke(i, newMessage);
        }
    }

    // ---- unread messages ----

    /// <param name="elementsRange">
    /// The indices of the first and the last visible message. The first is ignored, because messages above it are also
    /// marked as seen.
    /// </param>
    public void MarkMessagesAsViewed((int First, int Last) elementsRange)
    {
        int newestTime = _lastMessageTime;
        for (int i = 0; i <= Math.Min(elementsRange.Last, ReceivedMessages.Count - 1); i++)
        {
            ReceivedMessages[i].MarkMessageAsViewed();
            newestTime = Math.Max(newestTime, ReceivedMessages[i].TimeStamp);
        }

        if (newestTime > _lastMessageTime)
            SetLastMessageTime(newestTime);
        CalculateResultNewStatus();
    }

    /// <summary>
    /// Counts the unread messages. Only private channels have any, except those for developers. Dates, greetings and
    /// notices always count as read.
    /// </summary>
    public void CalculateResultNewStatus()
    {
        NewMessageState = NewMessagesState.NoNewMessages;
        NewMessagesCount = 0;

        bool isDevsOnly = allChannelConfigs.GetChanelConfig(ChannelType) is { DevsOnly: true };
        if (IsPrivate && !isDevsOnly)
        {
            foreach (var message in ReceivedMessages)
            {
                if (message.IsViewed)
                    continue;

                NewMessagesCount++;
                bool isMuted = IsMessageMuted(message.GetOwnerId(), isNeedConsiderChannelMute: true);
                var state = isMuted ? NewMessagesState.HaveMutedNewMessages : NewMessagesState.HaveNonMutesNewMessages;
                if (state > NewMessageState)
                    NewMessageState = state;
            }
        }

        OnNewStatusUpdated?.Invoke(ChannelType, NewMessageState);
    }
}
