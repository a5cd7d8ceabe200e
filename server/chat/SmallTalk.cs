namespace Korvo.LocalServer;

using System.Text.RegularExpressions;

/// <summary>
/// What the neighbours say, so that the chat is alive for somebody who plays alone. Now and then two of them talk on
/// the square; they answer who speaks to them, and notice who has reached a level. As soon as several people play, the
/// talking is theirs.
/// </summary>
static class SmallTalk
{
    /// <summary>The fewest seconds that it takes to write a line.</summary>
    const int Quickest = 4;

    /// <summary>The most seconds that it takes to write a line.</summary>
    const int Slowest = 10;

    /// <summary>After so many others, they may say the same again.</summary>
    const int LinesToForget = 30;

    static readonly TimeSpan Second = TimeSpan.FromSeconds(1);
    static readonly TimeSpan FirstPause = Second * 20;
    static readonly TimeSpan ShortestPause = Second * 150;
    static readonly TimeSpan LongestPause = Second * 420;

    /// <summary>
    /// Chatter must not move the dice that decide about rewards. Each moment always has the same ones.
    /// </summary>
    static Random Dice(Turn turn) => new(turn.UnixNow ^ turn.Player);

    [Hears]
    static void Begin(Turn turn, Arrived arrived) => turn.Realm.At(turn.Now + FirstPause, Chat);

    /// <summary>
    /// Lets the neighbours talk. Whoever opens the chat for the first time finds that there has been some talk already.
    /// </summary>
    [Due("chat_small_talk")]
    static void Chat(Turn realm)
    {
        int people = realm.Server.Sessions.Playing.Count();
        if (people == 0)
            return;
        var dice = Dice(realm);
        realm.At(realm.Present + ShortestPause + dice.NextDouble() * (LongestPause - ShortestPause), Chat);
        var said = realm
            .All<ChatHistory>()
            .Find(Conversations.Square)
            ?.Lines.TakeLast(LinesToForget)
            .Select(line => line.Phrase?.Key)
            .ToHashSet();
        if (people > 1 && said != null)
            return;
        var fresh = realm.Content.Rules.Chat.Gossip.FindAll(talk =>
            talk.When == GossipOccasion.Idle && said?.Contains(talk.Lines[0]) != true
        );
        var neighbours = realm.Neighbours();
        if (fresh.Count == 0 || neighbours.Count < 2)
            return;
        int[] minutesAgo = said == null ? [95, 52, 11, 0] : [0];
        dice.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(fresh));
        foreach (var (talk, ago) in fresh.Zip(minutesAgo))
            Converse(realm, talk, ago, dice, neighbours);
    }

    static void Converse(Turn realm, Gossip talk, int minutesAgo, Random dice, List<int> neighbours)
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
                realm.With(writer).At(time, Write, $"{Conversations.Square} {line}");
                time += Second * dice.Next(Quickest, Slowest);
            }
            else
                realm.Write(
                    Conversations.Square,
                    new()
                    {
                        Writer = writer,
                        Phrase = new() { Key = line },
                        Time = realm.UnixNow - 60 * minutesAgo + index * Slowest,
                    }
                );
        }
    }

    /// <param name="subject">The channel, the key of the line, and whom it is said to.</param>
    [Due("chat_line")]
    static void Write(Turn turn, string subject)
    {
        var (channel, key, listener) = subject.Split(' ') switch
        {
            [var a, var b, var c] => (a, b, int.Parse(c)),
            var words => (words[0], words[1], 0),
        };
        var phrase = new Phrase { Key = key };
        if (listener != 0)
            phrase.Words = [turn.With(listener).Account.Info.Name, turn.With(listener).Account.Level];
        turn.Say(channel, new() { Phrase = phrase });
    }

    /// <summary>
    /// In their own channel a neighbour always answers. On the square and in a clan they do only if they have
    /// understood him, and on the square only to one who is alone.
    /// </summary>
    [Hears]
    static void Answer(Turn turn, Spoken spoken)
    {
        if (turn.Account.IsStandIn || spoken.Text == null)
            return;
        bool isPrivate = spoken.Channel.Type == ChannelTypes.Private;
        List<int> listeners = spoken.Channel switch
        {
            { Type: ChannelTypes.Private } => [.. spoken.Channel.Talkers],
            { Type: ChannelTypes.Clan } => [.. turn.Clanmates().Select(mate => mate.Account.Id)],
            { Id: Conversations.Square } when turn.Server.Sessions.Playing.Count() == 1 => turn.Neighbours(),
            _ => [],
        };
        listeners.RemoveAll(listener => !turn.With(listener).Account.IsStandIn);
        if (listeners.Count == 0)
            return;
        var dice = Dice(turn);
        int writer = Any(listeners, dice);

        var words = Regex
            .Matches(spoken.Text.ToLower(turn.Texts.Culture), @"\w+")
            .Select(word => word.Value)
            .ToHashSet();
        var gossip = turn.Content.Rules.Chat.Gossip;
        var answers = gossip.FindAll(talk =>
            talk.Words != null && turn.Texts[talk.Words].Split(' ').Any(words.Contains)
        );
        // "Hello, where do I find wood?" is a question.
        if (answers.Exists(talk => talk.When == GossipOccasion.Asked))
            answers.RemoveAll(talk => talk.When == GossipOccasion.Greeted);
        if (answers.Count == 0 && isPrivate)
            answers = gossip.FindAll(talk => talk.When == GossipOccasion.Puzzled);
        if (answers.Count > 0)
            AnswerWith(turn, writer, spoken.Channel.Id, Any(answers, dice), dice);
    }

    [Hears]
    static void Congratulate(Turn turn, LevelReached reached)
    {
        if (!turn.Server.Sessions.IsPlaying(turn.Account.Id))
            return;
        var dice = Dice(turn);
        var wishes = turn.Content.Rules.Chat.Gossip.FindAll(talk => talk.When == GossipOccasion.Proud);
        if (wishes.Count > 0)
            AnswerWith(turn, Any(turn.Neighbours(), dice), Conversations.Square, Any(wishes, dice), dice);
    }

    /// <summary>A neighbour welcomes whoever comes into his clan, or introduces himself in that of a player.</summary>
    [Hears]
    static void Welcome(Turn turn, ClanJoined joined)
    {
        bool isStandIn = turn.Account.IsStandIn;
        var others = turn.Clanmates()
            .Where(mate => mate != turn && mate.Account.IsStandIn != isStandIn)
            .Select(mate => mate.Account.Id)
            .ToList();
        if (others.Count == 0)
            return;
        var dice = Dice(turn);
        var (writer, listener) = isStandIn ? (turn, turn.With(others[0])) : (turn.With(Any(others, dice)), turn);
        var words = turn.Content.Rules.Chat.Gossip.FindAll(talk =>
            talk.When == (isStandIn ? GossipOccasion.Newcomer : GossipOccasion.Welcome)
        );
        if (words.Count > 0)
            AnswerWith(listener, writer.Account.Id, turn.OwnClan().Channel, Any(words, dice), dice);
    }

    static void AnswerWith(Turn turn, int writer, string channel, Gossip answer, Random dice) =>
        turn.With(writer)
            .At(
                turn.Now + Second * dice.Next(Quickest, Slowest),
                Write,
                $"{channel} {answer.Lines[0]} {turn.Account.Id}"
            );

    static T Any<T>(List<T> all, Random dice) => all[dice.Next(all.Count)];
}
