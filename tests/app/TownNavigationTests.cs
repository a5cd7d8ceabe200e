/*
 * Plays through the town's menus, popups and buttons in sessions at different stages of the game,
 * and checks what the player would see. Each test runs inside a play session, which hands it a
 * driver for taps, keys and waiting. Results are read from the current node, the open windows and
 * the visible texts, often compared with a copy taken before the action. Where a test needs
 * something from the server, it changes the account in a turn and then looks at the client.
 */
namespace Korvo.Tests.App;

using Korvo.App;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Social;
using Korvo.UI;

/// <summary>Opens the town's screens by the buttons that the player sees.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TownNavigationTests
{
    /// <summary>
    /// Names of nodes, as the current node reports them. The list of windows uses names of views
    /// instead, such as "TownScreenView".
    /// </summary>
    const string Town = "TownScreenNode";
    const string Building = "BaseBuildingScreenNode";
    const string Portraits = "ChangeAvatarPopupNode";

    /// <summary>
    /// Finds a button by the message it sends, so the test does not depend on its label. First
    /// throws if no active button sends the message, which fails the test at this point.
    /// </summary>
    static SceneObject FindNavButton(string message) =>
        SceneObject.FindActiveComponents<NavButton>().First(b => b.ClickEvents.Contains(message)).Object;

    static SceneObject FindPart(string view, string name) => View.Find(view).Object.FindDescendant(name);

    /// <summary>Taps several times in a single frame.</summary>
    static void TapRepeatedly(Driver game, SceneObject target, int times)
    {
        // The pointer is placed only once, so later taps hit the same point even if the first one
        // has already opened something there.
        PlayerInput.MovePointer(Driver.GetScreenPoint(target));
        for (; times > 0; times--)
        {
            // No frame passes between the taps, as with a very fast player. Waiting starts only
            // after the last one.
            PlayerInput.PressPointer();
            PlayerInput.ReleasePointer();
        }
        game.WaitForIdle();
    }

    [Fact]
    public void Screens_and_popups_open_from_the_town_and_Back_closes_them() =>
        PlaySession.New.Run(game =>
        {
            // Kept to prove at the end that every screen was closed again.
            string[] town = Screen.Windows;
            Assert.Equal(
                [
                    "CityScreenView",
                    "CityVignetteScreenView",
                    "CrossView",
                    "CurrencyScreenView",
                    "SideMenuView",
                    "TopBarView",
                    "TownScreenView",
                ],
                town
            );

            // Three taps must open the storage once: a single Back has to lead to the town, where
            // the next step looks for the forge.
            TapRepeatedly(game, FindNavButton("show_inventory_screen_node"), times: 3);
            Assert.Equal(["CurrencyScreenView", "FullInventoryScreenView"], Screen.Windows);
            game.CheckScreen("Town 1 storage");
            game.GoBack();

            TapRepeatedly(game, Screen.FindObjects("Forge")[0], times: 2);
            Assert.Equal(Building, Screen.CurrentNode);
            string[] building = Screen.Windows;
            // Taps without waiting and runs just three frames, so that Back comes while the popup
            // is still opening.
            game.CheckScreen("Town 2 building")
                .TapWithoutWaiting(Driver.GetScreenPoint(FindNavButton("show_change_avatar_node")))
                .Pair.Step(3);
            game.GoBack(); // Too early: the popup is still opening.
            // Back was ignored: the building is still there and the popup was added. The names are
            // sorted because the list of windows is in alphabetical order.
            Assert.Equal(building.Append("ChangeAvatarPopupView").Order(), Screen.Windows);
            // The second tap must not reach the building below. Its windows stay open until the
            // next Back.
            TapRepeatedly(game, FindPart("ChangeAvatarPopupView", "close"), times: 2);
            Assert.Equal(building, Screen.Windows);
            game.GoBack();
            Assert.Equal(town, Screen.Windows);
        });

    [Fact]
    public void Back_in_town_asks_whether_to_quit_and_Back_again_cancels() =>
        PlaySession.New.Run(game =>
        {
            // The first Back opens the question and the second closes it, which must count as a
            // refusal and not as consent to quit.
            game.GoBack().ExpectVisible("Leaving Korvo").CheckScreen("Town 5 leaving").GoBack();
            Assert.False(DialogWindow.IsAnyShowed);
            Assert.False(Device.IsQuitting);
            Assert.Equal(Town, Screen.CurrentNode);
        });

    [Fact]
    public void Every_button_in_town_has_an_effect() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // Markers only move the camera, and have their own tests.
            var buttons = Screen.ClickTargets.Where(target =>
                target.GetComponent<Button>() != null && target.GetComponent<SimpleBubbleWidget>() == null
            );
            foreach (var button in buttons)
            {
                // Read anew for each button, because an earlier tap may have changed the texts for
                // good.
                string[] atRest = Screen.Texts;
                game.Tap(button);
                // Leaving the town's node or changing any visible text counts as an effect. A
                // dialog that opens over the town passes through its texts. The name of the button
                // becomes the message of a failure.
                Assert.True(
                    Screen.CurrentNode != Town || !Screen.Texts.SequenceEqual(atRest),
                    Screen.GetDisplayName(button)
                );
                // The next button belongs to the town, so its tap would miss if another screen
                // were still open.
                game.ReturnToTown().Wait(4);
            }
        });

    [Fact]
    public void Chat_and_clan_buttons_appear_when_the_server_enables_them() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The chat is switched off directly in the client's data, the clans through the
            // account on the server. Both buttons must be gone first, or their later appearance
            // would prove nothing.
            game.GetService<ChannelsData>().IsChatEnabled = false;
            EnableClans(false);
            Assert.Equal((0, 0), (Screen.FindObjects("Chat").Length, Screen.FindObjects("Clan").Length));
            game.RunTurn(turn => turn.Refresh(RemoteEventName.chat_list)).WaitForIdle().ExpectVisible("Chat");
            // The refresh of the chat list must not bring back the clan button, which depends on
            // its own flag.
            Assert.Empty(Screen.FindObjects("Clan"));
            EnableClans(true);
            game.ExpectVisible("Clan");

            // Sets the flag and refreshes the player in the same turn, then waits, so that the
            // caller can check the buttons at once.
            void EnableClans(bool isEnabled) =>
                game.RunTurn(turn =>
                    {
                        turn.Account.Info.IsClansEnabled = isEnabled;
                        turn.Refresh(RemoteEventName.player);
                    })
                    .WaitForIdle();
        });

    [Fact]
    public void A_selected_portrait_is_applied() =>
        PlaySession.New.Run(game =>
        {
            game.Tap(FindNavButton("show_change_avatar_node"));
            Assert.Equal(Portraits, Screen.CurrentNode);
            // There is nothing to confirm until a portrait has been selected.
            Assert.Empty(Screen.FindObjects("confirm"));

            game.Tap("face_hero_10").CheckScreen("Town 3 portraits").Tap("confirm");
            // Confirming also closes the popup, without a Back.
            Assert.Equal(Town, Screen.CurrentNode);
            Assert.Equal("face_hero_10", game.GetService<PlayerAccountInfo>().AvatarIcon.Value);
            game.CheckScreen("Town 4 new portrait");
        });

    [Fact]
    public void A_frame_can_be_selected_as_soon_as_it_is_earned() =>
        PlaySession.Middle.Run(game =>
        {
            game.RunTurn(turn =>
                {
                    // The mission is granted and its victory published during the running session,
                    // so the frame must become selectable without a restart.
                    turn.Grant(ItemType.MISSION.Of("camp_3_8"));
                    turn.Publish(new MissionWon("camp_3_8", ""));
                })
                .Tap("Marta")
                .Tap("Portrait")
                .Tap("Frames")
                .Tap("frame-summit")
                .CheckScreen("Town frames")
                .Tap("Choose");
            // The tile is called "frame-summit" on the screen, but the account stores the name
            // with an underscore.
            Assert.Equal("frame_summit", game.GetService<PlayerAccountInfo>().AvatarBorder.Value);
        });

    [Fact]
    public void Changing_the_tab_clears_the_selection_and_Enter_confirms_a_new_name() =>
        PlaySession.Middle.Run(game =>
        {
            var me = game.GetService<PlayerAccountInfo>();
            // The frame worn before the test. It must survive, because a frame is selected below
            // but never chosen.
            string frame = me.AvatarBorder.Value;
            // Selects a frame, then leaves the tab and comes back. The button to choose it must be
            // gone.
            game.Tap("Marta").Tap("Portrait").Tap("Frames").Tap("frame-laurel").Tap("Portraits").Tap("Frames");
            Assert.Empty(Screen.FindObjects("Choose"));
            game.Tap("frame-laurel").Tap("Portraits").Tap("face_hero_4").Tap("Choose");
            // Only the portrait selected last was applied. Its tile is "face_hero_4", while the
            // account calls this avatar "mage".
            Assert.Equal(("mage", frame), (me.Avatar.Value, me.AvatarBorder.Value));
            game.Tap("Rename").TypeText("Ada").PressKey(Key.Enter);
            Assert.Equal("Ada", me.Name.Value);
        });

    [Fact]
    public void Hidden_windows_are_unloaded_on_low_memory_and_can_be_reopened() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Opens the storage once, so that a hidden window is left behind. The next check makes
            // sure of that, as otherwise there would be nothing to unload.
            game.Tap("Storage").ReturnToTown();
            Assert.NotNull(View.Find("FullInventoryScreenView"));
            game.GetService<PerformanceController>().FreeMemory();
            Assert.Null(View.Find("FullInventoryScreenView"));
            // The window has to be loaded again here, and its text shows that it came back with
            // its content.
            game.ExpectVisible("Storage").Tap("Storage").ExpectVisible("Room for gear").ReturnToTown();
        });
}
