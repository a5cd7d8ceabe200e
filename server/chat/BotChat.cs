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
            return; // the next sign-in sets this timer again

        var random = CreateRandom(realmTurn);
        var interval =
            MinConversationInterval + random.NextDouble() * (MaxConversationInterval - MinConversationInterval);
        realmTurn.Schedule(realmTurn.ServerNow + interval, StartConversation);

        var history = realmTurn.GetRecords<ChatHistory>().Find(Conversations.GeneralChannel);
        bool isNewChannel = history == null;
        // The bots only keep the chat alive for a single player.
        if (playerCount > 1 && !isNewChannel)
            return;

        var recentLines = (history?.Lines ?? [])
            .TakeLast(MinLinesBetweenRepeats)
            .Select(line => line.Phrase?.Key)
            .ToHashSet();
        var conversations = realmTurn
            .Content.Tables.Chat.Gossip.Where(conversation =>
                conversation.When == BotConversationTrigger.Idle && !recentLines.Contains(conversation.Lines[0])
            )
            .ToArray();
        var neighbours = realmTurn.GetNeighbours();
        if (conversations.Length == 0 || neighbours.Count < 2)
            return;

        random.Shuffle(conversations);
        int[] minutesAgo = isNewChannel ? [95, 52, 11, 0] : [0];
        foreach (var (conversation, ago) in conversations.Zip(minutesAgo))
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
        int first = PickRandom(neighbours, random);
        int second;
        do
        {
            second = PickRandom(neighbours, random);
        } while (second == first);

        var time = realmTurn.Now + Second;
        foreach (var (index, line) in conversation.Lines.Index())
        {
            int writer = index % 2 == 0 ? first : second;
            if (minutesAgo == 0)
            {
                realmTurn.ForPlayer(writer).Schedule(time, SendScheduledLine, $"{Conversations.GeneralChannel} {line}");
                time += PickTypingTime(random);
            }
            else
            {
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
    }

    /// <param name="lineData">The channel and the key of the line, and the id of the addressed player, if any.</param>
    [TimerHandler("chat_line")]
    static void SendScheduledLine(Turn turn, string lineData)
    {
        string[] parts = lineData.Split(' ');
        string channelId = parts[0];
        var phrase = new Phrase { Key = parts[1] };
        if (parts.Length == 3)
        {
            var listener = turn.ForPlayer(int.Parse(parts[2])).Account;
            phrase.Words = [listener.Info.Name, listener.Level];
        }
        turn.SendMessage(channelId, new() { Phrase = phrase });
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

        List<int> bots = sent.Channel switch
        {
            { Type: ChannelTypes.Private } => [.. sent.Channel.Participants],
            { Type: ChannelTypes.Clan } => [.. turn.GetClanMembers().Select(member => member.Account.Id)],
            { Id: Conversations.GeneralChannel } when turn.Server.Sessions.PlayerSessions.Count() == 1 =>
                turn.GetNeighbours(),
            _ => [],
        };
        bots.RemoveAll(member => !turn.ForPlayer(member).Account.IsBot);
        if (bots.Count == 0)
            return;
        var random = CreateRandom(turn);
        int answeringBot = PickRandom(bots, random);

        var words = Regex.Matches(sent.Text.ToLower(turn.Texts.Culture), @"\w+").Select(word => word.Value).ToHashSet();
        var conversations = turn.Content.Tables.Chat.Gossip;
        var answers = conversations.FindAll(conversation =>
            conversation.Words != null && turn.Texts[conversation.Words].Split(' ').Any(words.Contains)
        );
        // In "Hello, where do I find wood?", only the question needs an answer.
        if (answers.Exists(conversation => conversation.When == BotConversationTrigger.Asked))
            answers.RemoveAll(conversation => conversation.When == BotConversationTrigger.Greeted);
        if (answers.Count == 0 && sent.Channel.Type == ChannelTypes.Private)
            answers = conversations.FindAll(conversation => conversation.When == BotConversationTrigger.Puzzled);

        if (answers.Count > 0)
            ScheduleReply(turn, answeringBot, sent.Channel.Id, PickRandom(answers, random), random);
    }

    /// <summary>When a player has reached a level, a bot congratulates him in the general channel.</summary>
    [EventHandler]
    static void Congratulate(Turn turn, LevelReached reached)
    {
        if (!turn.Server.Sessions.IsConnected(turn.Account.Id))
            return;

        var congratulations = turn.Content.Tables.Chat.Gossip.FindAll(conversation =>
            conversation.When == BotConversationTrigger.Proud
        );
        if (congratulations.Count == 0)
            return;

        var random = CreateRandom(turn);
        int bot = PickRandom(turn.GetNeighbours(), random);
        ScheduleReply(turn, bot, Conversations.GeneralChannel, PickRandom(congratulations, random), random);
    }

    /// <summary>A bot welcomes a new player in his clan, or introduces himself in a player's clan.</summary>
    [EventHandler]
    static void Welcome(Turn turn, ClanJoined joined)
    {
        bool isBot = turn.Account.IsBot;
        var others = turn.GetClanMembers().Where(member => member.Account.IsBot != isBot).ToList();
        if (others.Count == 0)
            return;

        var random = CreateRandom(turn);
        var (bot, player) = isBot ? (turn, others[0]) : (PickRandom(others, random), turn);
        var trigger = isBot ? BotConversationTrigger.Newcomer : BotConversationTrigger.Welcome;
        bot.Schedule(turn.Now + PickTypingTime(random), SendGreeting, $"{trigger} {player.Account.Id}");
    }

    /// <summary>
    /// Sends the greeting that the clan has not read for the longest time. It is chosen only now, because bots who join
    /// together would otherwise choose the same one.
    /// </summary>
    /// <param name="greetingData">The trigger, and the id of the player whom the line names.</param>
    [TimerHandler("clan_greeting")]
    static void SendGreeting(Turn bot, string greetingData)
    {
        string[] parts = greetingData.Split(' ');
        var trigger = Enum.Parse<BotConversationTrigger>(parts[0]);
        var clan = bot.FindClan();
        if (clan == null)
            return; // he has been excluded meanwhile

        var earlierLines = bot.GetRecords<ChatHistory>().Find(clan.Channel)?.Lines ?? [];
        var greeting = bot
            .Content.Tables.Chat.Gossip.Where(conversation => conversation.When == trigger)
            .MinBy(conversation => earlierLines.FindLastIndex(line => line.Phrase?.Key == conversation.Lines[0]));
        if (greeting != null)
            SendScheduledLine(bot, $"{clan.Channel} {greeting.Lines[0]} {parts[1]}");
    }

    /// <summary>Schedules a line of a bot that is addressed to the player of this turn.</summary>
    static void ScheduleReply(Turn turn, int botId, string channelId, BotConversation answer, Random random)
    {
        string onlyLine = answer.Lines[0]; // a conversation only has more if two bots talk
        string lineData = $"{channelId} {onlyLine} {turn.Account.Id}";
        turn.ForPlayer(botId).Schedule(turn.Now + PickTypingTime(random), SendScheduledLine, lineData);
    }

    static TimeSpan PickTypingTime(Random random) => Second * random.Next(MinTypingSeconds, MaxTypingSeconds);

    static T PickRandom<T>(List<T> items, Random random) => items[random.Next(items.Count)];
}
