/*
 * Swaps single request handlers of the in-process server for ones that refuse or grant a request,
 * and checks how the client recovers. Each test passes one of the nested handler classes to
 * RunWithHandlers, which builds a client and server with these rules from a saved game and hands a
 * Driver to the test. The cases are a start refused because of another battle, a battle that is
 * over before the player joins, and a chest that is refused or granted.
 */
namespace Korvo.Tests.Battle;

using System.Text.RegularExpressions;
using Korvo.Battle;
using Korvo.Core;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.UI;

/// <summary>Replies about a battle that the local server never sends.</summary>
public sealed class UnusualBattleReplyTests
{
    /// <summary>The client can only leave the other battle while it is connected to the battle server.</summary>
    [Theory]
    [InlineData(false, "try_battle_start")]
    [InlineData(true, "try_battle_start battle_leave try_battle_start")]
    public void A_blocking_battle_is_left_once_if_possible_and_then_reported(bool isConnected, string sent) =>
        RunWithHandlers(
            typeof(RefusedStartHandlers),
            game =>
            {
                if (isConnected)
                    game.Pair.GetService<WebSocketClient>("BattleSocket").Connect("ws://127.0.0.1:1", null, null);
                var starter = game.WaitForIdle().GetService<BattleStarterController>();
                // Requests sent while the game started must not count, so the log is emptied just
                // before the attempt.
                game.Pair.Log.Clear();
                starter.TryStartMission(
                    game.GetService<CampaignStorage>().FindMissionByName("camp_1_1"),
                    isAutoBattle: false,
                    checkPlayerHeroes: false
                );
                game.Pair.Step(100);
                // Extracts the names of the sent requests that contain "battle", in order. When
                // connected, the refused start is followed by one battle_leave and one more start;
                // as that is refused too, the client must stop there. Without a connection, a
                // single start is expected.
                var requests = game
                    .Pair.Log.Select(line => Regex.Match(line, @"Send (\w*battle\w*) with"))
                    .Where(match => match.Success);
                Assert.Equal(sent, string.Join(' ', requests.Select(match => match.Groups[1].Value)));
                // The starter must be free again after the failure, or no further battle could
                // begin.
                Assert.False(starter.BattleStartInProgress.Value);
                game.ExpectVisible("You're still in another battle. Please try again in a moment.");
            }
        );

    [Fact]
    public void Joining_a_battle_that_is_over_shows_a_message_and_returns_home() =>
        RunWithHandlers(
            typeof(EndedBattleHandlers),
            game =>
            {
                // Waits two more seconds before looking for the text, so a message that disappears
                // by itself would fail the test.
                game.ReceiveDuel().WaitUntil(() => DialogWindow.IsAnyShowed, "the message").Wait(2);
                game.ExpectVisible("error_battle_over".Translate())
                    .Tap("OK")
                    .WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town")
                    .ReturnToTown();
            }
        );

    [Fact]
    public void After_joining_a_rated_battle_too_late_the_player_can_search_again() =>
        RunWithHandlers(
            typeof(EndedBattleHandlers),
            game =>
            {
                game.Tap("Battle")
                    .Tap("Arena")
                    .Tap("Find an opponent")
                    .WaitUntil(() => DialogWindow.IsAnyShowed, "the message");
                game.Wait(2)
                    .Tap("OK")
                    .WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town")
                    .ReturnToTown();
                // The button must be offered again, which shows that the failed search has not
                // left the arena waiting for an opponent.
                game.Tap("Battle").Tap("Arena").ExpectVisible("Find an opponent").ReturnToTown();
            }
        );

    [Theory]
    [InlineData(typeof(RefusedChestHandlers), false)]
    [InlineData(typeof(GrantedChestHandlers), true)]
    public void The_ladders_chest_counts_as_collected_only_when_it_was_granted(Type rules, bool isCollected) =>
        RunWithHandlers(
            rules,
            game =>
            {
                // The chest is requested after giving up, when the result of the battle exists.
                // The ten steps give the reply time to arrive.
                game.StartBattle("camp_1_1").GiveUp().SendUiMessage("OpenChestReward").Pair.Step(10);
                // A refused chest stays uncollected and opens a dialog; a granted one is marked as
                // collected without any dialog.
                Assert.Equal(isCollected, BattleActions.BattleEnd.IsChestRewardCollected);
                Assert.Equal(!isCollected, DialogWindow.IsAnyShowed);
            }
        );

    static void RunWithHandlers(Type handlers, Action<Driver> test)
    {
        // Each run builds its own pair and disposes of it afterwards, so the special rules do not
        // reach other tests.
        using var pair = SavedGame
            .Get("late")
            .Load(new ClientServerPair(new InProcessServer(content: BuiltContent.Game, rules: new(handlers))))
            .StartGame();
        test(new Driver(pair).WaitForIdle());
    }

    static class RefusedStartHandlers
    {
        /// <summary>
        /// Refuses each attempt, including the one after leaving, so the test can tell a single
        /// retry from endless ones.
        /// </summary>
        [Request(RemoteEventName.try_battle_start)]
        static void Start(Turn turn, TryBattleStartData request) =>
            throw new Refusal(ServerError.ERROR_ALREADY_IN_BATTLE);

        /// <summary>
        /// Accepts the request without doing anything, which lets the client go on to its second
        /// attempt.
        /// </summary>
        [Request(RemoteEventName.battle_leave, AllowsAnonymous = true)]
        static void Leave(Turn turn, SimpleStringDto request) { }
    }

    static class EndedBattleHandlers
    {
        [Request(RemoteEventName.battle_ready)]
        static void Ready(Turn turn, BattleReady request) => throw new Refusal("error_battle_over");
    }

    static class RefusedChestHandlers
    {
        [Request(RemoteEventName.battle_chest_reward)]
        static RewardResultModel Open(Turn turn, SimpleStringDto request) => throw new Refusal(Refusal.BadRequest);
    }

    static class GrantedChestHandlers
    {
        /// <summary>
        /// An empty result is enough, since the client only has to see that the request succeeded.
        /// </summary>
        [Request(RemoteEventName.battle_chest_reward)]
        static RewardResultModel Open(Turn turn, SimpleStringDto request) => new();
    }
}
