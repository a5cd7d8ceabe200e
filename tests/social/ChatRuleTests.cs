/*
 * Sends chat requests as signed-in players and compares the error codes, histories and pushed
 * events that come back. Ada and Bob come from the fixture, and a test that needs a third person
 * signs one in. Small helpers reduce a request or a push to one comparable value, while RunTurn
 * changes the server's state directly. Where a rule depends on time, the test moves the server on
 * with Server.Step before it looks again. Read asks the server, whereas GetChannels and
 * GetReceivedMessages look at what was pushed to the player.
 */
namespace Korvo.Tests.Social;

using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for the chat, with two players who have no client.</summary>
public sealed class ChatRuleTests() : ServerFixture(BuiltContent.Game)
{
    const string PublicChannel = "general";

    /// <summary>
    /// The server puts the smaller ID first, as the neighbour test shows with Min and Max. This
    /// form therefore relies on Ada's ID being below Bob's.
    /// </summary>
    string PrivateId => $"private_{Ada.Player.ID}:{Bob.Player.ID}";

    /// <summary>
    /// A refusal comes back as a value and not as an exception, so a caller that ignores the result
    /// doesn't notice one.
    /// </summary>
    static string Write(TestClient player, string text, string channel = PublicChannel) =>
        player.SendRequest(chat, new SendChatMessageData { Channel = channel, Message = text }).Error;

    /// <summary>
    /// A refusal yields an array with the error code as its single element, which is why tests look
    /// at [0]. An empty array thus proves both that the request succeeded and that the channel
    /// holds nothing.
    /// </summary>
    static string[] Read(TestClient player, string channel = PublicChannel)
    {
        var reply = player.SendRequest<RemoteModel>(chat_get, new SimpleStringDto { Data = channel });
        return reply is ReceivedChatHistoryData { Error: ServerError.OK } history
            ? [.. history.Messages.Select(message => message.Message)]
            : [reply.Error];
    }

    /// <summary>
    /// Collects the chat events of all channels in the order of their arrival, including the
    /// player's own messages, since the server sends those back too.
    /// </summary>
    static string[] GetReceivedMessages(TestClient player)
    {
        player.WaitForEvents();
        return
        [
            .. player
                .ReceivedEvents.Where(news => news.name == $"{chat}")
                .Select(news => Json.Read<ReceivedChatMessageData>(news.data).Message),
        ];
    }

    /// <summary>
    /// Uses the newest pushed list, so a test that calls this after a change also checks that the
    /// server announced the change.
    /// </summary>
    static ChatChannelsResponse GetChannels(TestClient player)
    {
        return Json.Read<ChatChannelsResponse>(player.GetLastPush(chat_list));
    }

    static string[] GetChannelIds(TestClient player) =>
        [.. GetChannels(player).ActiveChannels.Select(channel => channel.Id)];

    string Open(TestClient player, int other) =>
        player.SendRequest(chat_private_open, new ChatOpenChannelRequestModel { OtherPlayerId = other }).Error;

    [Fact]
    public void Public_messages_reach_all_players_and_stay_in_the_history()
    {
        Assert.Equal("ok", Write(Ada, "Anybody here?"));
        Assert.Equal("ok", Write(Bob, "Only me."));
        // The third player signs in after both messages were written and can know them only from
        // the history.
        foreach (var player in new[] { Ada, Bob, SignIn("late") })
            Assert.Equal(["Anybody here?", "Only me."], Read(player));
        // The late player is left out here, because nobody pushed him the messages that were
        // written before he came.
        foreach (var player in new[] { Ada, Bob })
            Assert.Equal(["Anybody here?", "Only me."], GetReceivedMessages(player));
        // Bob wrote last, so the newest push he has is his own message, and owner and name must be
        // his.
        var message = Json.Read<ReceivedChatMessageData>(Bob.GetLastPush(chat));
        Assert.Equal(PublicChannel, message.Channel);
        Assert.Equal(Bob.Player.ID, message.Owner);
        Assert.Equal(Bob.Player.AccountInfo.Name, message.Name);
    }

    /// <summary>
    /// Markup is kept as it was written. Line breaks, control characters and tabs turn into single
    /// spaces, and the ends are trimmed. Direction marks and half a surrogate pair vanish, but
    /// Hebrew and joined emoji survive. Of six accents stacked on one letter, three remain.
    /// </summary>
    [Theory]
    [InlineData("<b>hi</b> <link=x>", "<b>hi</b> <link=x>")]
    [InlineData("one\ntwo\u0000\t three ", "one two three")]
    [InlineData("\u202Eevil\u2066 \uD800", "evil")]
    [InlineData("שלום 👨‍👩‍👧 é", "שלום 👨‍👩‍👧 é")]
    [InlineData("Z\u0301\u0301\u0301\u0301\u0301\u0301!", "Z\u0301\u0301\u0301!")]
    public void Every_message_becomes_one_harmless_line(string written, string read)
    {
        Assert.Equal("ok", Write(Ada, written));
        Assert.Equal([read], Read(Bob));
    }

    [Fact]
    public void Empty_too_long_and_too_frequent_messages_are_refused()
    {
        // Nothing readable is left of any of these. The characters in the last one don't count as
        // white space in .NET, so a plain check for blank text would let them through.
        foreach (string nothing in new[] { null, "", " \n\u202E ", "\u3164\u2800\uE000" })
            Assert.Equal(Refusal.BadRequest, Write(Ada, nothing));
        // The limit itself is still allowed: MaxLength characters pass, and one more is refused.
        Assert.Equal("ok", Write(Ada, new('a', ChatText.MaxLength)));
        Assert.Equal("error_message_too_long", Write(Ada, new('a', ChatText.MaxLength + 1)));
        Assert.Equal("error_message_too_long", Write(Ada, new('a', 10_000)));

        // Bob has written nothing in this test yet, so his first message must pass. Only the first
        // and the last of the 20 are checked, which leaves open how many the server accepts before
        // it refuses.
        string[] flood = [.. Enumerable.Range(0, 20).Select(_ => Write(Bob, "buy!"))];
        Assert.Equal("ok", flood[0]);
        Assert.Equal("error_chat_too_fast", flood[^1]);
        Server.Step(TimeSpan.FromSeconds(30));
        Assert.Equal("ok", Write(Bob, "Sorry."));
    }

    [Fact]
    public void The_history_contains_only_the_newest_messages()
    {
        // The messages are added within a turn, because so many requests in a row would end in
        // error_chat_too_fast.
        RunTurn(
            Ada,
            turn =>
            {
                // With a limit of 50, for example, this writes 0 to 51, and 2 to 51 must remain.
                for (int i = 0; i < ChatHistory.MaxLines + 2; i++)
                    turn.AddMessage(PublicChannel, new() { Writer = turn.Account.Id, Text = $"{i}" });
            }
        );
        // Messages 0 and 1 are gone.
        Assert.Equal(Enumerable.Range(2, ChatHistory.MaxLines).Select(i => $"{i}"), Read(Bob));
    }

    [Fact]
    public void Only_its_two_players_can_use_a_private_channel()
    {
        Assert.Equal("ok", Open(Ada, Bob.Player.ID));
        Assert.Equal("ok", Write(Ada, "Psst!", PrivateId));
        Assert.Equal("ok", Write(Bob, "Yes?", PrivateId));

        using var eve = SignIn("eve");
        // A stranger gets the same code as for a channel that was deleted, not one that says the
        // channel belongs to others.
        Assert.Equal("error_no_channel", Read(eve, PrivateId)[0]);
        Assert.Equal("error_no_channel", Write(eve, "Me too!", PrivateId));
        Assert.Empty(GetReceivedMessages(eve));
        Assert.Equal(["Psst!", "Yes?"], Read(Bob, PrivateId));
    }

    [Fact]
    public void The_other_player_sees_a_private_channel_only_after_its_first_message()
    {
        Assert.Equal("ok", Open(Ada, Bob.Player.ID));
        Assert.Contains(PrivateId, GetChannelIds(Ada));
        // Bob's list comes from a push and he requests nothing in this test. The check after the
        // message therefore also proves that the first message makes the server send him a new
        // list.
        Assert.DoesNotContain(PrivateId, GetChannelIds(Bob));

        Assert.Equal("ok", Write(Ada, "Psst!", PrivateId));
        Assert.Contains(PrivateId, GetChannelIds(Bob));
    }

    [Fact]
    public void A_private_channel_shows_the_names_of_both_players()
    {
        Assert.Equal("ok", Open(Ada, Bob.Player.ID));
        Assert.Equal("ok", Write(Ada, "Psst!", PrivateId));
        // The names are compared in order, Ada's before Bob's, and the reader's own name is among
        // them.
        var channel = GetChannels(Ada).ActiveChannels.Find(channel => channel.Id == PrivateId);
        Assert.Equal(
            [Ada.Player.AccountInfo.Name, Bob.Player.AccountInfo.Name],
            channel.PlayerInfos.Select(player => player.Name)
        );
    }

    [Fact]
    public void A_private_channel_needs_another_player_who_exists()
    {
        // Must remain an ID that no player has, or the server would open a channel instead of
        // refusing.
        const int UnknownPlayer = 123_456;
        Assert.Equal("error_chat_with_oneself", Open(Ada, Ada.Player.ID));
        Assert.Equal("error_player_not_found", Open(Ada, UnknownPlayer));
    }

    [Fact]
    public void A_blocked_player_can_neither_open_nor_use_a_private_channel()
    {
        Assert.Equal("ok", Open(Ada, Bob.Player.ID));
        Assert.Equal("ok", Write(Ada, "Psst!", PrivateId));
        Assert.Equal("ok", Write(Bob, "Yes?", PrivateId));

        // Both have already written, so the block has to close a channel that is in use and not
        // just prevent a new one.
        Ada.SendRequest(friends_block, new FriendsClientRequestModel { FriendId = Bob.Player.ID });
        Assert.Equal("error_chat_blocked", Write(Bob, "Still there?", PrivateId));
        Assert.Equal("error_chat_blocked", Open(Bob, Ada.Player.ID));
    }

    [Fact]
    public void Only_moderators_can_remove_messages_silence_players_and_see_complaints()
    {
        Write(Ada, "You goose!");
        // The server assigns the ID, so it's taken from the message as Ada received it.
        string id = Json.Read<ReceivedChatMessageData>(Ada.GetLastPush(chat)).Id;
        MessageComplaintRequestModel CreateComplaint(string channel, string number) =>
            new() { ChannelId = channel, MessageId = number };
        string BanFromChat(TestClient by, int seconds) =>
            by.SendRequest(
                chat_player_ban,
                new ChatBanPlayerRequestModel { PlayerId = Ada.Player.ID, SecondsToBan = seconds }
            ).Error;

        Assert.Equal(
            "error_not_moderator",
            Bob.SendRequest(chat_message_remove, CreateComplaint(PublicChannel, id)).Error
        );
        Assert.Equal("error_not_moderator", BanFromChat(Bob, 60));
        // The repeated complaint is also answered with "ok", yet the moderators must find a single
        // report below.
        for (int i = 0; i < 2; i++)
            Assert.Equal("ok", Bob.SendRequest(chat_message_complaint, CreateComplaint(PublicChannel, id)).Error);

        using var judge = SignIn("judge");
        RunTurn(judge, turn => HandlerRegistry.Default.Commands["moderator"](turn, []));
        Assert.True(GetChannels(judge).ChatRules.IsCanBanUser);
        Assert.True(GetChannels(judge).ChatRules.IsCanRemoveMessage);
        // Complaints are read like the history of a channel. The report has an ID of its own, but
        // its owner is the author of the message, not the player who complained.
        var report = Assert.Single(
            judge.SendRequest<ReceivedChatHistoryData>(chat_get, new SimpleStringDto { Data = "moderators" }).Messages
        );
        Assert.Equal("You goose!", report.Message);
        Assert.Equal(Ada.Player.ID, report.Owner);

        // A message that is removed there also disappears from the public channel.
        Assert.Equal("ok", judge.SendRequest(chat_message_remove, CreateComplaint("moderators", report.Id)).Error);
        // The request named the report, but the push must name the public channel and the ID of
        // the original message.
        var gone = Json.Read<ChatMessageReplaceModel>(Ada.GetLastPush(chat_message_replace));
        Assert.Equal(PublicChannel, gone.ChannelId);
        Assert.Equal(id, gone.MessageId);
        Assert.Empty(Read(Bob));

        Assert.Equal(Refusal.BadRequest, BanFromChat(judge, -5));
        Assert.Equal(Refusal.BadRequest, BanFromChat(judge, int.MaxValue));
        Server.Step(TimeSpan.FromTicks(7)); // Real clocks are never at whole milliseconds.
        Assert.Equal("ok", BanFromChat(judge, 120));
        Assert.False(GetChannels(Ada).ChatRules.IsCanWrite);
        Assert.Equal("error_chat_silenced", Write(Ada, "But!"));
        // The silence lasts 120 seconds, so it's over one second before this step ends. Ada
        // requests nothing in between, so the server itself must tell her that she can write
        // again.
        Server.Step(TimeSpan.FromSeconds(121));
        Assert.True(Json.Read<ChatChannelsResponse>(Ada.GetLastPush(chat_list)).ChatRules.IsCanWrite);
        Assert.True(GetChannels(Ada).ChatRules.IsCanWrite);
        Assert.Equal("ok", Write(Ada, "Good."));

        // Ada becomes a moderator only now, because the steps above need a player who can be
        // silenced.
        RunTurn(Ada, turn => HandlerRegistry.Default.Commands["moderator"](turn, []));
        Assert.Equal("error_silence_moderator", BanFromChat(judge, 120));
    }

    [Fact]
    public void Changing_the_language_adds_the_chat_channel_of_that_language()
    {
        string ChangeLanguage(string code) =>
            Ada.SendRequest(
                chat_change_localization,
                new ChatChangeLocalizationRequestModel { LanguageCode = code }
            ).Error;

        Assert.Equal("ok", ChangeLanguage("ru_RU"));
        // The list is ordered: the language's channel comes directly after the first entry.
        Assert.Equal("in_ru_RU", GetChannelIds(Ada)[1]);
        Assert.Equal("ok", Write(Ada, "Привет!", "in_ru_RU"));
        Assert.Equal("error_no_channel", Write(Bob, "Hi!", "in_ru_RU"));

        // The server treats an unsupported language like none.
        Assert.Equal("ok", ChangeLanguage("../etc"));
        // The request succeeds all the same, and the Russian channel is gone again.
        Assert.Equal(PublicChannel, Assert.Single(GetChannelIds(Ada)));
    }

    [Fact]
    public void Neighbours_chat_in_public_and_answer_a_player_who_is_alone()
    {
        // Leaves Ada as the only player online, which the public answer at the end requires.
        Bob.Dispose();
        WaitForNeighbours(seconds: 60);
        string[] history = Read(Ada);
        Assert.True(history.Length > 3, "The neighbours have written nothing.");
        Assert.Equal(history, GetReceivedMessages(Ada)); // She has also received each message when it was written.

        Write(Ada, "Hello! Where do I find wood?");
        WaitForNeighbours(seconds: 15);
        Assert.Contains($"sawmill and mine, {Ada.Player.AccountInfo.Name}", Read(Ada)[^1]);
    }

    /// <summary>In public, neighbours only answer a player who is alone.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_neighbour_answers_every_private_message(bool isAnotherPlayerOnline)
    {
        if (!isAnotherPlayerOnline)
            Bob.Dispose();
        int neighbour = RunTurn(Ada, turn => turn.GetNeighbours()[0]);
        Assert.Equal("ok", Open(Ada, neighbour));
        // A neighbour's ID may be smaller or larger than Ada's, so the two must be put in order.
        string channel = $"private_{Math.Min(Ada.Player.ID, neighbour)}:{Math.Max(Ada.Player.ID, neighbour)}";

        Write(Ada, "How do I merge?", channel);
        WaitForNeighbours(seconds: 15);
        Write(Ada, "qwertz", channel);
        WaitForNeighbours(seconds: 15);

        // Exactly four messages are expected, so each question gets one answer, even one that
        // makes no sense.
        Assert.Collection(
            Read(Ada, channel),
            question => Assert.Equal("How do I merge?", question),
            Assert.NotEmpty,
            nonsense => Assert.Equal("qwertz", nonsense),
            Assert.NotEmpty
        );
    }

    [Fact]
    public void New_clan_members_do_not_repeat_a_recent_greeting()
    {
        RunTurn(Ada, turn => turn.JoinClan(turn.GetRecords<Clan>().Add(new() { Id = "pots" })));
        int[] neighbours = [.. RunTurn(Ada, turn => turn.GetNeighbours()).Take(8)];
        // The eight join in groups of four, three and one, so greetings must differ within a group
        // and from one group to the next.
        Join(neighbours[..4]);
        Join(neighbours[4..7]);
        Join(neighbours[7..]);

        string[] greetings = Read(Ada, "clan_pots");
        Assert.Equal(neighbours.Length, greetings.Length);
        // Checks each run of six: with eight greetings, those from 0, 1 and 2. The same words may
        // return with the seventh greeting at the earliest.
        for (int start = 0; start <= greetings.Length - 6; start++)
            Assert.Distinct(greetings[start..(start + 6)]);

        void Join(int[] together)
        {
            RunTurn(
                Ada,
                turn => Array.ForEach(together, neighbour => turn.ForPlayer(neighbour).JoinClan(turn.GetClan()))
            );
            WaitForNeighbours(seconds: 15);
        }
    }

    void WaitForNeighbours(int seconds)
    {
        // Moves on second by second, so neighbours can act in between, and delivers the messages
        // afterwards, so that the clients have them when the test reads.
        for (; seconds > 0; seconds--)
            Server.Step(TimeSpan.FromSeconds(1));
        Server.Socket.DeliverMessages();
    }

    [Fact]
    public void Deleting_an_account_removes_its_chat_messages()
    {
        Open(Ada, Bob.Player.ID);
        Write(Ada, "Remember me.", PrivateId);
        Write(Ada, "All of you.");
        RunTurn(
            Ada,
            turn =>
            {
                var clan = turn.GetRecords<Clan>().Add(new() { Id = "pots", Leader = turn.Account.Id });
                turn.JoinClan(clan);
            }
        );
        // Bob must be a member, or he couldn't read the clan's channel after Ada is gone.
        RunTurn(Bob, turn => turn.JoinClan(turn.GetRecords<Clan>().Find("pots")));
        Write(Ada, "Even the clan.", "clan_pots");

        // Only the event is published here, so the chat has to clean up in response to it. The
        // private channel disappears as a whole, while the public one and the clan's remain
        // without her messages.
        RunTurn(Ada, turn => turn.Publish(new AccountDeleted()));
        Assert.Equal("error_no_channel", Read(Bob, PrivateId)[0]);
        Assert.Empty(Read(Bob));
        Assert.Empty(Read(Bob, "clan_pots"));
    }

    [Fact]
    public void A_private_channel_without_messages_is_gone_when_the_other_account_is_deleted()
    {
        Open(Ada, Bob.Player.ID);
        // Nobody has written, so Bob was never shown this channel. Deleting his account must
        // remove it nevertheless.
        RunTurn(Bob, turn => turn.DeleteAccount());
        Assert.Equal("error_no_channel", Read(Ada, PrivateId)[0]);
    }
}
