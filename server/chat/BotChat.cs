namespace Korvo.LocalServer;

using System.Text.RegularExpressions;

/// <summary>
/// The chat messages of the neighbours (bots), so that the chat is alive for a single player. Now and then, two of them
/// talk in the general channel. They also answer players and congratulate them on a new level. While several people
/// play, they start no conversations.
/// </summary>
static class BotChat
{
    const int MinTypingSeconds = 4;

    const int MaxTypingSeconds = 10;

    /// <summary>How many other messages must follow before a bot repeats a line.</summary>
    const int MinLinesBetweenRepeats = 30;

    static readonly TimeSpan Second = TimeSpan.FromSeconds(1);
    static readonly TimeSpan FirstConversationDelay = Second * 20;
    static readonly TimeSpan MinConversationInterval = Second * 150;
    static readonly TimeSpan MaxConversationInterval = Second * 420;

    /// <summary>Random numbers for the chat alone, so that it does not change the random rewards of the game.</summary>
    static Random CreateRandom(Turn turn) => new(turn.UnixNow ^ turn.Player);

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) =>
        turn.RealmTurn.Schedule(turn.Now + FirstConversationDelay, StartConversation);

    /// <summary>Starts a conversation between two bots. If the channel is new, also adds older conversations.</summary>
    [TimerHandler("chat_small_talk")]
    static void StartConversation(Turn realmTurn)
    {
        int playerCount = realmTurn.Server.Sessions.PlayerSessions.Count();
        if (playerCount == 0)
            return;
        var random = CreateRandom(realmTurn);
        realmTurn.Schedule(
            realmTurn.ServerNow
                + MinConversationInterval
                + random.NextDouble() * (MaxConversationInterval - MinConversationInterval),
            StartConversation
        );
        var recentLines = realmTurn
            .GetRecords<ChatHistory>()
            .Find(Conversations.GeneralChannel)
            ?.Lines.TakeLast(MinLinesBetweenRepeats)
            .Select(line => line.Phrase?.Key)
            .ToHashSet();
        if (playerCount > 1 && recentLines != null)
            return;
        var newConversations = realmTurn.Content.Tables.Chat.Gossip.FindAll(conversation =>
            conversation.When == BotConversationTrigger.Idle && recentLines?.Contains(conversation.Lines[0]) != true
        );
        var neighbours = realmTurn.GetNeighbours();
        if (newConversations.Count == 0 || neighbours.Count < 2)
            return;
        int[] minutesAgo = recentLines == null ? [95, 52, 11, 0] : [0];
        random.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(newConversations));
        foreach (var (conversation, ago) in newConversations.Zip(minutesAgo))
            AddConversation(realmTurn, conversation, ago, random, neighbours);
    }

    static void AddConversation(
        Turn realmTurn,
        BotConversation conversation,
        int minutesAgo,
        Random random,
        List<int> neighbours
    )
    {
        int one = neighbours[random.Next(neighbours.Count)];
        int other;
        do other = neighbours[random.Next(neighbours.Count)];
        while (other == one);
        var time = realmTurn.Now + Second;
        foreach (var (index, line) in conversation.Lines.Index())
        {
            int writer = index % 2 == 0 ? one : other;
            if (minutesAgo == 0)
            {
                realmTurn.ForPlayer(writer).Schedule(time, SendScheduledLine, $"{Conversations.GeneralChannel} {line}");
                time += Second * random.Next(MinTypingSeconds, MaxTypingSeconds);
            }
            else
                realmTurn.AddMessage(
                    Conversations.GeneralChannel,
                    new()
                    {
                        Writer = writer,
                        Phrase = new() { Key = line },
                        Time = realmTurn.UnixNow - 60 * minutesAgo + index * MaxTypingSeconds,
                    }
                );
        }
    }

    /// <param name="lineData">The channel and the key of the line, and the id of the addressed player, if any.</param>
    [TimerHandler("chat_line")]
    static void SendScheduledLine(Turn turn, string lineData)
    {
        var (channel, key, listener) = lineData.Split(' ') switch
        {
            [var a, var b, var c] => (a, b, int.Parse(c)),
            var words => (words[0], words[1], 0),
        };
        var phrase = new Phrase { Key = key };
        if (listener != 0)
            phrase.Words = [turn.ForPlayer(listener).Account.Info.Name, turn.ForPlayer(listener).Account.Level];
        turn.SendMessage(channel, new() { Phrase = phrase });
    }

    /// <summary>
    /// Schedules a bot's answer to a player's message. In a private channel, bots always answer. Elsewhere, the message
    /// must contain a known word. In the general channel, the player must also be the only one online.
    /// </summary>
    [EventHandler]
    static void OnMessageSent(Turn turn, ChatMessageSent sent)
    {
        if (turn.Account.IsBot || sent.Text == null)
            return;
        bool isPrivate = sent.Channel.Type == ChannelTypes.Private;
        List<int> listeners = sent.Channel switch
        {
            { Type: ChannelTypes.Private } => [.. sent.Channel.Participants],
            { Type: ChannelTypes.Clan } => [.. turn.GetClanMembers().Select(member => member.Account.Id)],
            { Id: Conversations.GeneralChannel } when turn.Server.Sessions.PlayerSessions.Count() == 1 =>
                turn.GetNeighbours(),
            _ => [],
        };
        listeners.RemoveAll(listener => !turn.ForPlayer(listener).Account.IsBot);
        if (listeners.Count == 0)
            return;
        var random = CreateRandom(turn);
        int writer = PickRandom(listeners, random);

        var words = Regex.Matches(sent.Text.ToLower(turn.Texts.Culture), @"\w+").Select(word => word.Value).ToHashSet();
        var conversations = turn.Content.Tables.Chat.Gossip;
        var answers = conversations.FindAll(conversation =>
            conversation.Words != null && turn.Texts[conversation.Words].Split(' ').Any(words.Contains)
        );
        // In "Hello, where do I find wood?", only the question needs an answer.
        if (answers.Exists(conversation => conversation.When == BotConversationTrigger.Asked))
            answers.RemoveAll(conversation => conversation.When == BotConversationTrigger.Greeted);
        if (answers.Count == 0 && isPrivate)
            answers = conversations.FindAll(conversation => conversation.When == BotConversationTrigger.Puzzled);
        if (answers.Count > 0)
            ScheduleReply(turn, writer, sent.Channel.Id, PickRandom(answers, random), random);
    }

    [EventHandler]
    static void Congratulate(Turn turn, LevelReached reached)
    {
        if (!turn.Server.Sessions.IsPlaying(turn.Account.Id))
            return;
        var random = CreateRandom(turn);
        var wishes = turn.Content.Tables.Chat.Gossip.FindAll(conversation =>
            conversation.When == BotConversationTrigger.Proud
        );
        if (wishes.Count > 0)
            ScheduleReply(
                turn,
                PickRandom(turn.GetNeighbours(), random),
                Conversations.GeneralChannel,
                PickRandom(wishes, random),
                random
            );
    }

    /// <summary>A bot welcomes a new player in his clan, or introduces himself in a player's clan.</summary>
    [EventHandler]
    static void Welcome(Turn turn, ClanJoined joined)
    {
        bool isBot = turn.Account.IsBot;
        var others = turn.GetClanMembers()
            .Where(member => member != turn && member.Account.IsBot != isBot)
            .Select(member => member.Account.Id)
            .ToList();
        if (others.Count == 0)
            return;
        var random = CreateRandom(turn);
        var (writer, listener) = isBot
            ? (turn, turn.ForPlayer(others[0]))
            : (turn.ForPlayer(PickRandom(others, random)), turn);
        var words = turn.Content.Tables.Chat.Gossip.FindAll(conversation =>
            conversation.When == (isBot ? BotConversationTrigger.Newcomer : BotConversationTrigger.Welcome)
        );
        if (words.Count > 0)
            ScheduleReply(listener, writer.Account.Id, turn.GetClan().Channel, PickRandom(words, random), random);
    }

    static void ScheduleReply(Turn turn, int writerId, string channelId, BotConversation answer, Random random) =>
        turn.ForPlayer(writerId)
            .Schedule(
                turn.Now + Second * random.Next(MinTypingSeconds, MaxTypingSeconds),
                SendScheduledLine,
                $"{channelId} {answer.Lines[0]} {turn.Account.Id}"
            );

    static T PickRandom<T>(List<T> items, Random random) => items[random.Next(items.Count)];
}
