namespace Korvo.LocalServer;

/// <summary>The members of the chat channels and their messages.</summary>
public static class Conversations
{
    /// <summary>The channel for all players. A message that names no channel is sent there.</summary>
    internal const string GeneralChannel = "general";
    internal const string ModeratorChannel = "moderators";

    /// <summary>
    /// The maximum for each player. If he opens another channel, the one that was unused for the longest time is
    /// closed.
    /// </summary>
    const int MaxPrivateChannels = 30;

    /// <summary>The time that each message adds to <see cref="ChatRecord.BusyUntil"/>.</summary>
    static readonly TimeSpan TimePerMessage = TimeSpan.FromSeconds(2);

    /// <summary>How far <see cref="ChatRecord.BusyUntil"/> can be ahead of the time. Allows short bursts.</summary>
    static readonly TimeSpan MaxBacklog = TimeSpan.FromSeconds(12);

    // ---- channels ----

    /// <summary>All channels that the player can read.</summary>
    public static List<ChatChannel> GetChannels(this Turn turn) =>
        [.. turn.Server.Handlers.ChannelProviders.SelectMany(open => open(turn))];

    internal static ChatChannel GetChannel(this Turn turn, string id) =>
        turn.GetChannels().Find(channel => channel.Id == id) ?? throw new Refusal("error_no_channel");

    /// <summary>The id of the private channel of two players, in any order.</summary>
    internal static string GetPrivateChannelId(int one, int other) =>
        $"private_{Math.Min(one, other)}:{Math.Max(one, other)}";

    [ChannelProvider]
    static IEnumerable<ChatChannel> GetPublicChannels(Turn turn) =>
        turn
            .Content.Tables.Chat.Channels.Where(channel =>
                channel.Language == null || channel.Language == turn.Account.Chat.Language
            )
            .Select(channel => new ChatChannel(channel.Id, ChannelTypes.PublicChannel)
            {
                MinSecondsBetweenMessages = channel.Pause,
            });

    /// <summary>
    /// Leaves out deleted players. They can still be in the list of somebody who was not in theirs, for example because
    /// nobody has written anything.
    /// </summary>
    [ChannelProvider]
    static IEnumerable<ChatChannel> GetPrivateChannels(Turn turn) =>
        from partner in turn.Account.Chat.Partners
        where turn.Server.Accounts.GetKind(partner) != AccountKind.Deleted
        select new ChatChannel(GetPrivateChannelId(turn.Account.Id, partner), ChannelTypes.Private)
        {
            Participants = [turn.Account.Id, partner],
        };

    [ChannelProvider]
    static IEnumerable<ChatChannel> GetModeratorChannels(Turn turn) =>
        turn.Account.Chat.IsModerator ? [new(ModeratorChannel, ChannelTypes.Moderator)] : [];

    /// <summary>Opens the player's private channel with another player, or makes it the latest in the list.</summary>
    internal static void OpenPrivateChannel(this Turn turn, int partnerId)
    {
        var partners = turn.Account.Chat.Partners;
        bool isLatest = partners.Count > 0 && partners[^1] == partnerId;
        if (isLatest)
            return;

        bool wasOpen = partners.Remove(partnerId);
        partners.Add(partnerId);
        if (partners.Count > MaxPrivateChannels)
            partners.RemoveAt(0);
        if (!wasOpen)
            turn.Refresh(RemoteEventName.chat_list);
    }

    [View(RemoteEventName.chat_list)]
    static ChatChannelsResponse CreateChannelList(Turn turn)
    {
        var settings = turn.Account.Chat;
        bool isMuted = settings.SilencedUntil > turn.Now;
        return new()
        {
            ChatRules = new()
            {
                IsCanWrite = !isMuted,
                IsCanCreatePrivateChannel = !isMuted,
                IsCanRemoveMessage = settings.IsModerator,
                IsCanBanUser = settings.IsModerator,
            },
            ActiveChannels =
            [
                .. turn.GetChannels()
                    .Select(channel => new ChatChannelDto
                    {
                        Id = channel.Id,
                        ChannelType = channel.Type,
                        MessageTimeout = channel.MinSecondsBetweenMessages,
                        ClanShortInfo = channel.Clan,
                        PlayerInfos = Array.ConvertAll(
                            channel.Participants,
                            player => CreatePlayerInfo(turn, turn.ForPlayer(player))
                        ),
                    }),
            ],
        };
    }

    internal static PlayerInfo CreatePlayerInfo(Turn turn, Turn participant) =>
        new()
        {
            LoginId = participant.Account.Id,
            Name = participant.Account.Info.Name,
            Avatar = participant.Account.Info.Avatar,
            Frame = participant.Account.Info.Frame,
            ClanShortInfo = participant.FindClan()?.CreateShortInfo(turn),
        };

    // ---- messages ----

    /// <summary>
    /// Sends a message of this player to all online members of a channel. Throws a <see cref="Refusal"/> if he is
    /// muted, blocked by the other player, or too fast.
    /// </summary>
    /// <param name="line">The message. Its text must have been checked.</param>
    internal static void SendMessage(this Turn turn, string channelId, ChatLine line)
    {
        var channel = turn.GetChannel(channelId);
        var settings = turn.Account.Chat;
        bool isMuted = settings.SilencedUntil > turn.Now;
        turn.Require(!isMuted, "error_chat_silenced");

        // The client makes the player wait between messages. The server only prevents floods, so it allows a few in a
        // row.
        var start = settings.BusyUntil > turn.Now ? settings.BusyUntil : turn.Now;
        var busyUntil = start + TimePerMessage;
        turn.Require(busyUntil <= turn.Now + MaxBacklog, "error_chat_too_fast");
        settings.BusyUntil = busyUntil;

        // Only private channels have participants. The other one may have closed the channel, or may not have it yet.
        foreach (int partnerId in channel.Participants.Where(participant => participant != turn.Account.Id))
        {
            var partner = turn.ForPlayer(partnerId);
            turn.Require(!partner.HasBlocked(turn.Account.Id), "error_chat_blocked");
            turn.OpenPrivateChannel(partnerId);
            partner.OpenPrivateChannel(turn.Account.Id);
        }

        line.Writer = turn.Account.Id;
        line.Time = turn.UnixNow;
        line.Type = settings.IsModerator ? MessageType.MODERATOR : MessageType.USER;
        turn.AddMessage(channel.Id, line);
        turn.Publish(new ChatMessageSent(channel, line.Text));
    }

    internal static void AddMessage(this Turn turn, string channelId, ChatLine line)
    {
        var histories = turn.GetRecords<ChatHistory>();
        var history = histories.Find(channelId) ?? histories.Add(new() { Id = channelId });
        line.Number = ++history.LastNumber;
        history.Lines.Add(line);
        if (history.Lines.Count > ChatHistory.MaxLines)
            history.Lines.RemoveAt(0);

        foreach (var reader in turn.GetOnlineMembers(channelId))
        {
            if (!reader.HasBlocked(line.Writer))
                reader.Push(RemoteEventName.chat, reader.CreateMessageData(channelId, line));
        }
    }

    /// <summary>The online players who are in a channel.</summary>
    internal static IEnumerable<Turn> GetOnlineMembers(this Turn turn, string channelId) =>
        turn.GetOnlinePlayers().Where(other => other.GetChannels().Exists(one => one.Id == channelId));

    static IEnumerable<Turn> GetOnlinePlayers(this Turn turn) =>
        turn.Server.Sessions.PlayerSessions.Select(session => turn.ForPlayer(session.Key.Player));

    /// <summary>Creates a message as this player sees it: phrases of bots are in his language.</summary>
    internal static ReceivedChatMessageData CreateMessageData(this Turn turn, string channelId, ChatLine line)
    {
        var writer = turn.ForPlayer(line.Writer);
        var info = writer.Account.Info;
        return new()
        {
            Id = $"{line.Number}",
            Time = line.Time,
            MessageType = line.Type,
            Channel = channelId,
            Owner = line.Writer,
            Name = info.Name,
            Icon = info.Avatar,
            Border = info.Frame,
            ClanHeraldic = writer.FindClan()?.Crest,
            Message = line.Text ?? line.Phrase?.Translate(turn.Texts),
        };
    }

    /// <summary>
    /// Sends the bots' messages again in the player's new language. The client replaces messages that it already has.
    /// </summary>
    internal static void SendTranslatedBotMessages(this Turn turn)
    {
        foreach (var channel in turn.GetChannels())
        {
            foreach (var line in turn.GetRecords<ChatHistory>().Find(channel.Id)?.Lines ?? [])
            {
                if (turn.ForPlayer(line.Writer).Account.IsBot && !turn.HasBlocked(line.Writer))
                    turn.Push(RemoteEventName.chat, turn.CreateMessageData(channel.Id, line));
            }
        }
    }

    /// <summary>
    /// Refreshes the channel lists of the player's chat partners, because private channels show his name.
    /// </summary>
    [EventHandler]
    static void OnAppearanceChanged(Turn turn, AppearanceChanged changed)
    {
        foreach (var other in turn.GetOnlinePlayers())
        {
            if (other.Account.Chat.Partners.Contains(turn.Account.Id))
                other.Refresh(RemoteEventName.chat_list);
        }
    }

    /// <summary>Deletes the player's private channels, and his messages in all other channels.</summary>
    [EventHandler]
    static void OnAccountDeleted(Turn turn, AccountDeleted deleted)
    {
        int deletedPlayer = turn.Account.Id;
        var histories = turn.GetRecords<ChatHistory>();
        foreach (int partner in turn.Account.Chat.Partners)
        {
            var other = turn.ForPlayer(partner);
            if (other.Account.Chat.Partners.Remove(deletedPlayer))
                other.Refresh(RemoteEventName.chat_list);

            var history = histories.Find(GetPrivateChannelId(deletedPlayer, partner));
            if (history != null)
                histories.Remove(history);
        }

        // Does not use the player's own channels, because he may have left his clan already.
        foreach (var history in histories.GetAll())
            history.Lines.RemoveAll(line => line.Writer == deletedPlayer);
    }
}

/// <summary>A player or bot has sent a chat message.</summary>
/// <param name="Text">The text as the player wrote it; null for a phrase of a bot.</param>
public sealed record ChatMessageSent(ChatChannel Channel, string? Text) : DomainEvent;
