/*
 * Lets a Monkey act at random in sessions without a window, and follows fixed routes to windows
 * that chance would rarely open. Mostly the session itself is the judge, as an error in it ends
 * the test. The battle test and the routes also assert which screens or windows have been seen.
 * Two tests first bring the game into an awkward state, a preview or a restart, and wait until it
 * is reached before the monkey takes over.
 */
namespace Korvo.Tests;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.Tasks;

/// <summary>
/// The seeds are fixed, so that each run does the same. For other seeds and more steps, use ./drive late 'monkey
/// 20000'.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class MonkeyTests
{
    [Trait("Takes", "long")]
    [Theory]
    [InlineData("new", 1)]
    [InlineData("middle", 2)]
    [InlineData("late", 3)]
    public void Random_actions_never_break_the_game(string savedGame, int seed) =>
        new PlaySession(savedGame).WithoutWindow.Run(game => new Monkey(game, seed, Console.Out).Run(1000));

    [Fact]
    public void Random_actions_in_a_battle_never_break_the_game() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // One monkey serves all runs, so its visited nodes add up, and the win and the defeat
            // can come from different battles.
            var monkey = new Monkey(game, seed: 4, Console.Out, battleEvery: 1);
            string[] battle =
            [
                "PreBattleScreen",
                "BattleScreenNode",
                "BattleSettingsPopupNode",
                BattleActions.GiveUpPopup,
                "BattleWinNode",
                "BattleLoseNode",
            ];
            // The winner is random, and changes with every change of the game.
            for (int outings = 0; outings < 5 && battle.Except(monkey.VisitedNodes).Any(); outings++)
                monkey.Run(400);
            // After at most 5 * 400 = 2000 steps, the failure lists the nodes that are still
            // missing.
            Assert.Empty(battle.Except(monkey.VisitedNodes));
        });

    [Fact]
    public void The_monkey_restarts_the_game_after_the_new_player_preview() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // The saved game's level must differ from 1. Otherwise both waits below would succeed
            // at once and could not tell the preview from the real player.
            int levelBefore = GetLevel();
            game.SendUiMessage("ShowSmallTests")
                .Tap("Show a new player")
                .Pair.WaitUntil(() => GetLevel() == 1, "the new player");

            // The server's data replaces the preview.
            game.Pair.Server.Game.RunTurn(game.Pair.GuestId, turn => turn.Refresh(RemoteEventName.player));
            // The monkey may start only when the old level is back, which shows that the server's
            // data has arrived.
            game.Pair.WaitUntil(() => GetLevel() == levelBefore, "the real player");
            new Monkey(game, seed: 5, Console.Out).Run(1);

            // The service is fetched again at each call, so the waits see the present value even
            // if the object behind it has been replaced.
            int GetLevel() => game.GetService<PlayerAccountInfo>().Level.Value;
        });

    [Fact]
    public void The_monkey_waits_while_the_game_returns_to_a_battle() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.StartBattle("camp_1_1").GetService<TaskFactory>().Create<RestartTask>().Start();
            // The restart is only started above. Without this wait, the monkey could still find
            // the battle that is about to end.
            game.Pair.WaitUntil(() => Screen.CurrentNode == "LoginScreenNode", "the login");
            new Monkey(game, seed: 6, Console.Out).WaitAtMost(seconds: 700);
            // Coming back to the town shows that the game can be used again after the wait.
            game.ReturnToTown();
        });

    /// <summary>
    /// Routes to windows that random taps would hardly ever reach. Each run reports at its end which other windows are
    /// missing.
    /// </summary>
    [Theory]
    [InlineData("late", "MergeConfirmPopupView")]
    [InlineData("late", "ArtifactConsumptionPopupView")]
    [InlineData("late", "RequestConfirmPopupView")]
    [InlineData("new", "RequestConfirmPopupView")]
    [InlineData("late", "EnchantInsertPopupView")]
    [InlineData("late", "SellWarningPopupView")]
    [InlineData("late", "DuelInvitePopupView")]
    [InlineData("late", "ResurrectUnitConfirmPopupView")]
    [InlineData("late", "ResurrectUnitPopupView")]
    [InlineData("late", "AddBountyPopupView")]
    [InlineData("late", "ComplexGrindLootPopupView")]
    [InlineData("middle", "GrindLootPopupView")]
    [InlineData("late", "LabyrinthBuyBloodPopupView")]
    [InlineData("late", "PvPTierChangeScreenView")]
    [InlineData("new", "DownloadMainContentWarningPopupView")]
    [InlineData("new", "ForceRegistrationPopupView")]
    public void Random_routes_reach_windows_that_are_hard_to_find(string savedGame, string window) =>
        new PlaySession(savedGame).WithoutWindow.Run(game =>
        {
            bool isSeen = false;
            // Must be attached before the route runs. It looks at each completed frame and keeps a
            // hit through |=, so a window that has closed again by the end still counts.
            game.Pair.FrameCompleted += () => isSeen |= View.All.Any(view => view.IsVisible && view.ViewName == window);
            // The route is looked up by the name of the window, so each row above needs an entry
            // in Routes.
            new RandomRoutes(game, new(1)).Routes[window]();
            Assert.True(isSeen, Screen.Describe());
            // The window must also let the player leave again.
            game.ReturnToTown();
        });
}
