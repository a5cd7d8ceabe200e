namespace Korvo.Tests.Social;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Social;
using Korvo.Tests.Server;
using Korvo.UI;
using static Korvo.Remote.RemoteEventName;

/// <summary>The client's part of the chat, without its screen.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ChatTests : IDisposable
{
    readonly ClientServerPair _pair = new();
    TestClient _mira;

    public void Dispose()
    {
        _mira?.Dispose();
        _pair.Dispose();
    }

    ChannelsData Channels => _pair.GetService<ChannelsData>();
    ChannelInfo PublicChannel => Channels.GetChannel("general");
    int OwnId => _pair.GetService<Player>().ID;

    ChatTests SignIn()
    {
        _pair.SignIn().Step(20);
        _mira = new TestClient(_pair.Server, "mira");
        Assert.Equal("ok", _mira.SignIn());
        return this;
    }

    void Say(string text, string channel = "general")
    {
        Assert.Equal(
            "ok",
            _mira.SendRequest(chat, new SendChatMessageData { Channel = channel, Message = text }).Error
        );
        _pair.Step(10);
    }

    string OpenPrivateChat()
    {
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
        _pair.Server.Game.RunTurn(
            _pair.Server.Game.GetOrCreateGuest("mira"),
            turn =>
            {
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
        SignIn().Say("now");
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
        Assert.Equal(
            [false, false, false, true, false, false, true],
            PublicChannel.ReceivedMessages.Select(message => message.IsLastMessageHaveSameOwner)
        );
        // Messages to everyone do not count as unread.
        Assert.Equal(0, Channels.TotalNewMessagesCount);
        Assert.Equal(NewMessagesState.NoNewMessages, PublicChannel.NewMessageState);
    }

    [Fact]
    public void Consecutive_messages_show_their_author_once_even_if_the_first_is_hidden()
    {
        SignIn();
        foreach (int minutes in new[] { 0, 3, 9 }) // Pauses make no difference.
        {
            _pair.Wait(TimeSpan.FromMinutes(minutes));
            Say("Still here");
        }
        Assert.Equal([true, false, false], HasNewAuthor());

        // A notice without an author takes its place, so the second message has to show the name now.
        ((UserChatMessage)PublicChannel.ReceivedMessages[^3]).MessageComplaint();
        Assert.IsType<SystemAlertMessage>(PublicChannel.ReceivedMessages[^3]);
        Assert.Equal([true, true, false], HasNewAuthor());

        bool[] HasNewAuthor() =>
            [.. PublicChannel.ReceivedMessages.TakeLast(3).Select(message => !message.IsLastMessageHaveSameOwner)];
    }

    [Fact]
    public void A_channel_still_receives_messages_after_its_history_was_refused()
    {
        _pair.Server.Game.FailNextRequest(chat_get, "error_no_channel");
        SignIn().Say("Can you hear me?");
        Assert.Equal("UserChatMessage:Can you hear me?", GetTexts(PublicChannel)[^1]);
    }

    [Fact]
    public void A_message_received_twice_is_shown_once()
    {
        SignIn().Say("Once");
        string[] before = GetTexts(PublicChannel);

        // The same id, but another time.
        const int Day = 24 * 3600;
        var shown = PublicChannel.ReceivedMessages[^1];
        ReceivedChatMessageData received = new()
        {
            Id = shown.ServerId,
            Message = "Once",
            Time = shown.TimeStamp - Day,
        };
        _pair.GetService<ChatController>().OnChannelMessagesReceived("general", received, isLastMessages: false);
        Assert.Equal(before, GetTexts(PublicChannel));
        Assert.Equal(["Once"], _pair.GetService<ChatModel>().Messages.Select(line => line.Message));
    }

    [Fact]
    public void Old_messages_are_removed_only_while_nobody_reads_the_channel()
    {
        SignIn();
        PublicChannel.IsBeingRead = true;
        ReceiveMessages(first: 0, count: 600);
        Assert.Contains("SystemAlertMessage:0", GetTexts(PublicChannel));

        // The newest 300 stay, below a line with their date.
        PublicChannel.IsBeingRead = false;
        ReceiveMessages(first: 600, count: 1);
        Assert.Equal("DateMessage:", GetTexts(PublicChannel)[0]);
        Assert.Equal(
            [.. Enumerable.Range(601 - 300, 300).Select(i => $"SystemAlertMessage:{i}")],
            GetTexts(PublicChannel)[1..]
        );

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
    public void Other_channels_work_while_one_waits_for_its_history()
    {
        SignIn();
        _pair.Server.FakeReplies[chat_get] = null; // There is no reply.
        string channel = OpenPrivateChat();
        Say("Psst!", channel);
        Assert.Empty(GetTexts(Channels.GetChannel(channel)));

        Say("Can you hear me?");
        Assert.Equal("UserChatMessage:Can you hear me?", GetTexts(PublicChannel)[^1]);
    }

    [Fact]
    public void The_chat_works_after_reconnecting_while_a_history_loads()
    {
        SignIn();
        string channel = OpenPrivateChat();
        // The connection ends while the history of the new channel is loading.
        Assert.Equal(
            "ok",
            _mira.SendRequest(chat, new SendChatMessageData { Channel = channel, Message = "Psst!" }).Error
        );
        while (Channels.GetChannel(channel) == null)
            _pair.Step();
        _pair.Server.IsDown = true;
        _pair.Step(5);
        _pair.Server.IsDown = false;
        _pair.SignIn().Step(20);
        Assert.Equal("UserChatMessage:Psst!", GetTexts(Channels.GetChannel(channel))[^1]);

        Assert.Equal("ok", _mira.SignIn()); // She has lost her connection, too.
        Say("And now?");
        Assert.Equal("UserChatMessage:And now?", GetTexts(PublicChannel)[^1]);
    }

    [Fact]
    public void Only_private_channels_count_unread_messages_and_muting_changes_their_state()
    {
        SignIn();
        var lastState = NewMessagesState.NoNewMessages;
        Channels.OnAnyChannelNewStatusChanged += state => lastState = state;
        Say("To everyone");
        CheckUnread(0, NewMessagesState.NoNewMessages);

        string channel = OpenPrivateChat();
        Say("One", channel);
        Say("Two", channel);
        var talk = Channels.GetChannel(channel);
        CheckUnread(2, NewMessagesState.HaveNonMutesNewMessages);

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
        string file = Path.Combine(Folders.Data, "MuteData", "ChatMuteData.json");
        Directory.CreateDirectory(Path.GetDirectoryName(file));
        File.WriteAllText(file, """[{"channelType":1,"channelId":"a","mut""");
        var mutes = new MuteController();
        Assert.False(mutes.IsMuted(ChannelTypes.PublicChannel, "a", 7));
        Assert.True(mutes.SetMessageMuteState(ChannelTypes.PublicChannel, "a", 7, true));
        Assert.False(mutes.SetMessageMuteState(ChannelTypes.PublicChannel, "a", 7, true));
        Assert.True(new MuteController().IsMuted(ChannelTypes.PublicChannel, "a", 7));
    }

    [Fact]
    public void No_channel_is_selected_if_there_are_none()
    {
        SignIn();
        Assert.Equal(PublicChannel, Channels.SelectedChannel);
        _pair.GetService<ChatController>().ReceiveChannelsData(new() { ActiveChannels = [] });
        Assert.Null(Channels.SelectedChannel);
    }

    [Fact]
    public void Moderators_get_extra_buttons_and_remove_messages_for_everyone()
    {
        SignIn().Say("You goose!");
        var message = Assert.IsType<UserChatMessage>(PublicChannel.GetLastMessage());
        string GetButtonNames(BaseChatMessage of) =>
            string.Join(' ', of.MessageButtons.Select(button => button.Name.Split('.')[1]));
        Assert.EndsWith("message_complaint", GetButtonNames(message));

        _pair.Server.Game.RunTurn(OwnId, turn => HandlerRegistry.Default.Commands["moderator"](turn, []));
        _pair.Step(20);
        Say("Another one!");
        message = (UserChatMessage)PublicChannel.GetLastMessage();
        // A ban lasts two minutes, three days or a week.
        Assert.EndsWith("message_delete ban_user ban_user ban_user", GetButtonNames(message));
        Assert.Equal($"{_mira.Player.AccountInfo.Name} ({_mira.Player.ID})", message.personCard.name);

        _pair.GetService<GameMessenger>().RaiseEvent(new DeleteChatMessageSignal(message.Id, message.ServerId));
        _pair.Step(10);
        Assert.Equal("SystemAlertMessage:system_alert_chat_widget.deleted_by_moderator", GetTexts(PublicChannel)[^1]);
        Assert.Equal(message.Id, PublicChannel.GetLastMessageId());
        Assert.Empty(GetButtonNames(PublicChannel.GetLastMessage()));
    }

    [Fact]
    public void A_second_message_during_the_cooldown_is_not_sent()
    {
        SignIn();
        var controller = _pair.GetService<ChatController>();
        foreach (string text in new[] { "first", "too soon" })
            controller.SendMessageToChannel("general", text);
        _pair.Wait(3);
        controller.SendMessageToDefaultChannel("third");
        _pair.Step(10);
        Assert.Equal(["UserChatMessage:first", "UserChatMessage:third"], GetTexts(PublicChannel)[^2..]);
        Assert.All(PublicChannel.ReceivedMessages, message => Assert.True(message.IsViewed));
    }

    /// <summary>Only the selected message shows a button for a duel, and only if there is none yet.</summary>
    [Fact]
    public void A_new_duel_updates_the_chat_once_if_the_selected_message_exists()
    {
        SignIn();
        for (int i = 0; i < 4; i++)
            Say($"{i}");
        var cache = _pair.GetService<CacheDataController>();
        var message = (UserChatMessage)PublicChannel.GetLastMessage();
        var updates = 0;
        _pair.GetService<UIMessenger>().Subscribe("UpdateChatUI", _ => updates++);
        int CountUpdates()
        {
            updates = 0;
            _pair
                .GetService<GameMessenger>()
                .RaiseEvent(new DuelCreated(new() { BattleId = "1", FriendId = _mira.Player.ID }));
            return updates;
        }

        Assert.Equal(0, CountUpdates());
        cache.AddCacheData("cache_SelectedChatMessage", message);
        Assert.Equal(1, CountUpdates());

        // The selected message disappears from the channel.
        PublicChannel.ReplaceMessage(new SystemAlertMessage { Id = message.Id });
        Assert.Equal(0, CountUpdates());
    }
}
