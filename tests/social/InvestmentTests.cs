/*
 * Checks investments from both sides: the server's rules, by sending requests for one player, and
 * the client's screens and model during a played session. The rule tests first set the town hall
 * and the coins, then call Invest and read the account back, so they also notice when a refused
 * request has changed something. The session tests change the account on the server where
 * necessary, and then tap through the screens or ask the InvestmentsController. Expected amounts
 * follow from the prices of the levels, each of which is paid in four stages.
 */
namespace Korvo.Tests.Social;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;
using Korvo.Tests.Server;
using static Korvo.Remote.ClanInvestmentDonationType;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for investments.</summary>
public sealed class InvestmentRuleTests() : ServerFixture(BuiltContent.Game)
{
    const string Wagons = "invest_wagons";
    const string Drill = "invest_drill";

    /// <summary>
    /// The count means stages or levels, depending on the type. The result is "ok" or an error code
    /// in the reply's Error, so callers that ignore the reply would only notice a refusal by its
    /// missing effect.
    /// </summary>
    RemoteModel Invest(string id, ClanInvestmentDonationType type, int count) =>
        Ada.SendRequest(
            clan_investment_donate,
            new StageInvestmentRequestDto
            {
                TemplateId = id,
                Type = type,
                Value = count,
            }
        );

    long Coins => RunTurn(Ada, turn => turn.Account.CountItems("soft"));
    /// <summary>
    /// Invested is the sum over all levels, not the amount in the current one. Before the first
    /// payment there is no entry, and the numbers stay blank.
    /// </summary>
    string Wagon =>
        RunTurn(
            Ada,
            turn =>
            {
                var own = turn.Account.Investments.Find(own => own.TemplateId == Wagons);
                return $"level {own?.Level}, stage {own?.Stage}, {own?.Invested} coins";
            }
        );

    /// <summary>
    /// Sets the coins to a total by granting the difference: with 30,000 in the account and a
    /// target of 100,000, it grants 70,000. The grant ignores the storage limits, which could
    /// otherwise cut it.
    /// </summary>
    void SetTownHallAndCoins(int hall, long coins) =>
        RunTurn(
            Ada,
            turn =>
            {
                turn.Grant(ItemType.BUILD.Of("house_townhall", hall));
                turn.GrantBeyondLimits(ItemType.COIN.Of("soft", coins - turn.Account.CountItems("soft")));
            }
        );

    /// <summary>The experience that a hero gains from a battle for 50.</summary>
    int GetGainedExperience() =>
        RunTurn(
            Ada,
            turn => (int)turn.GrantBattleRewards([], 50, [turn.Account.Heroes[0]]).Experience[0].TotalGainedExp
        );

    [Fact]
    public void Investment_stages_and_levels_cost_exactly_their_price()
    {
        SetTownHallAndCoins(hall: 5, coins: 100_000);
        // Wagons open with town hall 6, so level 5 is one too low. Having enough coins does not
        // help.
        Assert.Equal("error_investment_closed", Invest(Wagons, STAGE, 1).Error);
        SetTownHallAndCoins(hall: 6, coins: 100_000);

        // Levels of 8,000 and 12,000 coins, each in four stages.
        var reply = Assert.IsType<ClanInvestmentDonateCallbackModel>(Invest(Wagons, STAGE, 1));
        Assert.Equal(8_000 / 4, reply.SpentItems.Single().Count);
        Assert.Equal(1, reply.Investment.Stage);
        // One of four stages is paid, so three are left. Four would reach into the next level,
        // which a payment by stages may not do.
        Assert.Equal("error_investment_too_much", Invest(Wagons, STAGE, 4).Error);
        // The first of these levels is the rest of the current one. It costs 6,000 and the next
        // one 12,000, which makes 20,000 together with the stage paid before.
        Assert.Equal("ok", Invest(Wagons, LEVEL, 2).Error);
        Assert.Equal("level 2, stage 0, 20000 coins", Wagon);
        Assert.Equal(100_000 - 20_000, Coins);

        // The third level costs 18,000 coins.
        Assert.Equal("ok", Invest(Wagons, STAGE, 4).Error);
        // Four stages are the whole level, so the level rises and the stage starts at 0 again
        // instead of staying at 4.
        Assert.Equal("level 3, stage 0, 38000 coins", Wagon);
        Assert.Equal(100_000 - 38_000, Coins);

        // Seven of ten levels are left.
        Assert.Equal("error_no_money", Invest(Wagons, LEVEL, 7).Error);
        // Eight levels are even more expensive than seven, but the error is a different one: the
        // number of levels is checked before the coins.
        Assert.Equal("error_investment_too_much", Invest(Wagons, LEVEL, 8).Error);
        // A count of zero, a negative count, an undefined type and an unknown investment are all
        // bad requests, not errors of the game's rules.
        Assert.All(
            new[]
            {
                (Wagons, LEVEL, 0),
                (Wagons, STAGE, -3),
                (Wagons, (ClanInvestmentDonationType)7, 1),
                ("invest_moon", LEVEL, 1),
            },
            wrong => Assert.Equal(Refusal.BadRequest, Invest(wrong.Item1, wrong.Item2, wrong.Item3).Error)
        );
        // None of the refused requests may have taken coins or added progress.
        Assert.Equal("level 3, stage 0, 38000 coins", Wagon);
        Assert.Equal(100_000 - 38_000, Coins);

        SetTownHallAndCoins(hall: 6, coins: 10_000_000);
        Assert.Equal("ok", Invest(Wagons, LEVEL, 7).Error);
        // Once all ten levels are complete, the error says so, even for a single stage.
        Assert.Equal("error_investment_finished", Invest(Wagons, STAGE, 1).Error);
    }

    [Fact]
    public void Investment_levels_increase_hero_experience_and_double_some_expeditions()
    {
        // Each level adds two per cent to the experience, or one per cent to the chance of a doubled reward.
        SetTownHallAndCoins(hall: 6, coins: 10_000_000);
        Assert.Equal(50, GetGainedExperience());
        Invest(Drill, LEVEL, count: 10);
        // Ten levels of two per cent make 20 per cent, and that is 10 of 50.
        Assert.Equal(50 + 10, GetGainedExperience());

        // Without the investment the chance is zero, so this count is exact and not a matter of
        // luck.
        Assert.Equal(0, CountDoubledOf300());
        Invest(Wagons, LEVEL, count: 10);
        // Ten levels give a chance of 10 per cent. The standard deviation for 300 tries is about
        // 5.2, so the lower border is almost four deviations away and the upper one more than
        // five. A failure by chance is very rare.
        Assert.InRange(CountDoubledOf300(), 10, 60); // 30 on average.
    }

    /// <summary>Wins an expedition 300 times, and returns how often this has doubled the reward.</summary>
    int CountDoubledOf300() =>
        RunTurn(
            Ada,
            turn =>
            {
                // Without this, full stores could reduce the rewards, and the amounts would no
                // longer show whether they were doubled.
                turn.Account.Limits.ResourceLimits.Clear();
                var step = turn.Config.GrindBattleProgressions.Values.First()[0];
                var mission = turn.Config.GetMission(step.MissionId);
                // An item that drops with certainty is part of each victory, so its amount can be
                // compared with the configured range every time.
                var certain = mission.PossibleItems.Find(item => item.DropChance == 1);
                // ToList is necessary because the victories are read twice, by the loop and by the
                // final count. A lazy sequence would win 300 new ones for the second.
                var victories = Enumerable.Range(0, 300).Select(_ => turn.GrantMissionVictory(mission, [])).ToList();
                foreach (var victory in victories)
                {
                    long count = victory
                        .Rewards.Where(item => item.TemplateId == certain.Item.Id)
                        .Sum(item => item.Count);
                    // A normal reward stays within the maximum. A doubled one is at least twice
                    // the minimum, and even.
                    if (!victory.IsDoubled)
                        Assert.True(count <= certain.MaxCount);
                    else
                    {
                        Assert.True(count >= 2 * certain.MinCount);
                        Assert.Equal(0, count % 2);
                    }
                }
                return victories.Count(victory => victory.IsDoubled);
            }
        );

    /// <summary>Four members complete a level for all of them. If one leaves, he keeps only his own bonus.</summary>
    [Fact]
    public void Investments_finished_by_many_members_give_the_clan_an_extra_bonus()
    {
        SetTownHallAndCoins(hall: 6, coins: 100_000);
        RunTurn(
            Ada,
            turn =>
            {
                // The clan has to exist before it can be found by its id in the next statement.
                turn.CreateMissingNeighbourClans();
                var clan = turn.GetRecords<Clan>().Find("clan_kettles");
                // Removes whatever the members have invested so far, so that only the levels set
                // below count towards the bonus.
                foreach (var member in clan.Members)
                    turn.ForPlayer(member.Player).Account.Investments.Clear();

                // Three members have finished two levels. Ada becomes the fourth, but will only finish the first.
                foreach (var member in clan.Members.Take(3))
                    turn.ForPlayer(member.Player).Account.Investments.Add(new() { TemplateId = Drill, Level = 2 });
                turn.ExecuteRequest(
                    clan_join,
                    new ClanJoinRequestModel { Candidate = turn.Account.Id, ClanId = clan.Id }
                );
            }
        );
        // Joining brings no bonus yet, because only three members have finished the first level.
        Assert.Equal(50, GetGainedExperience());

        // Two per cent of 50 for her own level, and the same for the clan's bonus.
        Invest(Drill, LEVEL, count: 1);
        Assert.Equal(50 + 1 + 1, GetGainedExperience());
        // Reads the list that the server sent to Ada last, so this also checks that her client was
        // told.
        var investments = Json.Read<ClanInvestmentsListModel>(Ada.GetLastReceived(clan_investments_list));
        var (level, bonusCount) = Assert.Single(investments.AllClanInvestments[Drill]); // None for the second level.
        Assert.Equal(1, level);
        Assert.Equal(1, bonusCount);

        Assert.Equal("ok", SendRequest(Ada, clan_leave));
        // The clan's point is gone, but the one for her own level remains.
        Assert.Equal(50 + 1, GetGainedExperience());
    }

    /// <summary>Each level must cost more than the one before, and each investment needs a modifier.</summary>
    [Fact]
    public void Every_investment_has_an_effect_and_rising_prices()
    {
        var config = BuiltContent.Game.Config;
        // Assert.All passes for an empty list, so without this check the test would succeed with
        // no investments at all.
        Assert.True(config.ClanInvestmentTemplates.Count >= 3, "There are fewer than three investments.");
        Assert.All(
            config.ClanInvestmentTemplates,
            investment =>
            {
                // Paying stage by stage must cost the same as buying the level at once.
                Assert.All(investment.Levels, level => Assert.Equal(level.LevelCost, level.StagesCost.Sum()));
                // Pairs each level with the next one, such as 8,000 with 12,000 and 12,000 with
                // 18,000.
                Assert.All(
                    investment.Levels.Zip(investment.Levels.Skip(1)),
                    pair => Assert.True(pair.First.LevelCost < pair.Second.LevelCost)
                );
                Assert.NotNull(config.GetModifierConfig(investment.Levels[0].Modifier));
            }
        );
    }
}

/// <summary>Sessions in which the player invests.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class InvestmentSessionTests
{
    /// <summary>
    /// After each payment the tests wait this long before they tap again or look at the result.
    /// </summary>
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(2);

    [Fact]
    public void The_mayor_leads_to_investments_and_later_many_levels_can_be_bought() =>
        PlaySession.Late.Run(game =>
        {
            InvestmentEntity wagons = null;
            // Also refreshes the captured variable wagons, so it must run before the test reads
            // anything from that. If the investment is missing, the null access fails the test.
            int Level() =>
                (
                    game.GetService<InvestmentsController>().TryGetInvestment("invest_wagons", out wagons)
                        ? wagons
                        : null
                ).Level;
            game.Tap("investments")
                .ExpectVisible("Show me")
                .CheckScreen("investments explained")
                .Tap("Show me")
                .CheckScreen("investments");
            game.Tap("invest").ExpectVisible("Whole level").CheckScreen("investment");
            Assert.Equal(3, Level());
            Assert.Equal(2, wagons.CurrentStage);
            // The last border that was reached is not counted, because the bar itself ends there.
            Assert.Equal("0.25", Borders("StageBorderPaid"));
            // The borders lie at 0.25, 0.5 and 0.75. With two stages paid, the bar ends at 0.5, so
            // only 0.75 is still ahead.
            Assert.Equal("0.75", Borders("StageBorder"));
            game.Tap("stage").Wait(Moment);
            Assert.Equal(3, wagons.CurrentStage);
            // Level 3 is complete, so the first tap pays the rest of level 4 and the second one
            // buys level 5.
            game.Tap("level").Wait(Moment).Tap("level").Wait(Moment);
            Assert.DoesNotContain(Screen.Texts, text => text.StartsWith("Up to level"));
            // After the third tap the offer of many levels is there, and a single tap on it buys
            // all that are left up to level 10.
            game.Tap("level").Wait(Moment).CheckScreen("investment of many levels").Tap("many").Wait(Moment);
            Assert.Equal(10, Level());
            Assert.True(wagons.IsMaxLevel);
            Assert.Equal(1f, wagons.Progress);

            // Collects the horizontal positions, relative to the bar's width, of the visible
            // borders with this name. Inactive ones are skipped because the player does not see
            // them.
            string Borders(string name) =>
                string.Join(
                    ' ',
                    Screen
                        .FindObjects("InvestmentUpgradePopupView")[0]
                        .GetComponentsInChildren<RectTransform>()
                        .Where(border => border.Object.Name == name && border.Object.ActiveInHierarchy)
                        .Select(border => border.AnchorMin.X)
                );

            // The popup has closed itself, and the page below it shows the result.
            game.ExpectVisible("Finished").Tap("Finished").ExpectVisible("Invested").GoBack().ReturnToTown();
        });

    [Fact]
    public void A_doubled_expedition_reward_shows_a_notification() =>
        PlaySession.Late.Run(game =>
        {
            game.Pair.RunTurn(turn =>
            {
                turn.MakeHeroesUnbeatable();
                // A chance of 100 per cent makes the doubling certain, so the test does not depend
                // on luck. The modifier must already exist in the account.
                turn.Account.Modifiers.Find(modifier => modifier.TemplateId == "invest_wagons").MathValue = 100;
            });
            game.StartBattle("grind_wood_1")
                .PlaceHeroes()
                .StartRound()
                .WaitUntil(() => Screen.Texts.Contains("An investment has paid off!"), "the notification");
            game.Wait(0.8).CheckScreen("investment paid off").WaitForResult().ReturnToTown();
        });

    [Fact]
    public void Without_enough_coins_an_investment_leads_to_the_shop() =>
        PlaySession.Late.Run(game =>
        {
            int player = game.GetService<Player>().ID;
            game.Pair.Server.Game.RunTurn(
                player,
                turn =>
                {
                    // Pays away everything except 100 coins, which is not enough for a stage.
                    turn.Pay(ItemType.COIN.Of("soft", turn.Account.CountItems("soft") - 100));
                }
            );
            game.Tap("investments")
                .Tap("Show me")
                .Tap("invest")
                .ExpectVisible("More coins")
                .CheckScreen("investment without coins");
            // The button for a level is still shown but cannot be pressed, so the way to the shop
            // is the one left.
            Assert.False(
                View.Find("InvestmentUpgradePopupView")
                    .Object.FindDescendant("level")
                    .GetComponent<Button>()
                    .Interactable
            );
            game.Tap("More coins");
            game.WaitUntil(() => Screen.CurrentNode == "ShopScreenNode", "the shop").ReturnToTown();
        });

    /// <summary>
    /// The offer always includes the rest of the current level, even if the player cannot pay for it. Complete levels
    /// after that must be affordable.
    /// </summary>
    [Fact]
    public void The_number_of_levels_offered_depends_on_the_players_gold() =>
        PlaySession.Late.Run(game =>
        {
            // The unknown "invest_moon" further below causes this error, which has to be allowed
            // in advance.
            game.AllowErrors("The tables have no investment");
            var controller = game.GetService<InvestmentsController>();
            controller.TryGetInvestment("invest_drill", out var drill);
            Assert.Equal(0, drill.Level);
            Assert.Equal(1, drill.CurrentStage);
            Assert.Equal(2_000, drill.StageCost);
            // The first level costs 8,000 coins in four stages of 2,000. One is paid, so 6,000
            // remain.
            Assert.Equal(6_000, drill.RemainingAmount);
            Assert.Equal(2_000, drill.TotalInvested);
            (long, int) GetOfferedLevels(int coins)
            {
                game.Pair.RunTurn(turn =>
                {
                    // Takes all coins away first, so that the player then owns exactly the given
                    // number. The steps afterwards let the client learn of it.
                    turn.Pay(ItemType.COIN.Of("soft", turn.Account.CountItems("soft")));
                    turn.GrantBeyondLimits(ItemType.COIN.Of("soft", coins));
                });
                game.Pair.Step(5);
                // The call fills level before the second part of the tuple reads it. With 100
                // coins only the remaining 6,000 are offered. With 18,000 level 2 fits exactly:
                // 6,000 + 12,000. With 36,001 another 18,000 fit, and one coin is left over. With
                // 900,000 the sum is 36,000 + 27,200 + 40,000 = 103,200, and the argument 5 ends
                // the offer there.
                return (drill.GetCostForManyLevels(5, out int level), level);
            }
            // Levels of 8,000, 12,000, 18,000, 27,200 and 40,000 coins.
            Assert.Equal(
                [(6_000, 0), (18_000, 2), (36_000, 3), (103_200, 5)],
                new[] { 100, 18_000, 36_001, 900_000 }.Select(GetOfferedLevels)
            );

            // Reports two bonuses for level 1. At two per cent each they are shown as 4%, while
            // level 2 has none. The player has not finished a level himself, so his own column
            // stays at "-".
            controller.UpdateClanInvestmentsData(
                new() { AllClanInvestments = new() { ["invest_drill"] = new() { [1] = 2 } } }
            );
            Assert.Equal(
                [("-", "4%"), ("-", "-")],
                drill.LevelsData.Take(2).Select(level => (level.MineBonus, level.ClanBonus))
            );
            // Tests a stage after the last one, and an investment that the tables do not have.
            controller.Update([
                new() { TemplateId = "invest_drill", Stage = 99 },
                new() { TemplateId = "invest_moon" },
                null,
            ]);
            // The stage is far beyond the last one, but the price is still that of a real stage,
            // nothing remains to be paid and the bar is full. The unknown investment and the null
            // entry must not stop the update.
            Assert.Equal(2_000, drill.StageCost);
            Assert.Equal(0, drill.RemainingAmount);
            Assert.Equal(1f, drill.Progress);
            // Puts the model back to one paid stage, as it was at the beginning of the test.
            controller.Update(new AccountClanInvestmentClientView { TemplateId = "invest_drill", Stage = 1 });
        });
}
