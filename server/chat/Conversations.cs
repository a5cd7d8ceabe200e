namespace Korvo.LocalServer;

/// <summary>Who is in which channel, and what is said there.</summary>
public static class Conversations
{
    /// <summary>The channel that everybody is in, and that a message without a channel goes to.</summary>
    internal const string Square = "general";
    internal const string Moderators = "moderators";

    /// <summary>A player's own channels beyond these are closed, the longest silent first.</summary>
    const int MostPartners = 30;

    /// <summary>Each message keeps its writer busy for so long.</summary>
    static readonly TimeSpan TimeForOne = TimeSpan.FromSeconds(2);

    /// <summary>Some messages can come at once. Whoever has got so far ahead is refused.</summary>
    static readonly TimeSpan MostAhead = TimeSpan.FromSeconds(12);

    // ---- who is where ----

    /// <summary>All channels that the player is in.</summary>
    public static List<ChatChannel> Channels(this Turn turn) =>
        [.. turn.Server.Rules.Channels.SelectMany(open => open(turn))];

    internal static ChatChannel ChannelCalled(this Turn turn, string id) =>
        turn.Channels().Find(channel => channel.Id == id) ?? throw new Refusal("error_no_channel");

    /// <summary>The id of the channel of two players, whichever of them asks.</summary>
    internal static string IdOfPrivate(int one, int other) => $"private_{Math.Min(one, other)}:{Math.Max(one, other)}";

    [OpensChannels]
    static IEnumerable<ChatChannel> Public(Turn turn) =>
        turn
            .Content.Rules.Chat.Channels.Where(channel =>
                channel.Language == null || channel.Language == turn.Account.Talk.Language
            )
            .Select(channel => new ChatChannel(channel.Id, ChannelTypes.PublicChannel) { Pause = channel.Pause });

    [OpensChannels]
    static IEnumerable<ChatChannel> Private(Turn turn) =>
        turn.Account.Talk.Partners.Select(partner => new ChatChannel(
            IdOfPrivate(turn.Account.Id, partner),
            ChannelTypes.Private
        )
        {
            Talkers = [turn.Account.Id, partner],
        });

    [OpensChannels]
    static IEnumerable<ChatChannel> OfModerators(Turn turn) =>
        turn.Account.Talk.IsModerator ? [new(Moderators, ChannelTypes.Moderator)] : [];

    /// <summary>Opens the player's channel with another, or moves it to the end of the list.</summary>
    internal static void Befriend(this Turn turn, int partner)
    {
        var partners = turn.Account.Talk.Partners;
        if (partners is [.., var last] && last == partner)
            return;
        if (!partners.Remove(partner))
            turn.Refresh(RemoteEventName.chat_list);
        partners.Add(partner);
        if (partners.Count > MostPartners)
            partners.RemoveAt(0);
    }

    [View(RemoteEventName.chat_list)]
    static ChatChannelsResponse Show(Turn turn)
    {
        var own = turn.Account.Talk;
        bool isHeard = own.SilencedUntil <= turn.Now;
        return new()
        {
            ChatRules = new()
            {
                IsCanWrite = isHeard,
                IsCanCreatePrivateChannel = isHeard,
                IsCanRemoveMessage = own.IsModerator,
                IsCanBanUser = own.IsModerator,
            },
            ActiveChannels =
            [
                .. turn.Channels()
                    .Select(channel => new ChatChannelDto
                    {
                        Id = channel.Id,
                        ChannelType = channel.Type,
                        MessageTimeout = channel.Pause,
                        ClanShortInfo = channel.Clan,
                        PlayerInfos = Array.ConvertAll(channel.Talkers, player => Introduce(turn, turn.With(player))),
                    }),
            ],
        };
    }

    internal static PlayerInfo Introduce(Turn turn, Turn talker) =>
        new()
        {
            LoginId = talker.Account.Id,
            Name = talker.Account.Info.Name,
            Avatar = talker.Account.Info.Avatar,
            Frame = talker.Account.Info.Frame,
            ClanShortInfo = talker.Clan()?.ShortInfoFor(turn),
        };

    // ---- what is said ----

    /// <summary>
    /// The player says something in a channel that he is in, and all who are there now hear it. Whoever may not, or
    /// says too much at once, is refused.
    /// </summary>
    /// <param name="line">What he says.</param>
    internal static void Say(this Turn turn, string channelId, ChatLine line)
    {
        var channel = turn.ChannelCalled(channelId);
        var own = turn.Account.Talk;
        turn.Require(own.SilencedUntil <= turn.Now, "error_chat_silenced");
        own.BusyUntil = (own.BusyUntil > turn.Now ? own.BusyUntil : turn.Now) + TimeForOne;
        turn.Require(own.BusyUntil <= turn.Now + MostAhead, "error_chat_too_fast");

        // The other one may have closed the channel, or not know of it yet.
        foreach (int talker in channel.Talkers.Where(talker => talker != turn.Account.Id))
        {
            turn.Require(!turn.With(talker).HasBlocked(turn.Account.Id), "error_chat_blocked");
            turn.Befriend(talker);
            turn.With(talker).Befriend(turn.Account.Id);
        }
        line.Writer = turn.Account.Id;
        line.Time = turn.UnixNow;
        line.Type = own.IsModerator ? MessageType.MODERATOR : MessageType.USER;
        turn.Write(channel.Id, line);
        turn.Announce(new Spoken(channel, line.Text));
    }

    internal static void Write(this Turn turn, string channel, ChatLine line)
    {
        var histories = turn.All<ChatHistory>();
        var history = histories.Find(channel) ?? histories.Add(new() { Id = channel });
        line.Number = ++history.LastNumber;
        history.Lines.Add(line);
        if (history.Lines.Count > ChatHistory.MostLines)
            history.Lines.RemoveAt(0);
        foreach (var listener in turn.ListenersOf(channel))
            if (!listener.HasBlocked(line.Writer))
                listener.Push(RemoteEventName.chat, listener.Show(channel, line));
    }

    /// <summary>Those who play just now and are in a channel.</summary>
    internal static IEnumerable<Turn> ListenersOf(this Turn turn, string channel) =>
        turn.Playing().Where(other => other.Channels().Exists(one => one.Id == channel));

    static IEnumerable<Turn> Playing(this Turn turn) =>
        turn.Server.Sessions.Playing.Select(session => turn.With(session.Seat.Player));

    /// <summary>A line as this player reads it.</summary>
    internal static ReceivedChatMessageData Show(this Turn turn, string channel, ChatLine line)
    {
        var writer = turn.With(line.Writer);
        var info = writer.Account.Info;
        return new()
        {
            Id = $"{line.Number}",
            Time = line.Time,
            MessageType = line.Type,
            Channel = channel,
            Owner = line.Writer,
            Name = info.Name,
            Icon = info.Avatar,
            Border = info.Frame,
            ClanHeraldic = writer.Clan()?.Crest,
            Message = line.Text ?? line.Phrase?.In(turn.Texts),
        };
    }

    /// <summary>Tells the player once more, in the language in which he plays now, what neighbours have said.</summary>
    internal static void RepeatNeighbours(this Turn turn)
    {
        foreach (var channel in turn.Channels())
        foreach (var line in turn.All<ChatHistory>().Find(channel.Id)?.Lines ?? [])
            if (turn.With(line.Writer).Account.IsStandIn && !turn.HasBlocked(line.Writer))
                turn.Push(RemoteEventName.chat, turn.Show(channel.Id, line));
    }

    /// <summary>A private channel bears the name of the other one, who need not know of it yet.</summary>
    [Hears]
    static void Rename(Turn turn, LooksChanged changed)
    {
        foreach (var other in turn.Playing())
            if (other.Account.Talk.Partners.Contains(turn.Account.Id))
                other.Refresh(RemoteEventName.chat_list);
    }

    /// <summary>
    /// Whoever deletes his account leaves nothing that he has said, and his partners lose their channels with him.
    /// </summary>
    [Hears]
    static void Fade(Turn turn, AccountVanished vanished)
    {
        int gone = turn.Account.Id;
        var histories = turn.All<ChatHistory>();
        foreach (int partner in turn.Account.Talk.Partners.ToList())
        {
            var other = turn.With(partner);
            if (other.Account.Talk.Partners.Remove(gone))
                other.Refresh(RemoteEventName.chat_list);
            if (histories.Find(IdOfPrivate(gone, partner)) is { } talk)
                histories.Remove(talk);
        }
        var shared = turn.Channels()
            .Select(channel => channel.Id)
            .Concat(turn.Content.Rules.Chat.Channels.Select(channel => channel.Id))
            .Append(Moderators);
        foreach (string channel in shared.Distinct())
            histories.Find(channel)?.Lines.RemoveAll(line => line.Writer == gone);
    }
}

/// <summary>The player has said something in the chat.</summary>
/// <param name="Text">As he has written it; null for a neighbour's phrase.</param>
public sealed record Spoken(ChatChannel Channel, string? Text) : Happening;
