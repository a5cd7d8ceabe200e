/*
 * Drives whole client sessions through the arena: finding an opponent, the duel, league, chest,
 * season change, replay and reconnection. A typical test writes the player's standing in a server
 * turn, lets the client become idle, then taps through the screens and checks texts, screenshots
 * or client services. Screen, PlacementActions and DialogWindow are static, and the shared xUnit
 * collection keeps the test classes in it from running in parallel. Within a session the steps
 * build on each other, so a stage that needs a certain standing has to set it before opening the
 * arena.
 */
namespace Korvo.Tests.Modes;

using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Game.Replay;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.UI;
using Korvo.UI.Window;

/// <summary>Sessions with the ladder.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class LadderTests
{
    /// <summary>Changes the player's data in the ladder. His heroes also become unbeatable.</summary>
    static void ChangeStanding(Driver game, Action<Standing> set)
    {
        // Both changes happen in one server turn. The callback edits the object that
        // GetUpdatedStanding returns, so callers only assign the fields that matter to them and
        // leave the rest as the session has it.
        game.Pair.RunTurn(turn =>
        {
            turn.MakeHeroesUnbeatable();
            set(turn.GetUpdatedStanding());
        });
        // Callers go on with taps or further turns, so the client first has to finish reacting to
        // this one.
        game.WaitForIdle();
    }

    /// <summary>
    /// Needs a search that has already been started, and heroes made unbeatable by an earlier
    /// ChangeStanding; otherwise the wait would not end or the duel could be lost. It stops at the
    /// result and returns the driver, so callers can check that screen.
    /// </summary>
    static Driver PlayAndWinDuel(Driver game) =>
        game.WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the duel").WaitForPlacement().FightUntilResult();

    /// <summary>
    /// One long session in which each stage starts from where the last one ended. The standing is
    /// set anew before most stages, so that the wins and chests counted so far do not decide the
    /// next one.
    /// </summary>
    [Fact]
    public void Arena_battles_determine_the_league_and_fill_the_chest() =>
        PlaySession.Late.Run(game =>
        {
            // The last calibration battle.
            ChangeStanding(
                game,
                standing =>
                {
                    standing.State = AccountLadderState.RANKING;
                    // Without a league, the one shown after the duel has to come from the
                    // calibration.
                    standing.League = null;
                    standing.BestLeague = null;
                    standing.Rating = 1000;
                    // Four of five battles are played: the welcome screen shows "4/5", and the
                    // next duel is the one that assigns the league.
                    standing.CalibrationBattlesPlayed = 4;
                    standing.ChestWins = 0;
                }
            );
            game.Tap("Battle")
                .Tap("Arena")
                .ExpectVisible("Welcome to the arena!")
                .ExpectVisible("4/5")
                .CheckScreen("ladder welcome")
                .Tap("Find an opponent");
            // After seven seconds "Cancel" is still there, so the search is running and has not
            // yet led to the duel.
            game.Wait(7).ExpectVisible("Cancel").CheckScreen("ladder opponent");
            PlayAndWinDuel(game).ExpectVisible("Finding your league").Tap("Your league").Wait(3);
            game.ExpectVisible("Bronze League").CheckScreen("ladder first league").Tap("Continue");
            // The result leads back to the town without a further tap. The standing is changed
            // only after that, once the league scenes are over.
            game.WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town").Wait(4);

            // The third victory in a league fills the chest.
            ChangeStanding(game, standing => standing.ChestWins = 2);
            // The badge is already active at two wins, before the duel that fills the chest.
            Assert.True(game.GetService<NotificationBadgeController>().IsBadgeActive(NotificationBadgeType.PVP_CHEST));
            // A double tap does not cancel the search that it has started.
            game.Tap("Battle")
                .Tap("Arena")
                .ExpectVisible("Next chest")
                .CheckScreen("ladder arena")
                .Tap("pay")
                .Tap(PlayerInput.Pointer);
            PlayAndWinDuel(game)
                .ExpectVisible("Open the chest")
                .CheckScreen("ladder result")
                .Tap("Open the chest")
                .Wait(3)
                .CheckScreen("ladder chest")
                .Tap("Collect");
            // "Next battle" starts a search straight from the result. Cancelling it must bring
            // back the arena with its search button.
            game.ExpectVisible("Next battle")
                .Tap("Next battle")
                .ExpectVisible("Cancel")
                .Tap("Cancel")
                .ExpectVisible("Find an opponent");
            // The wins went from 2 to 3 with the duel, and opening the chest used them up, so the
            // client's count is back at 0.
            Assert.Equal(0, game.GetService<LadderStorage>().LadderPlayerData.ChestWinsCount.Value);
            game.Tap("Leagues")
                .ExpectVisible("Bronze League")
                .CheckScreen("ladder leagues")
                .Tap("Ranking")
                .ExpectVisible("Old Bartholomew")
                .CheckScreen("ladder ranking")
                .GoBack();
            game.Tap("Bronze League")
                .ExpectVisible("The chest may hold")
                .CheckScreen("ladder what a chest holds")
                .GoBack()
                .ReturnToTown();

            // A double tap opens the chest only once.
            ChangeStanding(game, standing => standing.ChestWins = 3);
            // TapWithoutWaiting lets the second tap follow at once at the same pointer position,
            // before the game has settled after the first.
            game.Tap("Battle")
                .Tap("Arena")
                .Tap("Leagues")
                .TapWithoutWaiting("Open the chest")
                .Tap(PlayerInput.Pointer)
                .Wait(3)
                .Tap("Collect")
                .ReturnToTown();

            // After three chests, the next one has to wait until tomorrow.
            ChangeStanding(
                game,
                standing =>
                {
                    standing.ChestWins = 3;
                    // Three wins alone allowed a chest to be opened in the previous stage. With
                    // three chests taken as well, the screen shows the time until the next one
                    // instead.
                    standing.ChestsTaken = 3;
                }
            );
            game.Tap("Battle")
                .Tap("Arena")
                .ExpectVisible("Next chest in")
                .CheckScreen("ladder chests of today opened")
                .ReturnToTown();
        });

    [Fact]
    public void The_rating_is_known_as_soon_as_the_arena_opens() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // Opens the arena first. Otherwise, the new rating would look like the reward of the first duel.
            game.Pair.SendRequest(
                RemoteEventName.chat,
                new SendChatMessageData { Channel = "general", Message = "!adm arena" }
            );
            // The chat command is handled by the server, so its effect on the rating must reach
            // the client before the storage is read.
            game.WaitForIdle();
            // The expected value comes from the content tables, so a new first rating there needs
            // no change here. No arena screen is opened, so the client must know the rating
            // without one.
            Assert.Equal(
                BuiltContent.Game.Tables.Ladder.FirstRating,
                game.GetService<LadderStorage>().LadderPlayerData.Rating.Value
            );
        });

    [Fact]
    public void A_victory_during_the_season_change_still_raises_the_rating() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The reference for both halves of the final check. The duel's rating change must
            // start below 1400, which shows that the season lowered it first, and its gain must be
            // positive.
            const int ratingBefore = 1400;
            ChangeStanding(game, standing => standing.Rating = ratingBefore);
            // ChangeStanding requests no refresh itself. This turn sends the player's data, so
            // that the client enters the arena with the rating of 1400.
            game.Pair.RunTurn(turn => turn.Refresh(RemoteEventName.player));
            // The error has to be allowed before the duel, because the server's clock jumps to the
            // end of the season in the middle of it.
            game.AllowErrors("MissedBattleStep").Tap("Battle").Tap("Arena").Tap("pay");
            game.WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the duel").WaitForPlacement();

            // The new season begins during the duel, and lowers the rating before the victory raises it.
            game.Pair.Server.Time.Now = game.Pair.RunTurn(turn => turn.GetSeason().End);
            game.FightUntilResult().Wait(1);
            // The numbers are read from the battle scene's own container, which exists only while
            // that scene is loaded, so this comes before any return to the town.
            var end = Scenes.Find("Scene_Battle").Container.Resolve<BattleEnd>();
            // Single also fails if the rewards hold no rating item or more than one.
            var change = end.Rewards.OfType<EloRatingItem>().Single();
            Assert.True(
                change.BaseItemCount > 0 && change.RatingStart < ratingBefore,
                string.Join(' ', change.GetChangeStrings())
            );
        });

    [Fact]
    public void The_reward_of_an_ended_season_can_be_collected() =>
        PlaySession.Late.Run(game =>
        {
            // Adds the gift directly to the standing, so no season has to be played to its end.
            // The screen must show the translated season name, not the key "season.fox".
            ChangeStanding(
                game,
                standing =>
                    standing.SeasonGifts.Add(
                        new()
                        {
                            Id = "gift",
                            Place = 12,
                            SeasonName = "season.fox",
                            TierName = "league.gold",
                            TierIcon = "league-gold",
                            Rewards = [ItemType.COIN.Of("hard", 25)],
                        }
                    )
            );
            game.Pair.RunTurn(turn => turn.Refresh(RemoteEventName.player));
            game.WaitForIdle()
                .Tap("Battle")
                .Tap("Arena")
                .ExpectVisible("Season of the Fox")
                .CheckScreen("ladder season gift")
                .Tap("Collect");
            game.Wait(3).CheckScreen("ladder season chest").Tap("Collect");
            // Collecting must clear the client's record of the gift as well as the button; a
            // record left behind could offer the same reward again.
            Assert.False(game.GetService<LadderStorage>().LadderSeasonEndData.IsRewardExist);
            Assert.Empty(Screen.FindObjects("Collect"));
            game.ReturnToTown();
        });

    [Fact]
    public void A_new_season_is_seen_as_soon_as_it_begins() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Asks the server anew at each call, so the result follows the server's clock. It is
            // translated because it is compared with texts on the screen.
            string GetSeason() => game.Pair.RunTurn(turn => turn.GetSeason().Name).Translate();

            // One minute before the end of the season.
            game.Wait(game.Pair.RunTurn(turn => turn.GetSeason().End - turn.Now) - TimeSpan.FromMinutes(1))
                .ReturnToTown();
            string oldSeason = GetSeason();
            // The season has at most 60 seconds left, and 63 seconds pass without a tap. The open
            // screen therefore has to change by itself.
            game.Tap("Battle").Tap("Arena").Tap("Leagues").ExpectVisible(oldSeason).Wait(63);
            // Makes sure that the season really changed. Otherwise the next check would also pass
            // on a screen that still shows the old name.
            Assert.NotEqual(oldSeason, GetSeason());
            game.ExpectVisible(GetSeason())
                .ExpectVisible("pvp_profile_screen_view.calibration_description_returned".Translate());
        });

    [Fact]
    public void The_placement_timer_starts_the_duel_with_a_full_team_despite_a_dialog() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Only one hero is placed before "Fight!", which is what brings up the question.
            game.WaitForIdle()
                .Tap("Battle")
                .Tap("Arena")
                .Tap("pay")
                .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the duel")
                .WaitForPlacement()
                .PlaceHeroes(1)
                .Tap("Fight!");

            // The dialog asks whether to start with a single hero. The server does not wait for the answer.
            Assert.True(DialogWindow.IsAnyShowed);
            // Nobody answers the dialog, so only the placement timer can start the fight. The
            // extra second gives the dialog time to close.
            game.WaitUntil(() => PlacementActions.Battle.Status.Value == BattleStatus.Update, "the fight").Wait(1);
            Assert.False(DialogWindow.IsAnyShowed);
            // Collects the looks of the units by team while the battle still exists, for the team
            // size here and for the replay later.
            var teams = PlacementActions
                .Battle.AllEntities.Where(entity => entity.Type == EntityTypes.Unit)
                .ToLookup(entity => entity.TeamId, entity => entity.VisualId);
            // The player placed one hero, so five in each team means that the missing four were
            // added.
            Assert.All(teams, team => Assert.Equal(5, team.Count()));

            // The replay shows the same opponent with the same heroes.
            string rival = game.GetService<PvPMatchmakingModel>().EnemyName.Value;
            game.GiveUp().ReturnToTown().SendUiMessage(ReplayViewController.OpenMessage);
            // Both sides are sorted, so only the heroes and their number count, not their order.
            // Looking through both teams avoids assuming which team id the opponent has.
            Assert.Contains(
                teams,
                team => team.Order().SequenceEqual(game.GetService<ReplayList>().Replays[0].EnemyVisualIds.Order())
            );
            game.TapWithoutWaiting("Watch")
                .WaitUntil(() => Screen.CurrentNode == "BattleScreenNode", "the replay")
                .WaitUntil(() => Screen.Texts.Contains(rival), "the opponent")
                .WaitForResult()
                .ReturnToTown();
        });

    [Fact]
    public void A_lost_connection_ends_the_search_and_a_new_one_can_start() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Leaving out the first letter matches both "Connect" and "connect".
            game.AllowErrors("onnect"); // Part of all messages about a lost connection.

            // Once the tutorial has ended, the client reconnects without a restart.
            game.GetService<AccountInfoStorage>().SetValue("tutorEnd", "1", ignoreIfEquals: true);
            // "Cancel" must be visible before the server goes down, or the connection might be
            // lost before the search has begun.
            game.WaitForIdle().Tap("Battle").Tap("Arena").Tap("pay").ExpectVisible("Cancel").Pair.Server.IsDown = true;
            game.Wait(2).Pair.Server.IsDown = false;
            // No tap leads here: the client has to leave the search and reach the town by itself
            // after the two seconds without a server.
            game.WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town")
                .Wait(3)
                .Tap("Battle")
                .Tap("Arena")
                .Tap("pay")
                .Tap("Cancel");
            game.ExpectVisible("Find an opponent").ReturnToTown();
        });

    [Fact]
    public void A_resumed_rated_battle_shows_the_opponent_and_allows_a_new_search() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.WaitForIdle()
                .Tap("Battle")
                .Tap("Arena")
                .Tap("pay")
                .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the duel")
                .WaitForPlacement()
                .PlaceHeroes()
                .StartRound();
            // The client is restarted only once the fight is running, so that there is a battle to
            // resume rather than a placement.
            game.WaitUntil(() => PlacementActions.Battle.Status.Value == BattleStatus.Update, "the fight");
            // Read before the restart, so that the resumed battle is compared with what the first
            // client knew.
            string rival = game.GetService<PvPMatchmakingModel>().EnemyName.Value;
            game.Pair.RestartClient().Client.Start();
            // Nothing is tapped after the start; the new client must find its way back into the
            // running battle and still know the opponent, up to the result.
            game.WaitUntil(() => Screen.CurrentNode == "BattleScreenNode", "the return to the battle")
                .WaitForIdle()
                .ExpectVisible(rival)
                .GiveUp()
                .ExpectVisible("Against " + rival);
            // The search button shows that the resumed battle is over for the arena too and does
            // not block a new one.
            game.ReturnToTown().Tap("Battle").Tap("Arena").ExpectVisible("Find an opponent").ReturnToTown();
        });
}
