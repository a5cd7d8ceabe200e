/*
 * Runs the chat client against a server in the same process and checks the chat's data. SignIn
 * connects the player and then Mira, a second client who does the talking. MiraSays sends a
 * message as her and steps the pair until the player's ChannelsData has it, and GetTexts turns a
 * channel into "type:text" strings to compare. Other tests hand messages directly to a channel or
 * a ChatModel, or raise signals as the interface would. The mute tests use only MuteController and
 * its file, so they need no sign-in.
 */
namespace Korvo.Tests.Social;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;
using Korvo.Tests.Server;
using Korvo.UI;
using static Korvo.Remote.RemoteEventName;

/// <summary>The client's part of the chat, without its screen.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ChatTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new object for each test, so each one starts with its own client and server.
    /// </summary>
    readonly ClientServerPair _pair = new();
    /// <summary>
    /// Stays null in tests that never call SignIn, which is why Dispose checks for it.
    /// </summary>
    TestClient _mira;

    public void Dispose()
    {
        // Mira goes first, because her client uses the server that belongs to the pair.
        _mira?.Dispose();
        _pair.Dispose();
    }

    ChannelsData Channels => _pair.GetService<ChannelsData>();
    /// <summary>
    /// Looked up by id on each use, so a test that signs in twice does not hold on to a channel
    /// from before.
    /// </summary>
    ChannelInfo PublicChannel => Channels.GetChannel("general");
    int OwnId => _pair.GetService<Player>().ID;

    void SignIn()
    {
        // The steps give the player's client time to load its channels before Mira appears.
        _pair.SignIn().Step(20);
        _mira = new TestClient(_pair.Server, "mira");
        Assert.Equal("ok", _mira.SignIn());
    }

    void MiraSays(string text, string channel = "general")
    {
        // The "ok" only shows that the server took the message. The player gets it during the
        // steps below, so a check straight after the request would come too early.
        Assert.Equal(
            "ok",
            _mira.SendRequest(chat, new SendChatMessageData { Channel = channel, Message = text }).Error
        );
        _pair.Step(10);
    }

    string OpenPrivateChat()
    {
        // Creates the channel on the server only. The player's client learns of it with the first
        // message, so Channels.GetChannel finds nothing for this id until Mira has written.
        var reply = _mira.SendRequest<ChatOpenChannelResponseModel>(
            chat_private_open,
            new ChatOpenChannelRequestModel { OtherPlayerId = OwnId }
        );
        return reply.ChannelId;
    }

    static string[] GetTexts(ChannelInfo channel) =>
        [.. channel.ReceivedMessages.Select(message => $"{message.MessageType}:{message.Text}")];

    [Fact]
    public void The_history_follows_the_greeting_and_has_a_date_line_per_day()
    {
        // Stored before anybody signs in, so these three messages reach the client as history and
        // not one by one.
        _pair.Server.Game.RunTurn(
            _pair.Server.Game.GetOrCreateGuest("mira"),
            turn =>
            {
                // The number is the age in days: 3 gives a time 3 * 86400 = 259200 seconds ago.
                // The first two share a day and the third is from today.
                foreach (var (text, day) in new[] { ("old", 3), ("older", 3), ("new", 0) })
                    turn.AddMessage(
                        "general",
                        new()
                        {
                            Writer = turn.Account.Id,
                            Text = text,
                            Time = turn.UnixNow - day * 86400,
                        }
                    );
            }
        );
        SignIn();
        MiraSays("now");
        // Two days give two date lines. "now" arrives live, but gets no third one, as it shares
        // its day with "new".
        Assert.Equal(
            [
                "GreetingsMessage:chat_greeting_message",
                "DateMessage:",
                "UserChatMessage:old",
                "UserChatMessage:older",
                "DateMessage:",
                "UserChatMessage:new",
                "UserChatMessage:now",
            ],
            GetTexts(PublicChannel)
        );
        // True means that the line above has the same author. "older" follows "old", and "now"
        // follows "new", but "new" stands below a date line, which interrupts the run even though
        // the author is the same.
        Assert.Equal(
            [false, false, false, true, false, false, true],
            PublicChannel.ReceivedMessages.Select(message => message.IsLastMessageHaveSameOwner)
        );
        // Messages to everyone do not count as unread.
        Assert.Equal(0, Channels.TotalNewMessagesCount);
        Assert.Equal(NewMessagesState.NoNewMessages, PublicChannel.NewMessageState);
    }

    [Fact]
    public void The_same_day_of_another_year_has_no_date_line_of_its_own()
    {
        SignIn();
        // Going back four years keeps 29 February on 29 February. One year back, it would become
        // the 28th, and the two days would differ.
        var now = Clock.WallClock.GetLocalNow();
        // Adding the year gives the two messages different ids, so neither can pass for a
        // repetition of the other.
        PublicChannel.ReceiveMessages([
            .. new[] { now.AddYears(-4), now }.Select(time => new SystemAlertMessage
            {
                Id = 1000 + time.Year,
                TimeStamp = (int)time.ToUnixTimeSeconds(),
            }),
        ]);
        // Both messages stand below a single date line, and it reads as today although one of them
        // is four years old.
        var date = Assert.Single(PublicChannel.ReceivedMessages.OfType<DateChatMessage>());
        Assert.Equal("date_chat_message_widget.now_day".Translate(), date.ContentText);
    }

    [Fact]
    public void Consecutive_messages_show_their_author_once_even_if_the_first_is_hidden()
    {
        SignIn();
        foreach (int minutes in new[] { 0, 3, 9 }) // Pauses make no difference.
        {
            // The waits add up: the last message comes twelve minutes after the first.
            _pair.Wait(TimeSpan.FromMinutes(minutes));
            MiraSays("Still here");
        }
        Assert.Equal([true, false, false], HasNewAuthor());

        // A notice without an author takes its place, so the second message has to show the name now.
        ((UserChatMessage)PublicChannel.ReceivedMessages[^3]).MessageComplaint();
        // The notice has the same place in the list, so the other two keep their positions. The
        // third message still follows one of Mira's and goes on hiding the name.
        Assert.IsType<SystemAlertMessage>(PublicChannel.ReceivedMessages[^3]);
        Assert.Equal([true, true, false], HasNewAuthor());

        // Turns the flag round, so that true means that the name is shown.
        bool[] HasNewAuthor() =>
            [.. PublicChannel.ReceivedMessages.TakeLast(3).Select(message => !message.IsLastMessageHaveSameOwner)];
    }

    [Fact]
    public void A_message_below_a_notice_shows_its_author_whatever_the_id_of_the_notice()
    {
        SignIn();
        int miraId = _mira.Player.ID;
        // The notice's message id equals Mira's player id. If the two kinds of id were mixed up,
        // her message would seem to follow one of her own and would hide her name.
        PublicChannel.ReceiveMessages([new SystemAlertMessage { Id = miraId }]);
        MiraSays("Hello");
        Assert.False(PublicChannel.ReceivedMessages[^1].IsLastMessageHaveSameOwner);
    }

    [Fact]
    public void A_channel_still_receives_messages_after_its_history_was_refused()
    {
        // Has to be set before SignIn, because the history is requested while the client signs in.
        _pair.Server.Game.FailNextRequest(chat_get, "error_no_channel");
        SignIn();
        MiraSays("Can you hear me?");
        Assert.Equal("UserChatMessage:Can you hear me?", GetTexts(PublicChannel)[^1]);
    }

    [Fact]
    public void A_message_received_twice_is_shown_once()
    {
        SignIn();
        MiraSays("Once");
        string[] before = GetTexts(PublicChannel);

        // The same id, but another time.
        const int Day = 24 * 3600;
        var shown = PublicChannel.ReceivedMessages[^1];
        // The time is a day earlier, so a check that compared times would let the message in,
        // probably with another date line. Only the server's id shows that it is known.
        ReceivedChatMessageData received = new()
        {
            Id = shown.ServerId,
            Message = "Once",
            Time = shown.TimeStamp - Day,
        };
        _pair.GetService<ChatController>().OnChannelMessagesReceived("general", received, isLastMessages: false);
        Assert.Equal(before, GetTexts(PublicChannel));
        // ChatModel keeps its own lines beside the channel's, so the repetition must be refused
        // there too. It holds neither the greeting nor date lines.
        Assert.Equal(["Once"], _pair.GetService<ChatModel>().Messages.Select(line => line.Message));
    }

    [Theory]
    [InlineData(7, "new newer first")]
    [InlineData(6, "first new newer")]
    public void Lines_go_in_front_if_the_first_is_as_new_as_the_list(int time, string expected)
    {
        var chat = new ChatModel();
        chat.AddMessages([new() { Time = 7, Message = "first" }]);
        // The first line decides for the whole batch. With time 7, equal to that of the list, both
        // go in front; with 6, both go behind, even though "newer" has time 8. Within the batch,
        // the order stays.
        chat.AddMessages([new() { Time = time, Message = "new" }, new() { Time = 8, Message = "newer" }]);
        Assert.Equal(expected, string.Join(' ', chat.Messages.Select(line => line.Message)));
    }

    [Fact]
    public void Old_messages_are_removed_only_while_nobody_reads_the_channel()
    {
        SignIn();
        // While this is set, the channel may grow beyond its limit, so that lines do not vanish
        // under the reader.
        PublicChannel.IsBeingRead = true;
        ReceiveMessages(first: 0, count: 600);
        Assert.Contains("SystemAlertMessage:0", GetTexts(PublicChannel));

        // The newest 300 stay, below a line with their date.
        PublicChannel.IsBeingRead = false;
        // This is message 601. The channel is cut to 300, which leaves the texts 601 - 300 = 301
        // up to 600.
        ReceiveMessages(first: 600, count: 1);
        // The date line is not counted among the 300, so the list has 301 entries.
        Assert.Equal("DateMessage:", GetTexts(PublicChannel)[0]);
        Assert.Equal(
            [.. Enumerable.Range(601 - 300, 300).Select(i => $"SystemAlertMessage:{i}")],
            GetTexts(PublicChannel)[1..]
        );

        // One time for all of them means one day, and so a single date line. The ids are distinct,
        // as repeated ones would be dropped.
        void ReceiveMessages(int first, int count) =>
            PublicChannel.ReceiveMessages([
                .. Enumerable
                    .Range(first, count)
                    .Select(i => new SystemAlertMessage
                    {
                        Id = 1000 + i,
                        Text = $"{i}",
                        TimeStamp = 1000,
                    }),
            ]);
    }

    [Fact]
    public void Removed_messages_no_longer_count_as_unread()
    {
        SignIn();
        // A private channel is needed, because messages in the public one do not count as unread.
        string id = OpenPrivateChat();
        MiraSays("Psst!", id);
        var channel = Channels.GetChannel(id);
        channel.ReceiveMessages([
            .. Enumerable.Range(1000, 600).Select(i => new BaseChatMessage { Id = i, TimeStamp = 1000 }),
        ]);
        // "Psst!" and the 600 make 601 unread messages. The 301 that are removed must be taken off
        // the count, or it would stay at 601.
        Assert.Equal(300, channel.NewMessagesCount);
    }

    [Fact]
    public void Other_channels_work_while_one_waits_for_its_history()
    {
        SignIn();
        // Set after SignIn, so the public channel already has its history, and only the private
        // one is left waiting.
        _pair.Server.FakeReplies[chat_get] = null; // There is no reply.
        string channel = OpenPrivateChat();
        MiraSays("Psst!", channel);
        // Not even the greeting is there: the channel shows nothing until its history has come.
        Assert.Empty(GetTexts(Channels.GetChannel(channel)));

        MiraSays("Can you hear me?");
        Assert.Equal("UserChatMessage:Can you hear me?", GetTexts(PublicChannel)[^1]);
    }

    [Fact]
    public void The_chat_works_after_reconnecting_while_a_history_loads()
    {
        SignIn();
        string channel = OpenPrivateChat();

        // With the first message, the player gets the new channel, and begins to load its history.
        Assert.Equal(
            "ok",
            _mira.SendRequest(chat, new SendChatMessageData { Channel = channel, Message = "Psst!" }).Error
        );
        // MiraSays is not used here, since its ten steps could let the history arrive. This wait
        // ends as soon as the channel exists.
        _pair.WaitUntil(() => Channels.GetChannel(channel) != null, "the new channel");
        Assert.Empty(GetTexts(Channels.GetChannel(channel)));
        // The connection breaks while the request for the history is still open. The next sign-in
        // must load it again rather than wait for the old reply.
        _pair.Server.IsDown = true;
        _pair.Step(5);

        _pair.Server.IsDown = false;
        _pair.SignIn().Step(20);
        Assert.Equal("UserChatMessage:Psst!", GetTexts(Channels.GetChannel(channel))[^1]);

        Assert.Equal("ok", _mira.SignIn()); // She has lost her connection, too.
        MiraSays("And now?");
        Assert.Equal("UserChatMessage:And now?", GetTexts(PublicChannel)[^1]);
    }

    [Fact]
    public void Only_private_channels_count_unread_messages_and_muting_changes_their_state()
    {
        SignIn();
        var lastState = NewMessagesState.NoNewMessages;
        // The state is taken from the event and not asked for. Each state expected after the first
        // check differs from the one before, so a missing event makes the test fail.
        Channels.OnAnyChannelNewStatusChanged += state => lastState = state;
        MiraSays("To everyone");
        CheckUnread(0, NewMessagesState.NoNewMessages);

        string channel = OpenPrivateChat();
        MiraSays("One", channel);
        MiraSays("Two", channel);
        var talk = Channels.GetChannel(channel);
        CheckUnread(2, NewMessagesState.HaveNonMutesNewMessages);

        // Muting the only other speaker has the same effect on the state as muting the channel.
        // The count stays at 2 in both cases.
        talk.SutMuteStatusForOwner(_mira.Player.ID, muteStatus: true);
        CheckUnread(2, NewMessagesState.HaveMutedNewMessages);
        talk.SutMuteStatusForOwner(_mira.Player.ID, muteStatus: false);
        CheckUnread(2, NewMessagesState.HaveNonMutesNewMessages);
        talk.SetChannelMuteState(true);
        CheckUnread(2, NewMessagesState.HaveMutedNewMessages);

        talk.MarkMessagesAsViewed((0, talk.GetLastMessageIndex()));
        CheckUnread(0, NewMessagesState.NoNewMessages);

        // After the next sign-in, read messages are still read, and muted channels are still muted.
        _pair.SignIn().Step(20);
        Assert.Equal(0, Channels.TotalNewMessagesCount);
        Assert.True(Channels.GetChannel(channel).IsChannelMuted());

        void CheckUnread(int count, NewMessagesState state)
        {
            Assert.Equal(count, Channels.TotalNewMessagesCount);
            Assert.Equal(state, lastState);
        }
    }

    [Fact]
    public void A_damaged_mute_file_mutes_nobody()
    {
        // Comes before the controller is created, so that it finds the damaged file.
        DamageMuteFile();
        Assert.False(IsMuted(new MuteController()));
    }

    [Fact]
    public void Players_can_still_be_muted_after_the_mute_file_was_damaged()
    {
        DamageMuteFile();
        var mutes = new MuteController();
        bool isFirstChange = Mute(mutes);
        bool isSecondChange = Mute(mutes);
        // True means that the state has changed, so the damaged file has not left the player
        // muted.
        Assert.True(isFirstChange);
        Assert.False(isSecondChange);

        // A new controller has to take the mute from the file, which shows that the damaged one
        // was replaced by one that can be read.
        var afterRestart = new MuteController();
        Assert.True(IsMuted(afterRestart));
    }

    [Fact]
    public void Muting_reports_a_change_only_the_first_time()
    {
        var mutes = new MuteController();
        // Needs a data folder in which this player is not yet muted. A stored mute would make the
        // first call return false.
        bool isFirstChange = Mute(mutes);
        bool isSecondChange = Mute(mutes);
        Assert.True(isFirstChange);
        Assert.False(isSecondChange);
    }

    const int MutedPlayer = 7;

    static bool Mute(MuteController mutes) =>
        mutes.SetMessageMuteState(ChannelTypes.PublicChannel, "general", MutedPlayer, state: true);

    static bool IsMuted(MuteController mutes) => mutes.IsMuted(ChannelTypes.PublicChannel, "general", MutedPlayer);

    /// <summary>Mutes the player, and then cuts off the end of the file.</summary>
    static void DamageMuteFile()
    {
        // The file is written during this call, so it can be read and cut directly afterwards.
        Mute(new MuteController());
        string file = Path.Combine(Folders.Data, "MuteData", "ChatMuteData.json");
        string text = File.ReadAllText(file);
        File.WriteAllText(file, text[..^2]);
    }

    [Fact]
    public void No_channel_is_selected_if_there_are_none()
    {
        SignIn();
        // Shows that a channel was selected before, so the null below results from the empty list.
        Assert.Equal(PublicChannel, Channels.SelectedChannel);
        _pair.GetService<ChatController>().ReceiveChannelsData(new() { ActiveChannels = [] });
        Assert.Null(Channels.SelectedChannel);
    }

    [Fact]
    public void Moderators_get_buttons_to_delete_messages_and_ban_their_authors()
    {
        SignIn();
        MiraSays("You goose!");
        // Only the end is compared, as other buttons may come before.
        Assert.EndsWith("message_complaint", GetButtonNames(PublicChannel.GetLastMessage()));

        BecomeModerator();
        MiraSays("Another one!");
        // A ban lasts two minutes, three days or a week.
        Assert.EndsWith("message_delete ban_user ban_user ban_user", GetButtonNames(PublicChannel.GetLastMessage()));
    }

    [Fact]
    public void Moderators_see_the_id_of_an_author_after_his_name()
    {
        SignIn();
        BecomeModerator();
        MiraSays("You goose!");
        var message = (UserChatMessage)PublicChannel.GetLastMessage();
        // The id follows in brackets, so a player "mira" with id 12 would appear as "mira (12)".
        Assert.Equal($"{_mira.Player.AccountInfo.Name} ({_mira.Player.ID})", message.personCard.name);
    }

    [Fact]
    public void A_notice_replaces_a_message_deleted_by_a_moderator_for_everyone()
    {
        SignIn();
        BecomeModerator();
        MiraSays("You goose!");
        var deleted = PublicChannel.GetLastMessage();

        // The signal carries two ids: the client finds its own line by Id, while the server and
        // the other clients know the message by ServerId.
        _pair.GetService<GameMessenger>().RaiseEvent(new DeleteChatMessageSignal(deleted.Id, deleted.ServerId));
        _pair.Step(10);

        // In the moderator's chat.
        Assert.Equal("SystemAlertMessage:system_alert_chat_widget.deleted_by_moderator", GetTexts(PublicChannel)[^1]);
        // The notice takes over the id of the message, so it can still be found by it.
        Assert.Equal(deleted.Id, PublicChannel.GetLastMessageId());
        Assert.Empty(GetButtonNames(PublicChannel.GetLastMessage()));

        // In Mira's chat.
        var replacement = Json.Read<ChatMessageReplaceModel>(_mira.GetLastPush(chat_message_replace));
        Assert.Equal(deleted.ServerId, replacement.MessageId);
    }

    void BecomeModerator()
    {
        // Runs the command on the server without a chat message. The player must be signed in,
        // since OwnId comes from his client, and the steps let that client learn of his new role.
        _pair.Server.Game.RunTurn(OwnId, turn => HandlerRegistry.Default.Commands["moderator"](turn, []));
        _pair.Step(20);
    }

    static string GetButtonNames(BaseChatMessage message) =>
        string.Join(' ', message.MessageButtons.Select(button => button.Name.Split('.')[1]));

    [Fact]
    public void A_second_message_during_the_cooldown_is_not_sent()
    {
        SignIn();
        var controller = _pair.GetService<ChatController>();
        controller.SendMessageToChannel("general", "first");
        controller.SendMessageToChannel("general", "too soon");
        _pair.Wait(3); // The cooldown ends.
        controller.SendMessageToDefaultChannel("third"); // This is the same channel.
        _pair.Step(10);
        // If the second message had been sent, it would stand here in place of "first".
        Assert.Equal(["UserChatMessage:first", "UserChatMessage:third"], GetTexts(PublicChannel)[^2..]);
    }

    [Fact]
    public void The_players_own_messages_are_not_marked_as_new()
    {
        SignIn();
        MiraSays("Hello!");
        _pair.GetService<ChatController>().SendMessageToChannel("general", "Hello, Mira!");
        _pair.Step(10);

        Assert.Equal("UserChatMessage:Hello, Mira!", GetTexts(PublicChannel)[^1]);
        var newMessages = PublicChannel.ReceivedMessages.Where(message => !message.IsViewed);
        // Mira's message is the only one left, so the greeting and the date line count as viewed
        // too.
        Assert.Equal(["Hello!"], newMessages.Select(message => message.Text));
    }

    /// <summary>The button for a duel may have changed.</summary>
    [Fact]
    public void A_new_duel_updates_the_chat_for_each_message_that_is_still_there()
    {
        SignIn();
        MiraSays("One");
        MiraSays("Two");
        int updates = 0;
        _pair.GetService<UIMessenger>().Subscribe("UpdateChatUI", _ => updates++);

        CreateDuel();
        Assert.Equal(2, updates);

        // Replaces "Two", so only "One" still reacts: 2 + 1 = 3. If the replaced message went on
        // listening, there would be 4.
        PublicChannel.ReplaceMessage(new SystemAlertMessage { Id = PublicChannel.GetLastMessageId() });
        CreateDuel();
        Assert.Equal(3, updates);

        void CreateDuel() =>
            _pair
                .GetService<GameMessenger>()
                .RaiseEvent(new DuelCreated(new() { BattleId = "1", FriendId = _mira.Player.ID }));
    }
}
