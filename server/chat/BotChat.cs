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
    static void OnPlayerArrived(Turn turn, PlayerArrived arrived) =>
        turn.RealmTurn.Schedule(turn.Now + FirstConversationDelay, StartConversation);

    /// <summary>Starts a conversation between two bots. In a new channel, it also adds some older ones.</summary>
    [TimerHandler("chat_small_talk")]
    static void StartConversation(Turn realmTurn)
    {
        int people = realmTurn.Server.Sessions.PlayerSessions.Count();
        if (people == 0)
            return;
        var dice = CreateRandom(realmTurn);
        realmTurn.Schedule(
            realmTurn.ServerNow
                + MinConversationInterval
                + dice.NextDouble() * (MaxConversationInterval - MinConversationInterval),
            StartConversation
        );
        var said = realmTurn
            .GetRecords<ChatHistory>()
            .Find(Conversations.GeneralChannel)
            ?.Lines.TakeLast(MinLinesBetweenRepeats)
            .Select(line => line.Phrase?.Key)
            .ToHashSet();
        if (people > 1 && said != null)
            return;
        var fresh = realmTurn.Content.Tables.Chat.Gossip.FindAll(talk =>
            talk.When == BotConversationTrigger.Idle && said?.Contains(talk.Lines[0]) != true
        );
        var neighbours = realmTurn.GetNeighbours();
        if (fresh.Count == 0 || neighbours.Count < 2)
            return;
        int[] minutesAgo = said == null ? [95, 52, 11, 0] : [0];
        dice.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(fresh));
        foreach (var (talk, ago) in fresh.Zip(minutesAgo))
            AddConversation(realmTurn, talk, ago, dice, neighbours);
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
    /// Schedules a bot's answer to a player's message. In a private channel, there is always one. Elsewhere, the
    /// message must contain a known word, and in the general channel, the player must be the only one online.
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
            { Type: ChannelTypes.Clan } => [.. turn.GetClanMemberTurns().Select(mate => mate.Account.Id)],
            { Id: Conversations.GeneralChannel } when turn.Server.Sessions.PlayerSessions.Count() == 1 =>
                turn.GetNeighbours(),
            _ => [],
        };
        listeners.RemoveAll(listener => !turn.ForPlayer(listener).Account.IsBot);
        if (listeners.Count == 0)
            return;
        var dice = CreateRandom(turn);
        int writer = PickRandom(listeners, dice);

        var words = Regex.Matches(sent.Text.ToLower(turn.Texts.Culture), @"\w+").Select(word => word.Value).ToHashSet();
        var gossip = turn.Content.Tables.Chat.Gossip;
        var answers = gossip.FindAll(talk =>
            talk.Words != null && turn.Texts[talk.Words].Split(' ').Any(words.Contains)
        );
        // In "Hello, where do I find wood?", only the question needs an answer.
        if (answers.Exists(talk => talk.When == BotConversationTrigger.Asked))
            answers.RemoveAll(talk => talk.When == BotConversationTrigger.Greeted);
        if (answers.Count == 0 && isPrivate)
            answers = gossip.FindAll(talk => talk.When == BotConversationTrigger.Puzzled);
        if (answers.Count > 0)
            ScheduleReply(turn, writer, sent.Channel.Id, PickRandom(answers, dice), dice);
    }

    [EventHandler]
    static void Congratulate(Turn turn, LevelReached reached)
    {
        if (!turn.Server.Sessions.IsPlaying(turn.Account.Id))
            return;
        var dice = CreateRandom(turn);
        var wishes = turn.Content.Tables.Chat.Gossip.FindAll(talk => talk.When == BotConversationTrigger.Proud);
        if (wishes.Count > 0)
            ScheduleReply(
                turn,
                PickRandom(turn.GetNeighbours(), dice),
                Conversations.GeneralChannel,
                PickRandom(wishes, dice),
                dice
            );
    }

    /// <summary>A bot welcomes a new player in his clan, or introduces himself in a player's clan.</summary>
    [EventHandler]
    static void Welcome(Turn turn, ClanJoined joined)
    {
        bool isBot = turn.Account.IsBot;
        var others = turn.GetClanMemberTurns()
            .Where(mate => mate != turn && mate.Account.IsBot != isBot)
            .Select(mate => mate.Account.Id)
            .ToList();
        if (others.Count == 0)
            return;
        var dice = CreateRandom(turn);
        var (writer, listener) = isBot
            ? (turn, turn.ForPlayer(others[0]))
            : (turn.ForPlayer(PickRandom(others, dice)), turn);
        var words = turn.Content.Tables.Chat.Gossip.FindAll(talk =>
            talk.When == (isBot ? BotConversationTrigger.Newcomer : BotConversationTrigger.Welcome)
        );
        if (words.Count > 0)
            ScheduleReply(listener, writer.Account.Id, turn.GetClan().Channel, PickRandom(words, dice), dice);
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
