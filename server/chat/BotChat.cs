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
    const int LinesToForget = 30;

    static readonly TimeSpan Second = TimeSpan.FromSeconds(1);
    static readonly TimeSpan FirstPause = Second * 20;
    static readonly TimeSpan ShortestPause = Second * 150;
    static readonly TimeSpan LongestPause = Second * 420;

    /// <summary>Random numbers for the chat alone, so that it does not change the random rewards of the game.</summary>
    static Random CreateRandom(Turn turn) => new(turn.UnixNow ^ turn.Player);

    [EventHandler]
    static void OnPlayerArrived(Turn turn, PlayerArrived arrived) =>
        turn.Realm.Schedule(turn.Now + FirstPause, StartConversation);

    /// <summary>Starts a conversation between two bots. In a new channel, it also adds some older ones.</summary>
    [TimerHandler("chat_small_talk")]
    static void StartConversation(Turn realm)
    {
        int people = realm.Server.Sessions.PlayerSessions.Count();
        if (people == 0)
            return;
        var dice = CreateRandom(realm);
        realm.Schedule(
            realm.ServerNow + ShortestPause + dice.NextDouble() * (LongestPause - ShortestPause),
            StartConversation
        );
        var said = realm
            .GetRecords<ChatHistory>()
            .Find(Conversations.GeneralChannel)
            ?.Lines.TakeLast(LinesToForget)
            .Select(line => line.Phrase?.Key)
            .ToHashSet();
        if (people > 1 && said != null)
            return;
        var fresh = realm.Content.Rules.Chat.Gossip.FindAll(talk =>
            talk.When == GossipOccasion.Idle && said?.Contains(talk.Lines[0]) != true
        );
        var neighbours = realm.GetNeighbours();
        if (fresh.Count == 0 || neighbours.Count < 2)
            return;
        int[] minutesAgo = said == null ? [95, 52, 11, 0] : [0];
        dice.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(fresh));
        foreach (var (talk, ago) in fresh.Zip(minutesAgo))
            PlayConversation(realm, talk, ago, dice, neighbours);
    }

    static void PlayConversation(Turn realm, Gossip talk, int minutesAgo, Random dice, List<int> neighbours)
    {
        int one = neighbours[dice.Next(neighbours.Count)];
        int other;
        do other = neighbours[dice.Next(neighbours.Count)];
        while (other == one);
        var time = realm.Now + Second;
        foreach (var (index, line) in talk.Lines.Index())
        {
            int writer = index % 2 == 0 ? one : other;
            if (minutesAgo == 0)
            {
                realm.ForPlayer(writer).Schedule(time, SendScheduledLine, $"{Conversations.GeneralChannel} {line}");
                time += Second * dice.Next(MinTypingSeconds, MaxTypingSeconds);
            }
            else
                realm.AddMessage(
                    Conversations.GeneralChannel,
                    new()
                    {
                        Writer = writer,
                        Phrase = new() { Key = line },
                        Time = realm.UnixNow - 60 * minutesAgo + index * MaxTypingSeconds,
                    }
                );
        }
    }

    /// <param name="subject">The channel and the key of the line, and the id of the addressed player, if any.</param>
    [TimerHandler("chat_line")]
    static void SendScheduledLine(Turn turn, string subject)
    {
        var (channel, key, listener) = subject.Split(' ') switch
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
            { Type: ChannelTypes.Clan } => [.. turn.GetClanMembers().Select(mate => mate.Account.Id)],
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
        var gossip = turn.Content.Rules.Chat.Gossip;
        var answers = gossip.FindAll(talk =>
            talk.Words != null && turn.Texts[talk.Words].Split(' ').Any(words.Contains)
        );
        // In "Hello, where do I find wood?", only the question needs an answer.
        if (answers.Exists(talk => talk.When == GossipOccasion.Asked))
            answers.RemoveAll(talk => talk.When == GossipOccasion.Greeted);
        if (answers.Count == 0 && isPrivate)
            answers = gossip.FindAll(talk => talk.When == GossipOccasion.Puzzled);
        if (answers.Count > 0)
            ScheduleReply(turn, writer, sent.Channel.Id, PickRandom(answers, dice), dice);
    }

    [EventHandler]
    static void Congratulate(Turn turn, LevelReached reached)
    {
        if (!turn.Server.Sessions.IsPlaying(turn.Account.Id))
            return;
        var dice = CreateRandom(turn);
        var wishes = turn.Content.Rules.Chat.Gossip.FindAll(talk => talk.When == GossipOccasion.Proud);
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
        var others = turn.GetClanMembers()
            .Where(mate => mate != turn && mate.Account.IsBot != isBot)
            .Select(mate => mate.Account.Id)
            .ToList();
        if (others.Count == 0)
            return;
        var dice = CreateRandom(turn);
        var (writer, listener) = isBot
            ? (turn, turn.ForPlayer(others[0]))
            : (turn.ForPlayer(PickRandom(others, dice)), turn);
        var words = turn.Content.Rules.Chat.Gossip.FindAll(talk =>
            talk.When == (isBot ? GossipOccasion.Newcomer : GossipOccasion.Welcome)
        );
        if (words.Count > 0)
            ScheduleReply(listener, writer.Account.Id, turn.GetClan().Channel, PickRandom(words, dice), dice);
    }

    static void ScheduleReply(Turn turn, int writer, string channel, Gossip answer, Random dice) =>
        turn.ForPlayer(writer)
            .Schedule(
                turn.Now + Second * dice.Next(MinTypingSeconds, MaxTypingSeconds),
                SendScheduledLine,
                $"{channel} {answer.Lines[0]} {turn.Account.Id}"
            );

    static T PickRandom<T>(List<T> items, Random dice) => items[dice.Next(items.Count)];
}
