/*
 * Drives a whole game session through the windows around a battle and checks what the player sees.
 * A test runs inside a PlaySession, starts a battle or fakes its result, then taps, waits and
 * looks for texts. CheckAtAllSizes compares the current window with its pictures at three sizes.
 * Faked replies must be in place before the tap that asks for them, and a picture must be taken
 * while its window is still open.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Remote;
using Korvo.Settings.Content;
using static Korvo.Workshop.BattleSetup;

/// <summary>The battle windows for the ladder, the tower and the labyrinth, with faked data.</summary>
public sealed class BattleWindowTests
{
    /// <summary>
    /// The size 1280 by 720 comes last because the steps that follow run at it. The calibration
    /// test, for example, taps at 640, which is half of that width.
    /// </summary>
    static Driver CheckAtAllSizes(Driver game, string name) =>
        game.Resize(1024, 768)
            .CheckScreen(name + " narrow")
            .Resize(2560, 1080)
            .CheckScreen(name + " wide")
            .Resize(1280, 720)
            .CheckScreen(name);

    /// <summary>The rating was 1190. It rises by 24 or falls by 18.</summary>
    [Theory]
    [InlineData("bronze", "silver", false, "Promoted!", "Silver League", "1214")]
    [InlineData("crystal", "crown", true, "Promoted!", "League of Crowns", "1214")]
    [InlineData("crystal", "gold", false, "Relegated", "Gold League", "1172")]
    public void A_change_of_league_is_shown_after_the_result(
        string from,
        string to,
        bool hasGifts,
        string headline,
        string league,
        string rating
    ) =>
        PlaySession.Late.Run(game =>
        {
            // The amount 50 is what the test later looks for among the texts, to tell a window
            // with gifts from one without.
            InventoryItemDto[] gifts = hasGifts ? [CreateCurrency("hard", 50), CreateCurrency("soft", 5000)] : [];
            CheckAtAllSizes(game.FakeLeagueChange(from, to, gifts).Wait(1), $"rated battle before {to}");
            Assert.Empty(Screen.FindObjects("Leave")); // The player must see the new league first.
            Assert.Equal(0, Camera.Main.Transform.Position.X, 0.1); // the tournament arena has only one field

            // This tap must not wait, or the animation would be over before the pictures. They are
            // taken 0.9 and 1.65 after the tap, and the finished window is checked at 4.65.
            game.TapWithoutWaiting("Your league").Wait(0.9).SaveScreenshot($"league {to} 1");
            game.Wait(0.75).SaveScreenshot($"league {to} 2");
            CheckAtAllSizes(
                game.Wait(3).ExpectVisible(headline).ExpectVisible(league).ExpectVisible(rating),
                $"league {to}"
            );
            // Comparing with hasGifts tests both ways: the amount must be there with gifts and
            // must be missing without them.
            Assert.Equal(hasGifts, Screen.Texts.Contains("50"));
            game.Tap("Continue").WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town");
        });

    [Fact]
    public void The_first_league_is_shown_after_calibration_and_a_tap_skips_the_animation() =>
        PlaySession.Late.Run(game =>
        {
            // The rating in the reply must match the change: 1190 + 24 = 1214. The window then
            // shows the same number whichever of the two it uses.
            game.FakeRatedResult(
                ratingChange: 24,
                AccountLadderState.RANKING,
                wins: 1,
                (
                    RemoteEventName.ladder_calibration_end,
                    new CalibrationEndDto { CurrentTierId = "crystal", CurrentEloRating = 1214 }
                )
            );
            CheckAtAllSizes(game.Wait(1).ExpectVisible("Finding your league"), "rated battle calibrating");

            // The second tap hits the middle of the window, and skips the animation.
            game.Tap("Your league").TapWithoutWaiting("640,300").Pair.Step(3);
            // Only three steps lie between the second tap and this check, so a name that came at
            // the end of the full animation would be too late.
            game.ExpectVisible("Crystal League");
            game.Wait(2).ExpectVisible("1214").CheckScreen("league found").ReturnToTown();
        });

    [Fact]
    public void The_third_win_offers_the_ladders_chest_before_anything_else() =>
        PlaySession.Late.Run(game =>
        {
            game.FakeRatedResult(ratingChange: 24, AccountLadderState.PLAYING, wins: 3)
                .ExpectVisible("Against Berta Ironside")
                .ExpectVisible("1190 +24")
                .CheckScreen("rated battle with a chest");
            // The button to leave must be missing until the chest is opened. It is tapped at the
            // end of the test, after the reward is collected.
            Assert.Empty(Screen.FindObjects("Leave"));

            var chest = new LadderRewardContainer { Reward = [CreateCurrency("soft", 300)] };
            // The reply is set before the tap on the chest, because that tap sends the request
            // which it answers.
            game.Pair.Server.FakeReplies[RemoteEventName.battle_chest_reward] = new RewardResultModel
            {
                RewardContainer = chest,
            };
            game.Tap("Open the chest").Wait(3).Tap("Collect").ExpectVisible("Next battle").Tap("Leave").ReturnToTown();
        });

    [Fact]
    public void A_worker_gained_during_a_battle_is_shown_after_its_chest() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The worker arrives while the battle is still running, so his window has to wait for
            // the result and the chest. The chest given here has the same id as the one in the
            // faked result.
            game.StartBattle("camp_1_1").ShowReward(RewardsType.Worker).GiveChest("chest_wood");
            game.FakeBattleResult(new() { Status = BattleEnd.Win, Lootbox = ItemType.LOOTBOX.Of("chest_wood") });
            game.Tap("Open the chest").Wait(3).ExpectVisible("Wooden Chest").Tap("Collect");
            game.Wait(1).ExpectVisible("New worker!").GoBack();
            Assert.Equal("MapScreenNode", Screen.CurrentNode);
            // The worker must also have left the list of waiting rewards, or he could be announced
            // again.
            Assert.Empty(game.GetService<RewardModel>().Waiting);
            game.ReturnToTown();
        });

    [Fact]
    public void A_tower_victory_shows_the_floor_and_the_healing_of_heroes() =>
        PlaySession.Late.Run(game =>
        {
            // One hero is dead, one is unhurt, and each of the others regains a quarter of his health.
            game.StartBattle("camp_1_1");
            // By place, health goes from 0 to 0, 1/4 to 2/4, 2/4 to 3/4, 3/4 to full, and full to
            // full, where Math.Min stops it. The query is lazy and runs when the result below is
            // built.
            var healed = PlacementActions
                .Battle.DeckModel.Units.Take(5)
                .Select(
                    (hero, place) =>
                        new UnitHealModel
                        {
                            UnitId = hero.Id,
                            HealthBefore = hero.MaxHealth * place / 4,
                            HealthAfter = place == 0 ? 0 : hero.MaxHealth * Math.Min(place + 1, 4) / 4,
                        }
                );
            // The battle was started as a campaign mission. Only this result makes it a tower
            // battle, and the 21 in its mission id is the floor that the window must name.
            game.FakeBattleResult(
                new()
                {
                    BattleType = BattleType.TOWER,
                    MissionId = "tower_21",
                    Status = "Win",
                    Reward = [CreateCurrency("soft", 900)],
                    UnitHeal = [.. healed],
                }
            );
            CheckAtAllSizes(game.Wait(2).ExpectVisible("Floor 21"), "tower won");
            // The hero at index 1 rises from 1/4 to 2/4, so his bar must have stopped at one half
            // when the animation is over.
            Assert.Equal(2 / 4f, BattleActions.BattleEnd.HealData[1].HealProgress.Value, 0.02);
        });

    [Fact]
    public void Heroes_at_the_level_limit_show_which_building_level_they_need() =>
        PlaySession.New.Run(game =>
        {
            var limits = game.GetService<PlayerLimits>();
            game.Pair.RunTurn(turn =>
            {
                // The levels are raised before the battle starts, so the result already finds the
                // heroes at their limit. This battle is really fought, which is why they must also
                // be unbeatable.
                foreach (var hero in turn.Account.Heroes)
                    hero.Level = limits.HeroMaxLevelLimit;
                turn.MakeHeroesUnbeatable();
            });
            game.StartBattle("camp_1_1").FightUntilResult().Wait(3);
            CheckAtAllSizes(game.ExpectVisible("Needs Barracks level\u00A01"), "battle won at the highest level");
        });

    [Fact]
    public void The_special_rule_of_a_round_is_announced_once() =>
        PlaySession.Late.Run(game =>
        {
            var rules = game.GetService<
                SpecialReactiveProperty<ClientConfigs>
            >().Value.BattleModificationsConfig.BattleModifications;
            // The id must equal the ModificationId that is added to the invite below, because that
            // is how the invite refers to this rule.
            rules.Add(
                new()
                {
                    Id = "rule",
                    NameKey = "battle_result.places",
                    DescriptionKey = "battle_result.places.text",
                    Icon = new("bolt"),
                }
            );
            game.GetService<BattleStarterController>()
                .TryStartMission(
                    game.GetService<CampaignStorage>().FindMissionByName("camp_1_3"),
                    isAutoBattle: false,
                    checkPlayerHeroes: false
                );

            // This mission has no special rule, so the test adds one to the invite.
            game.WaitUntil(() => game.GetService<PrepareBattleModel>().Invite != null, "the invite")
                .GetService<PrepareBattleModel>()
                .Invite.BattleModifications.Add(new() { ModificationId = "rule", VisualId = "rule" });
            game.WaitUntil(() => Screen.Texts.Contains("Check your line-up"), "the banner").Wait(0.5);
            // The pictures must be taken before the next wait, after which the banner has to be
            // gone.
            CheckAtAllSizes(game, "battle rule");
            game.Wait(4);
            Assert.DoesNotContain("Check your line-up", Screen.Texts);
            rules.Clear();
        });
}
