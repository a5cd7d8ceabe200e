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
using static Korvo.Workshop.BattleProps;

/// <summary>What the windows of a battle show of ladder, tower and labyrinth, with made-up data.</summary>
public sealed class BattleWindowTests
{
    static Driver Wait(Driver game, double seconds) => game.Wait(seconds);

    static Driver SeeAtAllSizes(Driver game, string name) =>
        game.Resize(1024, 768).See(name + " narrow").Resize(2560, 1080).See(name + " wide").Resize(1280, 720).See(name);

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
        Walk.Late.Through(game =>
        {
            SeeAtAllSizes(
                Wait(game.ChangeLeague(from, to, hasGifts ? [Money("hard", 50), Money("soft", 5000)] : []), 1),
                $"rated battle before {to}"
            );
            Assert.Empty(Sight.Find("Leave"));
            Assert.Equal(0, Camera.Main.Transform.Position.X, 0.1); // the tournament has one field only
            Wait(game.Touch("Your league"), 0.9).Picture($"league {to} 1");
            Wait(game, 0.75).Picture($"league {to} 2");
            SeeAtAllSizes(Wait(game, 3).Expect(headline).Expect(league).Expect(rating), $"league {to}");
            Assert.Equal(hasGifts, Sight.Texts.Contains("50"));
            game.Tap("Go on").Await(() => Sight.Node == Driver.Town, "the town");
        });

    [Fact]
    public void The_first_league_is_named_when_calibration_ends_and_a_tap_skips_the_show() =>
        Walk.Late.Through(game =>
        {
            game.EndRatedBattle(
                24,
                AccountLadderState.RANKING,
                wins: 1,
                (
                    RemoteEventName.ladder_calibration_end,
                    new CalibrationEndDto { CurrentTierId = "crystal", CurrentEloRating = 1214 }
                )
            );
            SeeAtAllSizes(Wait(game, 1).Expect("Finding your league"), "rated battle calibrating");
            game.Tap("Your league").Touch("640,300").Pair.Step(3);
            game.Expect("Crystal League");
            Wait(game, 2).Expect("1214").See("league found").GoHome();
        });

    [Fact]
    public void The_third_win_offers_the_ladders_chest_before_anything_else() =>
        Walk.Late.Through(game =>
        {
            game.EndRatedBattle(24, AccountLadderState.PLAYING, wins: 3)
                .Expect("Against Berta Ironside")
                .Expect("1190 +24")
                .See("rated battle with a chest");
            Assert.Empty(Sight.Find("Leave"));
            var chest = new LadderRewardContainer { Reward = [Money("soft", 300)] };
            game.Pair.Server.MadeUp[RemoteEventName.battle_chest_reward] = new RewardResultModel
            {
                RewardContainer = chest,
            };
            Wait(game.Tap("Open the chest"), 3).Tap("Collect").Expect("Next battle").Tap("Leave").GoHome();
        });

    [Fact]
    public void Who_joins_the_workers_during_a_battle_is_welcomed_after_its_chest() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.StartBattle("camp_1_1").ShowReward(RewardsType.Worker).GiveChest("chest_wood");
            game.EndBattle(new() { Status = BattleEnd.Win, Lootbox = ItemType.LOOTBOX.Of("chest_wood") });
            Wait(game.Tap("Open the chest"), 3).Expect("Wooden Chest").Tap("Collect");
            Wait(game, 1).Expect("New worker!").Back();
            Assert.Equal("MapScreenNode", Sight.Node);
            Assert.Empty(game.Get<RewardModel>().Waiting);
            game.GoHome();
        });

    [Fact]
    public void A_floor_of_the_tower_is_named_and_wounds_are_seen_to_heal() =>
        Walk.Late.Through(game =>
        {
            game.StartBattle("camp_1_1");
            var healed = Placing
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
            game.EndBattle(
                new()
                {
                    BattleType = BattleType.TOWER,
                    MissionId = "tower_21",
                    Status = "Win",
                    Reward = [Money("soft", 900)],
                    UnitHeal = [.. healed],
                }
            );
            SeeAtAllSizes(Wait(game, 2).Expect("Floor 21"), "tower won");
            Assert.Equal(0.5, Workshop.Battles.End.HealData[1].HealProgress.Value, 0.02);
        });

    [Fact]
    public void Winners_who_can_rise_no_further_say_what_it_takes() =>
        Walk.New.Through(game =>
        {
            var limits = game.Get<PlayerLimits>();
            game.Pair.Act(turn =>
            {
                foreach (var hero in turn.Account.Heroes)
                    hero.Level = limits.HeroMaxLevelLimit;
                turn.MakeHeroesMighty();
            });
            Wait(game.StartBattle("camp_1_1").FightToTheEnd(), 3);
            SeeAtAllSizes(game.Expect("Needs the Barracks at level 1"), "battle won at the highest level");
        });

    [Fact]
    public void A_rule_of_the_round_is_announced_once() =>
        Walk.Late.Through(game =>
        {
            var rules = game.Get<
                SpecialReactiveProperty<ClientConfigs>
            >().Value.BattleModificationsConfig.BattleModifications;
            rules.Add(
                new()
                {
                    Id = "rule",
                    NameKey = "battle_result.places",
                    DescriptionKey = "battle_result.places.text",
                    Icon = new("bolt"),
                }
            );
            game.Get<BattleStarterController>()
                .TryStartMission(game.Get<CampaignStorage>().FindMissionByName("camp_1_3"), false, false);
            game.Await(() => game.Get<PrepareBattleModel>().Invite != null, "the invite")
                .Get<PrepareBattleModel>()
                .Invite.BattleModifications.Add(new() { ModificationId = "rule", VisualId = "rule" });
            Wait(game.Await(() => Sight.Texts.Contains("Mind the places"), "the banner"), 0.5);
            SeeAtAllSizes(game, "battle rule");
            Wait(game, 4);
            Assert.DoesNotContain("Mind the places", Sight.Texts);
            rules.Clear();
        });
}
