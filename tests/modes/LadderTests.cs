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

/// <summary>The ladder as a player meets it.</summary>
[Collection(nameof(OneClient))]
public sealed class LadderTests
{
    static void Stand(Driver game, Action<Standing> set)
    {
        game.Pair.Act(turn =>
        {
            turn.MakeHeroesMighty();
            set(turn.Standing());
        });
        game.Rest();
    }

    static Driver MeetAndWin(Driver game) =>
        game.Await(() => Sight.Node == "PreBattleScreen", "the duel").AwaitPlacing().FightToTheEnd();

    [Fact]
    public void Battles_find_a_league_and_fill_the_chest() =>
        Walk.Late.Through(game =>
        {
            Stand(
                game,
                standing =>
                {
                    standing.State = AccountLadderState.RANKING;
                    standing.League = null;
                    standing.BestLeague = null;
                    standing.Rating = 1000;
                    standing.CalibrationBattles = 4;
                    standing.ChestWins = 0;
                }
            );
            game.Tap("Battle")
                .Tap("Arena")
                .Expect("Welcome to the arena!")
                .Expect("4/5")
                .See("ladder welcome")
                .Tap("Find an opponent");
            game.Wait(7).Expect("Cancel").See("ladder opponent");
            MeetAndWin(game).Expect("Finding your league").Tap("Your league").Wait(3);
            game.Expect("Bronze League").See("ladder first league").Tap("Go on");
            game.Await(() => Sight.Node == Driver.Town, "the town").Wait(4);

            Stand(game, standing => standing.ChestWins = 2);
            Assert.True(game.Get<NotificationBadgeController>().IsBadgeActive(NotificationBadgeType.PVP_CHEST));
            // A double tap does not end what it has begun.
            game.Tap("Battle").Tap("Arena").Expect("To the chest").See("ladder arena").Tap("pay").Tap(Device.Pointer);
            MeetAndWin(game)
                .Expect("Open the chest")
                .See("ladder result")
                .Tap("Open the chest")
                .Wait(3)
                .See("ladder chest")
                .Tap("Collect");
            game.Expect("Next battle").Tap("Next battle").Expect("Cancel").Tap("Cancel").Expect("Find an opponent");
            Assert.Equal(0, game.Get<LadderStorage>().LadderPlayerData.ChestWinsCount.Value);
            game.Tap("Leagues")
                .Expect("Bronze League")
                .See("ladder leagues")
                .Tap("Ranking")
                .Expect("Old Bartholomew")
                .See("ladder ranking")
                .Back();
            game.Tap("Bronze League").Expect("In the chest").See("ladder what a chest holds").Back().GoHome();

            Stand(game, standing => standing.ChestWins = 3);
            game.Tap("Battle").Tap("Arena").Touch("Open the chest").Tap(Device.Pointer).Wait(3).Tap("Collect").GoHome();

            Stand(
                game,
                standing =>
                {
                    standing.ChestWins = 3;
                    standing.ChestsTaken = 3;
                }
            );
            game.Tap("Battle").Tap("Arena").Expect("Next chest in").See("ladder chests of today opened").GoHome();
        });

    [Fact]
    public void The_rating_is_known_as_soon_as_the_arena_opens() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // Otherwise it would look like the reward of the first duel.
            game.Pair.Ask(
                RemoteEventName.chat,
                new SendChatMessageData { Channel = "general", Message = "!adm arena" }
            );
            game.Rest();
            Assert.Equal(1000, game.Get<LadderStorage>().LadderPlayerData.Rating.Value);
        });

    [Fact]
    public void A_victory_in_the_night_between_two_seasons_raises_the_rating() =>
        Walk.Late.Undrawn.Through(game =>
        {
            Stand(game, standing => standing.Rating = 1400);
            game.Pair.Act(turn => turn.Refresh(RemoteEventName.player));
            game.AllowErrors("MissedBattleStep").Tap("Battle").Tap("Arena").Tap("pay");
            game.Await(() => Sight.Node == "PreBattleScreen", "the duel").AwaitPlacing();
            game.Pair.Server.Time.Now = game.Pair.Act(turn => turn.Season().End);
            game.FightToTheEnd().Wait(1);
            var end = Scenes.Find("Scene_Battle").Container.Resolve<BattleEnd>();
            var change = end.Rewards.OfType<EloRatingItem>().Single();
            Assert.True(
                change.BaseItemCount > 0 && change.RatingStart < 1400,
                string.Join(' ', change.GetChangeStrings())
            );
        });

    [Fact]
    public void An_ended_season_brings_its_gift_and_its_league_is_found_anew() =>
        Walk.Late.Through(game =>
        {
            Stand(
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
            game.Pair.Act(turn => turn.Refresh(RemoteEventName.player));
            game.Rest().Tap("Battle").Tap("Arena").Expect("Season of the Fox").See("ladder season gift").Tap("Collect");
            game.Wait(3).See("ladder season chest").Tap("Collect");
            Assert.False(game.Get<LadderStorage>().LadderSeasonEndData.IsRewardExist);
            Assert.Empty(Sight.Find("Collect"));
            game.GoHome();
        });

    [Fact]
    public void A_new_season_is_seen_as_soon_as_it_begins() =>
        Walk.Late.Undrawn.Through(game =>
        {
            string Season() => game.Pair.Act(turn => turn.Season().Name).Translate();

            game.Wait(game.Pair.Act(turn => turn.Season().End - turn.Now) - TimeSpan.FromMinutes(1)).GoHome();
            string ending = Season();
            game.Tap("Battle").Tap("Arena").Tap("Leagues").Expect(ending).Wait(63);
            Assert.NotEqual(ending, Season());
            game.Expect(Season()).Expect("pvp_profile_screen_view.calibration_description_returned".Translate());
        });

    [Fact]
    public void The_clock_begins_the_duel_with_a_full_team_also_over_an_open_question() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.Rest()
                .Tap("Battle")
                .Tap("Arena")
                .Tap("pay")
                .Await(() => Sight.Node == "PreBattleScreen", "the duel")
                .AwaitPlacing()
                .PlaceHeroes(1)
                .Tap("Fight!");
            Assert.True(DialogWindow.IsAnyShowed);
            game.Await(() => Placing.Battle.Status.Value == BattleStatus.Update, "the fight").Wait(1);
            Assert.False(DialogWindow.IsAnyShowed);
            var teams = Placing
                .Battle.AllEntities.Where(entity => entity.Type == EntityTypes.Unit)
                .ToLookup(entity => entity.TeamId, entity => entity.VisualId);
            Assert.All(teams, team => Assert.Equal(5, team.Count()));

            string rival = game.Get<PvPMatchmakingModel>().EnemyName.Value;
            game.GiveUp().GoHome().Send(ReplayViewController.OpenMessage);
            Assert.Contains(
                teams,
                team => team.Order().SequenceEqual(game.Get<ReplayList>().Replays[0].EnemyVisualIds.Order())
            );
            game.Touch("Watch")
                .Await(() => Sight.Node == "BattleScreenNode", "the replay")
                .Await(() => Sight.Texts.Contains(rival), "the opponent")
                .AwaitResult()
                .GoHome();
        });

    [Fact]
    public void A_search_ends_with_its_connection_and_another_can_begin() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.AllowErrors("onnect");
            game.Get<AccountInfoStorage>().SetValue("tutorEnd", "1", ignoreIfEquals: true);
            game.Rest().Tap("Battle").Tap("Arena").Tap("pay").Expect("Cancel").Pair.Server.IsAway = true;
            game.Wait(2).Pair.Server.IsAway = false;
            game.Await(() => Sight.Node == Driver.Town, "the town")
                .Wait(3)
                .Tap("Battle")
                .Tap("Arena")
                .Tap("pay")
                .Tap("Cancel");
            game.Expect("Find an opponent").GoHome();
        });

    [Fact]
    public void Who_comes_back_into_a_duel_knows_his_rival_and_can_search_again() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.Rest()
                .Tap("Battle")
                .Tap("Arena")
                .Tap("pay")
                .Await(() => Sight.Node == "PreBattleScreen", "the duel")
                .AwaitPlacing()
                .PlaceHeroes()
                .Fight();
            game.Await(() => Placing.Battle.Status.Value == BattleStatus.Update, "the fight");
            string rival = game.Get<PvPMatchmakingModel>().EnemyName.Value;
            game.Pair.Restart().Client.Start();
            game.Await(() => Sight.Node == "BattleScreenNode", "the way back")
                .Rest()
                .Expect(rival)
                .GiveUp()
                .Expect("Against " + rival);
            game.GoHome().Tap("Battle").Tap("Arena").Expect("Find an opponent").GoHome();
        });
}
