/*
 * Checks what taps do when they come early, twice, or while a reply is still pending. The search
 * for double costs is left to DoubleClickCheck and split into parts. The other tests play the late
 * game and mix Tap with TapWithoutWaiting and short waits, so that they decide themselves when
 * each tap happens. They then read the outcome from a service, a callback flag or the server's
 * account.
 */
namespace Korvo.Tests;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class DoubleTapTests
{
    /// <summary>
    /// Must equal the number of rows below, which pass 0 to 3. With a greater number, some parts
    /// would not be run at all.
    /// </summary>
    const int Parts = 4;

    [Trait("Takes", "long")]
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Tapping_twice_pays_only_once(int part) => Assert.Empty(DoubleClickCheck.FindUnwantedCosts(part, Parts));

    /// <summary>A button is ready at once if the player himself has just chosen what it shows.</summary>
    [Fact]
    public void A_button_for_something_the_player_just_selected_works_at_once() =>
        PlaySession.Late.Run(game =>
        {
            game.Tap("Craft").Tap("tabs/Farm").Wait(1);
            int crafts = game.GetService<CraftStorage>().AllActiveCraftCount;
            // The start button is tapped only 0.2 seconds after the recipe. The number of active
            // crafts must still rise by exactly one.
            game.TapWithoutWaiting("recipes/cloth").Wait(0.2).TapWithoutWaiting("StartButton").WaitForIdle();
            Assert.Equal(crafts + 1, game.GetService<CraftStorage>().AllActiveCraftCount);
        });

    [Fact]
    public void A_question_that_replaces_another_ignores_taps_at_first() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The player is about to answer the first question.
            Ask("message.warning", null);
            game.Wait(0.5);
            // The point is taken from the first question and used again for the second, so the tap
            // lands where the player was already aiming.
            var yesButton = Driver.GetScreenPoint("Yes");
            PlayerInput.MovePointer(yesButton);
            game.Wait(2);

            // The second question replaces it just before he taps.
            bool isAnswered = false;
            // The first question has no callback for yes, so the flag can only be set by an answer
            // to this one.
            Ask("message.error", () => isAnswered = true);
            game.Wait(0.2).TapWithoutWaiting(yesButton).Wait(0.2);
            Assert.False(isAnswered);

            // The second question must still be open and take this tap, which shows that the early
            // tap neither answered nor closed it.
            game.Tap("Yes");
            Assert.True(isAnswered);

            static void Ask(string title, Action yes) =>
                DialogWindow.Instance.ShowDialogYesNo(title, "message.warning", yes, null);
        });

    /// <summary>The reply is late or lost, or the connection breaks.</summary>
    [Theory]
    [InlineData("late", 2)]
    [InlineData("lost", 35)]
    [InlineData("cut", 5)]
    public void A_button_waits_for_its_reply_but_not_forever(string trouble, double seconds) =>
        PlaySession.Late.Run(game =>
        {
            const string research = "tech_bellows";
            var server = game.Pair.Server;
            game.RunTurn(turn =>
            {
                // Level 1 is the known start: a purchase that counts once gives 2, and one that is
                // lost leaves 1.
                turn.Account.Technologies.Find(known => known.Id == research).Level = 1;
                turn.GrantBeyondLimits(ItemType.COIN.Of("ingot", 900), ItemType.COIN.Of("soft", 90000));
                turn.Refresh(RemoteEventName.player);
            });

            OpenResearch();
            var buyButton = Driver.GetScreenPoint("affordable");
            if (trouble == "lost")
                server.DroppedEvents.Add($"{RemoteEventName.callback}");
            else
                server.IsHanging = true;
            // The button is tapped three times before any reply arrives, but only one level may be
            // bought, so the second and third tap must have no effect.
            game.WaitForButtonAt(buyButton)
                .TapWithoutWaiting(buyButton)
                .Wait(1)
                .TapWithoutWaiting(buyButton)
                .SaveScreenshot($"waits {trouble}")
                .TapWithoutWaiting(buyButton);
            // The connection is cut while the server still hangs. In the opposite order, the
            // server could handle the request first, and the level would no longer stay at 1.
            if (trouble == "cut")
                server.DropConnections();
            server.IsHanging = false;
            server.DroppedEvents.Clear();
            game.Wait(seconds).WaitForRecovery();

            // After a broken connection the window is opened anew. In the other two cases it must
            // still be there, with a button that works again.
            if (trouble == "cut")
                OpenResearch();
            Assert.True(Screen.GetButtonAt(Driver.GetScreenPoint("affordable")).AcceptsTaps);

            // If the connection breaks, the request is lost too.
            int? level = null;
            // The level is read in a turn on the server, so it shows what was really bought and
            // not what the client displays.
            game.RunTurn(turn => level = turn.Account.GetTechnologyLevel(research));
            Assert.Equal(trouble == "cut" ? 1 : 2, level);

            void OpenResearch() => game.ReturnToTown().Tap("School").Tap("Research").Tap("Bigger Bellows");
        });
}
