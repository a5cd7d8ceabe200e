/*
 * Works the testers' menu by taps and typing, then checks the outcome in the console, on the
 * server or on the screen. The console keeps the menu as alias lines: a section is an alias that
 * lists its entries, and a command is an alias of quoted command lines. GetCheatData returns these
 * lines as text, so the editing tests look for a line in it or compare the whole text before and
 * after. The tests run in saved sessions, except for the one that starts over with a new account,
 * which sets up its own client and server.
 */
namespace Korvo.Tests.DevTools;

using Korvo.Core;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.LocalServer;
using Korvo.UI.Screens;

/// <summary>Uses the testers' menu by taps on the screen.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TesterMenuTests
{
    static QAConsole GetConsole(Driver game) => game.GetService<SpecialReactiveProperty<QAConsole>>().Value;

    [Fact]
    public void The_tester_menu_finishes_crafts_and_grants_items() =>
        PlaySession.Middle.Run(game =>
        {
            // Reads within a turn on the server, so the checks see the server's account and not
            // what the client displays.
            T Server<T>(Func<Turn, T> read) => game.Pair.RunTurn(read);

            game.ToggleTesterMenu().Tap("QA").CheckScreen("Tester menu");
            // TrueForAll is true for an empty list, so this also proves that at least one craft is
            // still running. Without that, the check after the tap would show nothing.
            Assert.False(Server(turn => turn.Account.RunningCrafts.TrueForAll(turn.IsCraftDone)));
            game.Tap("Finish_crafts");
            Assert.True(Server(turn => turn.Account.RunningCrafts.TrueForAll(turn.IsCraftDone)));
            // The counts are taken before the tester's commands, since the saved account already
            // has recipes and items.
            int recipes = Server(turn => turn.Account.Recipes.Count);
            int kinds = Server(turn => turn.Account.Inventory.Count);
            game.Tap("All_recipes").Tap("Goods").Tap("All_items").Wait(1);
            Assert.True(Server(turn => turn.Account.Recipes.Count) > recipes);
            Assert.True(Server(turn => turn.Account.Inventory.Count) > kinds);
        });

    [Fact]
    public void Menu_sections_and_commands_can_be_added_edited_and_deleted() =>
        PlaySession.Middle.Run(game =>
        {
            // The space in the typed name becomes an underscore, so the section is tapped as
            // My_things from here on.
            game.ToggleTesterMenu()
                .Tap("QA")
                .Tap("New section")
                .Tap("name")
                .TypeText("My things")
                .CheckScreen("Tester section")
                .Tap("Save")
                .Tap("My_things");
            // Each line in the CommandLine field becomes one quoted part of the alias, so Enter
            // separates two commands that a single tap on Greet runs.
            game.Tap("New command")
                .Tap("name")
                .TypeText("Greet")
                .Tap("CommandLine")
                .TypeText("alias greeted")
                .PressKey(Key.Enter)
                .TypeText("alias all a b")
                .CheckScreen("Tester command")
                .Tap("Save")
                .Tap("My_things")
                .Tap("Greet")
                .CheckScreen("Tester own menu");
            // The alias named all exists only if the tap on Greet has run its second line, so its
            // entries a and b prove that the command works.
            Assert.Equal(["a", "b"], GetConsole(game).GetMenuList("set_menu all"));
            Assert.Contains(
                "alias My_things Greet\nalias Greet \"alias greeted\" \"alias all a b\"\n",
                GetConsole(game).GetCheatData()
            );

            // With another name, the changed command is saved as a copy.
            game.Tap("Greet/edit").TypeText("All").Tap("CommandLine").TypeText(" too").Tap("Save").Tap("My_things");
            // Typing adds to the text that is already there: Greet and All give GreetAll. The
            // section lists the copy after the command it was made from.
            Assert.Contains("alias My_things Greet GreetAll\n", GetConsole(game).GetCheatData());
            Assert.Contains(
                "alias GreetAll \"alias greeted too\" \"alias all a b\"\n",
                GetConsole(game).GetCheatData()
            );
            // Greet was left unchanged by the saving of the copy, so it can be deleted by its old
            // name, and only GreetAll remains in the section.
            game.Tap("Greet/edit").Tap("Delete");
            Assert.Contains("alias My_things GreetAll\n", GetConsole(game).GetCheatData());
        });

    /// <summary>Sections and commands are aliases of the same console.</summary>
    [Theory]
    [InlineData("Crafts")] // The selected section.
    [InlineData("Goods")]
    [InlineData("MainMenu")]
    public void A_command_cannot_replace_a_section(string section) =>
        PlaySession.Middle.Run(game =>
        {
            game.ToggleTesterMenu().Tap("QA");
            // The whole text is compared, so a refused command may not leave a trace in any other
            // alias either.
            string before = GetConsole(game).GetCheatData();
            game.Tap("New command").Tap("name").TypeText(section).Tap("CommandLine").TypeText("alias a b").Tap("Save");
            Assert.Equal(before, GetConsole(game).GetCheatData());
            game.ExpectVisible("Save"); // The tester can still choose another name.
        });

    [Fact]
    public void A_section_cannot_replace_a_command() =>
        PlaySession.Middle.Run(game =>
        {
            game.ToggleTesterMenu().Tap("QA");
            string before = GetConsole(game).GetCheatData();
            // Finish_crafts is a command of the starting menu, so a section with this name would
            // overwrite its alias.
            game.Tap("New section").Tap("name").TypeText("Finish_crafts").Tap("Save");
            Assert.Equal(before, GetConsole(game).GetCheatData());
        });

    /// <summary>Earlier versions of the menu allowed such names.</summary>
    [Fact]
    public void A_command_with_the_name_of_a_section_can_be_deleted() =>
        PlaySession.Middle.Run(game =>
        {
            game.ToggleTesterMenu().Tap("QA");
            // Submitted straight to the console, because the menu refuses to save a command named
            // like a section.
            GetConsole(game).Submit("alias Crafts Finish_crafts Goods");
            // Goods is now both a section and an entry of Crafts, so two edit buttons match. The
            // second one belongs to the entry, as the remaining alias line shows.
            game.Tap("Crafts").Tap("Goods/edit #2").Tap("Delete");
            Assert.Contains("alias Crafts Finish_crafts\n", GetConsole(game).GetCheatData());
        });

    [Fact]
    public void A_command_without_a_name_is_not_saved() =>
        PlaySession.Middle.Run(game =>
        {
            game.ToggleTesterMenu().Tap("QA");
            string before = GetConsole(game).GetCheatData();
            // The name field is left empty on purpose; only the command line is filled in.
            game.Tap("New command").Tap("CommandLine").TypeText("Finish_crafts").Tap("Save");
            Assert.Equal(before, GetConsole(game).GetCheatData());
            game.ExpectVisible("Save"); // The tester can still enter a name.
        });

    [Fact]
    public void Loading_a_menu_from_the_server_can_be_cancelled() =>
        PlaySession.Middle.Run(game =>
        {
            game.ToggleTesterMenu().Tap("QA").Tap("Menus on the server").Tap("panelName").TypeText("QA");
            // This alias exists only in the local console, so it shows whether a loaded menu has
            // replaced the local one.
            GetConsole(game).Submit("alias Own a b");
            // The delay keeps the request open long enough to cancel it. Cancel comes after 0.5
            // seconds, and the further 3 seconds last beyond the moment when the reply is due, at
            // 2 seconds.
            game.Pair.Server.Delay = TimeSpan.FromSeconds(2);
            game.TapWithoutWaiting("Load").Wait(0.5).Tap("Cancel").ExpectVisible("New section").Wait(3);
            Assert.Contains("alias Own a b\n", GetConsole(game).GetCheatData()); // The late reply was ignored.
        });

    [Fact]
    public void Tester_commands_unlock_the_arena_and_the_labyrinth() =>
        PlaySession.New.Run(game =>
        {
            // The commands go to the server as chat lines, so the test waits until the game is
            // idle before it looks for what they unlock.
            foreach (string command in new[] { "arena", "labyrinth" })
                GetConsole(game).Submit("!adm " + command);
            game.WaitForIdle().Tap("Battle").Tap("Arena").CheckScreen("Tester arena").ReturnToTown();
            game.OpenLabyrinth().CheckScreen("Tester labyrinth");
        });

    [Fact]
    public void The_W_key_wins_a_battle() =>
        PlaySession.Middle.Run(game =>
        {
            game.StartBattle("camp_1_1").PlaceHeroes().StartRound();
            game.PressKey(Key.W).WaitForResult().CheckScreen("Tester victory");
            Assert.Equal("BattleWinNode", Screen.CurrentNode);
        });

    /// <summary>
    /// A number after the only underscore goes up by one, as from abc_4 to abc_5. An id without a
    /// number, or with a further underscore as in a_b_4, gets _0 at its end instead.
    /// </summary>
    [Theory]
    [InlineData("abc", "abc_0")]
    [InlineData("abc_4", "abc_5")]
    [InlineData("a_b_4", "a_b_4_0")]
    public void A_new_account_gets_the_next_id(string before, string after) =>
        Assert.Equal(after, DeleteProfilePanel.GetNextId(before));

    [Fact]
    public void A_tester_can_start_over_with_a_new_account()
    {
        // This test runs outside PlaySession, so it has to load the saved game, dispose of the
        // pair and look for logged errors itself.
        using var pair = new ClientServerPair();
        SavedGame.Get("middle").Load(pair);
        var game = new Driver(pair.StartGame()).WaitForIdle().ToggleTesterMenu().Tap("QA");
        // Must be read before starting over, which changes the device id.
        string before = pair.GetService<Korvo.Net.LoginData>().DeviceId;
        game.Tap("New account").CheckScreen("Tester new account").Tap("Start over");
        pair.WaitUntil(() => Screen.FindObjects("Play as a guest").Length > 0, "the sign-in").Step(60);

        // The level and power of the old account are hidden.
        var lastSessions = SceneObject.FindActiveComponents<LastLoginSessionWidget>();
        // Without any widget, the next check would pass without having looked at anything.
        Assert.NotEmpty(lastSessions);
        // Inactive labels are left out: they may keep the old text as long as the player cannot
        // see it.
        Assert.Empty(
            lastSessions.SelectMany(session => session.Object.GetComponentsInChildren<Label>(includeInactive: false))
        );

        // An ordinary wait is avoided here, so that a warning would still be on the screen when
        // the texts are read.
        game.TapWithoutWaiting("Play as a guest");
        pair.Step(60);
        Assert.DoesNotContain("Another town?", Screen.Texts); // The warning about a different account.
        pair.WaitForTown();
        // Each device id has its own account. The number distinguishes those of the same tester.
        Assert.Equal(before + "_0", pair.GetService<Korvo.Net.LoginData>().DeviceId);
        PlaySession.ThrowOnLoggedErrors(pair);
    }
}
