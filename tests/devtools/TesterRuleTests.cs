/*
 * Sends the testers' requests to a server and checks the error text of each reply, where "ok"
 * means success. Commands travel as chat lines that begin with "!adm ", while panels have their
 * own events for loading and saving. Ada and Bob share the server of the fixture, so Bob can load
 * what Ada has saved, and the events he receives show whether her line has reached the chat. The
 * production test creates a server of its own, because the realm type is set at construction.
 */
namespace Korvo.Tests.DevTools;

using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Tests.Server;

/// <summary>The server's commands for testers, which nobody else may use.</summary>
public sealed class TesterRuleTests() : ServerFixture(BuiltContent.Game)
{
    /// <summary>
    /// The channel may stay empty for a command, but a plain chat line is then refused.
    /// </summary>
    static string SendChatLine(TestClient player, string line, string channel = "") =>
        player.SendRequest(RemoteEventName.chat, new SendChatMessageData { Channel = channel, Message = line }).Error;

    /// <summary>
    /// Returns the whole reply, because a successful one has a type of its own that carries the
    /// panel's text.
    /// </summary>
    static RemoteModel LoadPanel(TestClient player, string name) =>
        player.SendRequest(RemoteEventName.adm_macros_get, new SimpleStringDto { Data = name });

    static string SavePanel(TestClient player, string name, string text) =>
        player
            .SendRequest(
                RemoteEventName.adm_macros_save,
                new CheatPanelSaveRequestDto { PanelName = name, PanelData = text }
            )
            .Error;

    [Fact]
    public void Saved_panels_are_shared_by_all_testers()
    {
        Assert.Equal("ok", SavePanel(Ada, "mine", "alias a b"));
        Assert.Equal("alias a b", Assert.IsType<CheatPanelLoadResultModel>(LoadPanel(Bob, "mine")).PanelData);
        Assert.Equal("error_no_such_panel", LoadPanel(Bob, "other").Error);
    }

    [Fact]
    public void Panels_without_a_name_or_with_too_long_texts_are_refused()
    {
        // The limits are 64 characters for a name and 65536 for a text, so the last two cases are
        // each one character too long.
        var refused = new[]
        {
            ("", "x"),
            (null, "x"),
            ("x", null),
            (new('n', 64 + 1), "x"),
            ("x", new string('t', 64 * 1024 + 1)),
        };
        // Any error will do here; only the refusal matters.
        foreach (var (name, text) in refused)
            Assert.NotEqual("ok", SavePanel(Ada, name, text));
    }

    /// <summary>The server must know every command in the panel that all testers start with.</summary>
    [Fact]
    public void The_default_panel_contains_only_existing_commands()
    {
        const string defaultPanel = "QA";
        var lines = Assert
            .IsType<CheatPanelLoadResultModel>(LoadPanel(Ada, defaultPanel))
            .PanelData.Split('\n', StringSplitOptions.RemoveEmptyEntries);
        // Splitting at the quotes isolates each command line, and its second word is the command's
        // name: alias X "!adm speedup" yields speedup.
        var commands = lines
            .SelectMany(line => line.Split('"'))
            .Where(text => text.StartsWith("!adm "))
            .Select(text => text.Split(' ')[1])
            .ToList();
        // Guards the next check, which would also pass if no command had been found.
        Assert.True(commands.Count > 5);
        Assert.Empty(commands.Except(HandlerRegistry.Default.Commands.Keys));
    }

    [Fact]
    public void Unknown_tester_commands_are_refused_and_not_sent_to_the_chat()
    {
        const string channel = "general";
        Assert.Equal("ok", SendChatLine(Ada, "Hello!", channel));
        // Shows that Bob does receive chat events, and takes them away so that the later check
        // covers only the refused commands.
        Assert.Contains($"{RemoteEventName.chat}", Bob.TakeEventNames());

        Assert.Equal("error_unknown_command", SendChatLine(Ada, "!adm dance", channel));
        // An unknown command is reported even without a channel, so the command is examined before
        // the channel.
        Assert.Equal("error_unknown_command", SendChatLine(Ada, "!adm dance", channel: ""));
        Assert.DoesNotContain($"{RemoteEventName.chat}", Bob.TakeEventNames());
    }

    [Fact]
    public void A_line_without_adm_is_no_command_but_a_chat_line()
    {
        Bob.TakeEventNames(); // Only later events count.
        // Unlike a command, a chat line needs a channel, and there is none here.
        Assert.Equal("error_no_channel", SendChatLine(Ada, "speedup"));
        Assert.Equal("error_no_channel", SendChatLine(Ada, "set_menu MainMenu")); // Only the client's console knows it.
        // The same word as above, again without a channel: the prefix alone makes it a command.
        Assert.Equal("ok", SendChatLine(Ada, "!adm speedup"));
        Assert.DoesNotContain($"{RemoteEventName.chat}", Bob.TakeEventNames());
    }

    [Fact]
    public void A_production_server_refuses_all_tester_requests()
    {
        using var server = new InProcessServer(content: BuiltContent.Game, isTestRealm: false);
        var player = new TestClient(server);
        // The sign-in has to succeed, so that the refusals below come from the realm and not from
        // a missing session.
        Assert.Equal("ok", player.SignIn());
        foreach (string command in HandlerRegistry.Default.Commands.Keys)
            Assert.Equal("error_no_test_realm", SendChatLine(player, "!adm " + command));
        Assert.Equal("error_no_test_realm", LoadPanel(player, "QA").Error);
        Assert.Equal("error_no_test_realm", SavePanel(player, "mine", "x"));
    }
}
