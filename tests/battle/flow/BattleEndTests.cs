/*
 * Feeds hand-made battle results into the model behind the result screen and checks the rewards,
 * experience, buttons, timing and ratings it then exposes. The constructor signs a client in and
 * starts a battle. Most tests then call Complete, which hands a result to BattleEndController, and
 * read the BattleEnd of the same container. Apart from a replay, the buttons need
 * FinishOpeningAnimation before they are read. The timing tests also raise scene messages, whose
 * order relative to Complete matters, and measure game time with WaitForScreen.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Game.SmallQuests;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Workshop.BattleSetup;

/// <summary>What the result screens show, with results that the tests create.</summary>
public sealed class BattleEndTests : IDisposable
{
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();
    /// <summary>
    /// StartBattle replaces it, and End and Complete look it up on each use, so they work with the
    /// newest battle.
    /// </summary>
    Container _battle;

    /// <summary>
    /// xUnit creates a new instance for each test and each row of a theory, so no case sees the
    /// results or ratings of another.
    /// </summary>
    public BattleEndTests() => StartBattle();

    /// <summary>
    /// A test may call this again after it has changed the player's data, so that the new battle
    /// starts with that data in place.
    /// </summary>
    void StartBattle()
    {
        _battle = BattleContainer.Create(_pair, new() { Type = BattleType.PVE, MissionName = "camp_1_1" });
        // The battle is created as PVE, but tests also complete it as TOWER, DUEL or RATING_PVP.
        // The updaters for those results are bound here, before Start.
        _battle.Bind<TowerBattleEndUpdater>().WithInterfaces();
        _battle.Bind<PvPBattleEndUpdater>().WithInterfaces();
        _battle.Start();
    }

    BattleEnd End => _battle.Resolve<BattleEnd>();
    /// <summary>
    /// The tests need some hero whose id the client knows, and the first one will do.
    /// </summary>
    PlayerUnit Hero => (PlayerUnit)_pair.GetService<UnitStorage>().BattleUnits[0];

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// Fills in only what the test left null, so a plain result is a victory in camp_1_1, while a
    /// given "Lose" or mission id is kept. It changes the model that was passed in.
    /// </summary>
    void Complete(BattleResultModel result)
    {
        result.Status = result.Status ?? "Win";
        result.MissionId = result.MissionId ?? "camp_1_1";
        _battle.Resolve<BattleEndController>().BattleComplete(result);
    }

    /// <summary>Does what the result screen does when its opening animation has finished.</summary>
    void FinishOpeningAnimation() => End.IsShowBattleButtons = true;

    /// <summary>
    /// Tests use it for "BattleSceneLoadComplete" and "BattleLeaveOk". Their order relative to
    /// Complete decides when the result screen opens.
    /// </summary>
    void Send(string message) => _pair.GetService<UIMessenger>().RaiseEvent(new UIMessage(message));

    /// <summary>
    /// Gives "id:count" pairs in list order, such as "soft:12". An empty list gives an empty text,
    /// which the tests use to assert that nothing is shown.
    /// </summary>
    static string DescribeItems(List<ItemBase> items) =>
        string.Join(' ', items.Select(item => $"{item.ItemId}:{item.ItemCount}"));

    [Fact]
    public void Equal_rewards_are_added_up_and_empty_ones_are_skipped()
    {
        // The empty "hard" entry lies between the two "soft" ones, so adding up must not depend on
        // equal rewards being neighbours.
        Complete(new() { Reward = [CreateCurrency("soft", 5), CreateCurrency("hard", 0), CreateCurrency("soft", 7)] });
        Assert.Equal($"soft:{5 + 7}", DescribeItems(End.Rewards));
    }

    [Fact]
    public void Showing_rewards_does_not_change_the_players_gold()
    {
        var gold = _pair.GetService<PlayerCurrencies>().GetCurrencyItem("soft");
        long goldBefore = gold.ItemCount;
        Complete(new() { Reward = [CreateCurrency("soft", 5), CreateCurrency("soft", 7)] });
        Assert.Equal(goldBefore, gold.ItemCount); // The server sends it separately.
    }

    [Fact]
    public void A_later_record_of_a_heros_experience_replaces_the_earlier_one()
    {
        // Both records name the same hero. The screen must show one row with 25, neither the sum
        // of 35 nor the first value of 10.
        UnitExpRewardModel[] records =
        [
            new() { UnitId = Hero.Id, TotalGainedExp = 10 },
            new() { UnitId = Hero.Id, TotalGainedExp = 25 },
        ];
        Complete(new() { UnitExps = [.. records] });
        Assert.Equal(25, Assert.Single(End.ExpData).TotalGainedExp);
    }

    [Fact]
    public void Experience_and_health_are_only_shown_for_known_heroes()
    {
        // The unknown id comes first in both lists, so a failed lookup must not stop the entries
        // after it.
        Complete(
            new()
            {
                UnitExps = [new() { UnitId = "nobody" }, new() { UnitId = Hero.Id }],
                UnitHeal = [new() { UnitId = "nobody" }, new() { UnitId = Hero.Id, HealthAfter = 3 }],
            }
        );
        Assert.Equal(Hero, Assert.Single(End.ExpData).UnitData);
        Assert.Equal(3, Assert.Single(End.HealData).HealValue);
    }

    [Fact]
    public void Missing_mission_rewards_are_reported_except_coins()
    {
        var rewards = _pair.GetService<CampaignStorage>().FindMissionByName("camp_1_2").Reward;
        // Pins the content that the rest of the test is built on. If the mission's rewards change,
        // the test stops here and not at a confusing amount below.
        Assert.Equal(["soft", "exp", "wool", "chr_legs_light_01_common"], rewards.Select(item => item.ItemId));
        var (coins, experience, wool) = (GetReward("soft"), GetReward("exp"), GetReward("wool"));

        // The player gets too few coins, all of the experience, too little wool, and no legs.
        const int receivedWool = 1;
        Complete(
            new()
            {
                MissionId = "camp_1_2",
                Reward =
                [
                    CreateCurrency("soft", coins.MinCount - 1),
                    CreateCurrency("exp", experience.MinCount),
                    CreateCurrency("wool", receivedWool),
                ],
            }
        );
        // MissedRewards is read after this call, which compares what the mission promises with the
        // result that Complete has stored.
        End.CheckMissedRewards();
        Assert.Equal(["wool", "chr_legs_light_01_common"], End.MissedRewards.Select(item => item.ItemId));
        // Both ends of the promised range shrink by what has arrived. If 3 to 5 wool were promised
        // and 1 came, 2 to 4 would be reported.
        Assert.Equal(
            [wool.MinCount - receivedWool, wool.MaxCount - receivedWool],
            ((PlayerChanceCurrency)End.MissedRewards[0]).MinMaxCount
        );

        // Find gives null for an unknown id, but the ids were checked above. The cast holds for
        // rewards that have a range of counts.
        PlayerChanceCurrency GetReward(string id) => (PlayerChanceCurrency)rewards.Find(item => item.ItemId == id);
    }

    [Fact]
    public void A_victory_with_all_rewards_reports_none_as_missed()
    {
        // Goes through the missions of the built configuration, so a mission added there is tested
        // without a change here.
        var missions = BuiltContent
            .Game.Config.MapRegions.SelectMany(region => region.Campaign)
            .SelectMany(campaign => campaign.MissionInfos);
        Assert.All(
            missions,
            mission =>
            {
                // Takes each possible item at its minimum count. That still counts as the full
                // reward, because no more than the minimum was promised for certain.
                var drops = mission
                    .PossibleItems.Select(drop => drop.Item.Type.Of(drop.Item.Id, drop.MinCount))
                    .ToArray();
                // A result carries the chest in its own field, so it is split from the other
                // drops. For a mission without one, this is null.
                var chest = drops.FirstOrDefault(item => item.Type == ItemType.LOOTBOX);
                var others = drops.Where(item => item.Type != ItemType.LOOTBOX);
                Complete(
                    new()
                    {
                        MissionId = mission.Id,
                        Reward = _pair.RunTurn(turn => turn.GrantBeyondLimits(others)), // even if the storage is full
                        Lootbox = chest,
                    }
                );
                End.CheckMissedRewards();
                // The same battle is completed again for each mission. This makes sure that the
                // empty list below belongs to the current mission and is not left from the
                // previous one.
                Assert.Equal(mission.Id, End.CurrentMission.MissionId);
                Assert.Equal("", DescribeItems(End.MissedRewards));
            }
        );
    }

    /// <summary>
    /// The expected texts name the buttons in the order of DescribeButtons and exclude all others.
    /// With the unknown mission "nowhere" there is no next battle to offer, so leaving is all that
    /// remains.
    /// </summary>
    [Theory]
    [InlineData("Win", "camp_1_1", "next leave")]
    [InlineData("Lose", "camp_1_1", "again leave")]
    [InlineData("Win", "nowhere", "leave")]
    [InlineData("Win", "camp_1_11", "download")] // The game must restart to download the next campaign.
    public void The_result_screen_shows_the_buttons_that_fit_the_result(string status, string mission, string buttons)
    {
        Complete(new() { Status = status, MissionId = mission });
        Assert.Equal("", DescribeButtons()); // They appear after the opening animation.

        FinishOpeningAnimation();
        Assert.Equal(buttons, DescribeButtons());
    }

    [Fact]
    public void A_replay_can_be_closed_during_the_opening_animation()
    {
        // FinishOpeningAnimation is left out on purpose: the flag is still unset, and the player
        // must be able to leave. A lost replay does not offer another try here.
        Complete(new() { BattleType = BattleType.replay, Status = "Lose" });
        Assert.Equal("leave", DescribeButtons());
    }

    /// <summary>
    /// Lists the names of the flags that are set, in the order of this table. If the first and the
    /// last are true, the result is "next leave".
    /// </summary>
    string DescribeButtons()
    {
        (string Name, bool IsShown)[] all =
        [
            ("next", End.IsShowNextBattleButton),
            ("again", End.IsShowReplayBattleButton),
            ("download", End.IsNeedShowDownloadContentWarningButton),
            ("leave", End.IsGoToCity),
        ];
        return string.Join(' ', all.Where(button => button.IsShown).Select(button => button.Name));
    }

    [Fact]
    public void A_defeated_boss_is_not_offered_as_the_next_battle()
    {
        const string bossMission = "camp_2_8";
        var boss = _pair.GetService<CampaignStorage>().FindMissionByName(bossMission);
        // While the boss is undefeated, winning the mission before it offers the boss, with the
        // power of its enemies.
        Complete(new() { MissionId = "camp_2_7" });
        Assert.Equal(bossMission, End.NextMission?.MissionId);
        Assert.Equal(boss.Power, End.NextEnemiesPower);
        Assert.True(End.IsCanStartNextBattle);

        // The only change between the two victories is the state of the boss mission, so that
        // alone must withdraw the offer.
        boss.Update(new AccountMission { Tid = bossMission, Status = MissionState.Complete });
        Complete(new() { MissionId = "camp_2_7" });
        Assert.False(End.IsCanStartNextBattle);
    }

    /// <summary>
    /// Used as the mission id in the timing tests, so that no dialogue takes part in the measured
    /// time.
    /// </summary>
    const string MissionWithoutDialogue = "without a dialogue";

    [Fact]
    public void The_result_screen_opens_after_the_winners_have_cheered_for_two_seconds()
    {
        // The arena has loaded before the result arrives, so the two seconds run from Complete,
        // after which WaitForScreen starts to measure.
        Send("BattleSceneLoadComplete");
        Complete(new() { MissionId = MissionWithoutDialogue });
        Assert.Equal(2, WaitForScreen("BattleCompleteWin"));
    }

    [Fact]
    public void A_result_that_arrives_before_the_arena_has_loaded_is_shown_later()
    {
        bool isOpen = false;
        // Subscribes before the result is sent, so that a screen opened at once would be noticed
        // too.
        _pair.GetService<UIMessenger>().Subscribe("BattleCompleteWin", _ => isOpen = true);
        Complete(new() { MissionId = MissionWithoutDialogue });
        // A minute is far longer than the cheering, so a delay alone can't be what opens the
        // screen.
        _pair.Wait(seconds: 60);
        Assert.False(isOpen);

        const int secondsOfCheering = 2; // as after any other victory
        // The measurement starts here, which shows that the two seconds count from the loading and
        // not from the earlier result.
        Send("BattleSceneLoadComplete");
        Assert.Equal(secondsOfCheering, WaitForScreen("BattleCompleteWin"));
    }

    /// <summary>
    /// The time measured for a screen that opens in the next frame, without any cheering. It has to
    /// match the length of the frames that the pair steps.
    /// </summary>
    const double OneFrame = 0.02; // seconds

    [Fact]
    public void A_player_who_gives_up_sees_the_result_screen_at_once()
    {
        Send("BattleSceneLoadComplete");
        Send("BattleLeaveOk");
        Complete(new() { MissionId = MissionWithoutDialogue, Status = "Lose" });
        Assert.Equal(OneFrame, WaitForScreen("BattleCompleteLoose"));
    }

    [Fact]
    public void A_player_who_gives_up_while_the_arena_loads_sees_an_earlier_victory_as_soon_as_it_has_loaded()
    {
        // Here the result comes first, then the wish to leave, then the arena. The result still
        // waits for the arena, but the cheering is left out, and the earlier victory stays a
        // victory.
        Complete(new() { MissionId = MissionWithoutDialogue, Status = "Win" });
        Send("BattleLeaveOk");
        Send("BattleSceneLoadComplete");
        Assert.Equal(OneFrame, WaitForScreen("BattleCompleteWin"));
    }

    [Fact]
    public void The_result_of_an_automatic_battle_is_shown_after_1_2_seconds()
    {
        // No message about a loaded arena is sent, because the result of an automatic battle does
        // not wait for one.
        Complete(new() { MissionId = MissionWithoutDialogue, IsAutoBattle = true });
        Assert.Equal(1.2, WaitForScreen("AutoBattleComplete"));
    }

    /// <summary>Waits until a message opens the screen, and returns how many seconds that took.</summary>
    double WaitForScreen(string message)
    {
        // A message raised before this call is not noticed, so call it directly after the step
        // that starts the delay.
        bool isOpen = false;
        _pair.GetService<UIMessenger>().Subscribe(message, _ => isOpen = true);
        double start = Clock.Time;
        _pair.WaitUntil(() => isOpen, message);
        // Added frame times are not exact in floating point. Rounding to hundredths lets the tests
        // compare with 0.02 or 1.2 directly.
        return Math.Round(Clock.Time - start, 2);
    }

    /// <summary>
    /// The caps are the experience that each level needs, and "after" is what is left in the last
    /// one. With 10, 20 and 30 and 15 left, two bars fill completely and the third stops at 15/30.
    /// The cap of 0 covers a bar whose share can't be found by dividing.
    /// </summary>
    [Theory]
    [InlineData(new long[] { 10, 20, 30 }, 15, "level 1: 10/10, level 2: 20/20, level 3: 15/30")]
    [InlineData(new long[] { 10 }, 9, "level 1: 9/10")]
    [InlineData(new long[] { 0 }, 0, "level 1: 0/0")]
    public void The_experience_bar_fills_once_per_level(long[] caps, long after, string lastTextOfEachLevel)
    {
        const int framesPerLevel = 34; // 0.68 seconds. The bar moves for 0.65.
        var bar = new BattleExpRewardUnitData(Hero);
        bar.AddExpData(
            new()
            {
                TotalGainedExp = 1, // With 0, the bar would not move.
                CurrentLevelBefore = 1,
                CurrentExpAfter = after,
                ExpCap = [.. caps],
            }
        );
        // Each new text overwrites the entry of the level shown at that moment, so the final text
        // of each level remains, in the order in which the levels appeared. The level must
        // therefore change before the first text of the next bar.
        var lastTexts = new OrderedDictionary<string, string>();
        bar.ExpProgressText.Subscribe(text => lastTexts[$"level {bar.CurrentLevel.Value}"] = text);
        // Checks each value that the animation passes through, not just the last. NaN would fail
        // here too.
        bar.ExpProgress.Subscribe(share => Assert.InRange(share, 0, 1));

        bar.AnimateExpProgressBar();
        // Three levels take 3 * 34 = 102 frames. Each share of 0.68 seconds is slightly longer
        // than the movement of one bar.
        _pair.Step(framesPerLevel * caps.Length);
        Assert.Equal(lastTextOfEachLevel, string.Join(", ", lastTexts.Select(last => $"{last.Key}: {last.Value}")));
        // With a single cap the hero stays in his level. Each further cap means that one level was
        // completed.
        Assert.Equal(caps.Length > 1, bar.IsLevelUp.Value);
    }

    [Fact]
    public void The_health_bar_of_a_hero_without_health_is_empty() =>
        Assert.Equal(0, new BattleHealUnitData(new(), new()).HealthProgressBeforeHeal);

    [Fact]
    public void The_next_tower_floor_is_offered_only_after_the_tower_level_rises()
    {
        // The battle of these tests is about camp_1_1. This makes it the first floor of the tower.
        _pair.GetService<DynamicConfig>().TowerMissions[0].Id = "camp_1_1";
        Complete(new() { BattleType = BattleType.TOWER });
        Assert.Equal("camp_1_1", End.CurrentMission.MissionId);
        // The victory alone is not enough. The next floor depends on the tower level in the
        // player's data, which has not changed yet.
        Assert.False(End.IsCanStartNextBattle);

        // Raises the level on the server and sends the player's data. The steps below give the
        // client time to receive it, and BattleEnd must then update itself, as Complete is not
        // called again.
        _pair.RunTurn(turn =>
        {
            turn.Account.Info.TowerLevel++;
            turn.Refresh(RemoteEventName.player);
        });
        _pair.Step(10);
        Assert.Equal("tower_2", End.NextMission?.MissionId);
        Assert.True(End.IsCanStartNextBattle);
    }

    [Fact]
    public void Retrying_a_citizens_battle_costs_the_price_of_its_quest()
    {
        var battle = BattleContainer.Create(_pair, new() { Type = BattleType.SMALL_QUEST });
        // The quest is bound before Start. The restart price must be its Cost, 7 "soft", and not a
        // price of the mission whose configuration it borrows.
        battle.BindInstance(
            _pair
                .GetService<SmallQuestEntity.Factory>()
                .Create(
                    new()
                    {
                        Id = "errand",
                        Cost = [ItemType.COIN.Of("soft", 7)],
                        MissionConfig = _pair.GetService<DynamicConfig>().GetMission("camp_1_2"),
                    }
                )
        );
        battle.Start();
        battle
            .Resolve<BattleEndController>()
            .BattleComplete(new() { BattleType = BattleType.SMALL_QUEST, Status = "Lose" });
        Assert.Equal("soft:7", DescribeItems(battle.Resolve<BattleEnd>().RestartPrice));
    }

    [Fact]
    public void A_rating_first_received_after_a_mission_is_not_a_reward()
    {
        Complete(new() { BattleType = BattleType.PVE });
        // Without the distinction by battle type, this jump to 1000 would look like a reward for
        // the mission.
        _pair.GetService<LadderStorage>().LadderPlayerData.Rating.Value = 1000;
        Assert.Empty(End.Rewards);
    }

    [Theory]
    [InlineData(BattleType.RATING_PVP, 1000, 1025, true, 25)]
    [InlineData(BattleType.RATING_PVP, 1000, 1025, false, 25)]
    [InlineData(BattleType.DUEL, 1000, 1025, false, 25)]
    [InlineData(BattleType.RATING_PVP, 0, 1000, true, 1000)] // The player's first rating.
    [InlineData(BattleType.RATING_PVP, 0, 1000, false, 0)] // He had none when the result arrived.
    public void A_battle_between_players_shows_the_change_of_rating(
        BattleType type,
        int before,
        int after,
        bool isRatingFirst,
        int shownChange
    )
    {
        var rating = _pair.GetService<LadderStorage>().LadderPlayerData.Rating;
        // Has to come before StartBattle, so that the battle begins with the old rating and the
        // change can be measured from it.
        rating.Value = before;
        StartBattle();

        if (isRatingFirst)
            rating.Value = after;
        Complete(new() { BattleType = type });
        // If the rating came first, this sets the same value again. Otherwise it is the late
        // update, which the reward already listed must take up: 1025 - 1000 = 25.
        rating.Value = after;
        // A rating item is listed even if the change is 0.
        Assert.Equal(shownChange, Assert.IsType<EloRatingItem>(Assert.Single(End.Rewards)).ItemCount);
    }

    [Fact]
    public void The_player_cannot_leave_a_rated_battle_before_he_has_seen_his_new_league()
    {
        // The message below names the leagues by id only, so the season must contain both for the
        // screen to find them.
        _pair
            .GetService<LadderStorage>()
            .LadderSeasonData.UpdateData(
                new() { SeasonTiers = [new() { TierId = "bronze" }, new() { TierId = "silver" }] }
            );
        Complete(new() { BattleType = BattleType.DUEL });

        // The new league arrives after the result.
        _pair
            .GetService<GameMessenger>()
            .RaiseEvent(
                new PvPRewards(newTierId: "silver", pastTierId: "bronze", [CreateCurrency("hard", 5)], isTierUp: true)
            );
        Assert.Equal("bronze", End.PreviousTier.Id);
        Assert.Equal("silver", End.NextTier.Id);
        Assert.Equal("hard:5", DescribeItems(End.ChangeTierReward));
        Assert.Empty(End.Rewards); // The reward for the new league is not among those for the battle.

        // The leave button would normally appear now. The button for the new league takes its
        // place.
        FinishOpeningAnimation();
        Assert.True(End.IsShowTierChangeButton);
        Assert.False(End.IsGoToCity);
    }
}
