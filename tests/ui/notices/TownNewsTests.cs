/*
 * Checks that a popup which the game opened by itself returns after an interruption. Each case of
 * the one test names a popup and an interruption: ShowPopup brings up the first from the town,
 * Interrupt carries out the second, and the test then waits for the same screen node. At the end
 * the main screen must be free again.
 */
namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Game.Shop;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;

/// <summary>News that the game shows by itself, while something else interrupts the player.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TownNewsTests
{
    /// <summary>
    /// These texts both choose the branch in ShowPopup and are looked for on the screen, so they
    /// must match the game's English texts exactly.
    /// </summary>
    const string Level = "New level!";
    const string Reward = "Resources collected";
    const string Offer = "A stroke of luck!";
    const string Challenge = "A challenge!";

    [Theory]
    [InlineData(Level, "a restart")]
    [InlineData(Level, "a duel")]
    [InlineData(Reward, "a duel")]
    [InlineData(Reward, "an offer below it expires")]
    [InlineData(Offer, "a duel")]
    [InlineData(Challenge, "another screen")]
    public void An_interrupted_popup_is_open_again_when_the_player_returns(string news, string interruption) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Opens the offer first, so that the reward then lies on top of it.
            if (interruption.Contains("offer"))
                game.Tap("OfferShortcut");
            ShowPopup(game, news);
            game.WaitForIdle().ExpectVisible(news);
            // Remembered before the interruption, because the name of the node is how the return
            // is recognized.
            string popup = Screen.CurrentNode;
            Interrupt(game, interruption);
            game.WaitUntil(() => Screen.CurrentNode == popup, news).Wait(0.6).ExpectVisible(news);
            // This popup asks for a choice and has to be answered before the player can leave.
            if (news == Offer)
                game.Tap("Keep this one");
            game.ReturnToTown().WaitForIdle();
            Assert.True(game.GetService<MainScreenWaiter>().IsMainScreenFree); // for the next element in the queue
        });

    static void ShowPopup(Driver game, string news)
    {
        if (news == Level)
            game.GetService<LevelUpQueue>().Add(new() { Level = 3, Reward = [] });
        else if (news == Reward)
            game.ShowReward(RewardsType.Simple);
        else if (news == Offer)
            game.SetNextOutcomes(false, false, false, false, true).Tap("TakeCraftButton");
        else
        {
            game.Tap("Storage"); // In the town, the popup would open at once, and only once.
            // Runs on the server in the name of a friend who is online. FriendId is the player
            // himself, so the challenge comes to him and not from him.
            game.RunTurn(turn =>
                turn.ForPlayer(turn.Account.FriendLists.Friends.Find(friend => turn.ForPlayer(friend).IsOnline()))
                    .ExecuteRequest(
                        RemoteEventName.try_create_duel_battle,
                        new DuelClientRequestModel { FriendId = turn.Player }
                    )
            );
            // Back in the town, the waiting challenge opens.
            game.WaitForIdle().GoBack();
        }
    }

    static void Interrupt(Driver game, string interruption)
    {
        switch (interruption)
        {
            case "a restart":
                game.Pair.RestartClient().Client.Start();
                break;
            case "a duel":
                game.ReceiveDuel().EnterArena().GiveUp().Tap("Leave");
                break;
            case "another screen":
                game.GoBack().Tap("Storage").GoBack();
                break;
            default:
                // Waits until even the longest offer has expired, with 5 seconds to spare: if 60
                // and 300 seconds are left, it waits 305.
                game.Wait(TimeSpan.FromSeconds(game.GetService<ShopStorage>().Offers.Max(offer => offer.TimeLeft) + 5));
                break;
        }
    }
}
