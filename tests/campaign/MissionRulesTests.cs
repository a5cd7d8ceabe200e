namespace Korvo.Tests.Campaigns;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tests.Server;

/// <summary>What the server requires for a mission, and what it does after a victory.</summary>
public sealed class MissionRulesTests() : ServerFixture(BuiltContent.Game)
{
    void WinMission(string mission) =>
        RunTurn(Ada, turn => turn.GrantMissionVictory(turn.Config.GetMission(mission), []));

    MissionState? GetMissionState(string mission) => RunTurn(Ada, turn => turn.Account.GetMissionState(mission));

    void SetAmount(string id, long count) =>
        RunTurn(Ada, turn => turn.Pay(ItemType.COIN.Of(id, turn.Account.CountItems(id) - count)));

    [Theory]
    [InlineData("camp_1_6", false, 0, "ok")] // The next mission of the story.
    [InlineData("camp_1_1", false, 0, "ok")] // A mission won before.
    [InlineData("grind_wood_2", true, 0, "ok")]
    [InlineData("camp_1_6", false, 1, "error_no_money")]
    [InlineData("nowhere", false, 0, "incorrect_mission")]
    [InlineData("camp_1_7", false, 0, "error_mission_locked")]
    [InlineData("grind_wool_1", false, 0, "error_mission_locked")] // This expedition is not open yet.
    [InlineData("grind_wood_2_v2", false, 0, "error_mission_locked")] // This variant needs one more victory.
    [InlineData("camp_1_1", true, 0, "error_no_auto_battle")] // Only expeditions have automatic battles.
    public void A_mission_costs_its_full_price_or_nothing(string id, bool isAuto, int missingFood, string result)
    {
        LoadSavedGame("middle");
        const int anyAmount = 50;
        var mission = BuiltContent.Game.Config.GetMission(id);
        long food = mission == null ? anyAmount : mission.Price[0].Value - missingFood;
        SetAmount("food", food);

        Assert.Equal(result, GetTurnError(Ada, turn => turn.EnterMission(id, isAuto)));
        Assert.Equal(result == "ok" ? 0 : food, GetAmount("food"));
    }

    [Fact]
    public void Auto_battles_are_allowed_only_on_levels_won_before()
    {
        LoadSavedGame("middle");
        RunTurn(Ada, turn => turn.Account.HardestWon["grind_wood"] = 1);
        Assert.Equal(
            "error_no_auto_battle",
            GetTurnError(Ada, turn => turn.EnterMission("grind_wood_2", isAutoBattle: true))
        );
        Assert.Equal("ok", GetTurnError(Ada, turn => turn.EnterMission("grind_wood_1", isAutoBattle: true)));
    }

    /// <summary>The mission gives 30 to 45 coins, and 35 experience to each hero.</summary>
    [Fact]
    public void A_victory_gives_rewards_and_experience_and_unlocks_the_next_missions()
    {
        long coins = GetAmount("soft");
        var progress = WinWithHero();
        Assert.InRange(GetAmount("soft") - coins, 30, 45);
        Assert.Equal((1, 35), (progress.CurrentLevelAfter, progress.CurrentExpAfter));
        Assert.Equal(
            [MissionState.Complete, MissionState.Active, MissionState.Active, MissionState.Close],
            new[] { "camp_1_3", "camp_1_4", "side_1_1", "camp_1_5" }.Select(GetMissionState)
        );

        // The hero needs 40 for the second level.
        progress = WinWithHero();
        Assert.Equal((2, 35 + 35 - 40), (progress.CurrentLevelAfter, progress.CurrentExpAfter));
        Assert.Equal(2, progress.ExpCap.Count); // What the old and the new level need.

        UnitExpRewardModel WinWithHero() =>
            RunTurn(Ada, turn => turn.GrantMissionVictory(turn.Config.GetMission("camp_1_3"), [turn.GetHero("hero_1")]))
                .Experience.Single();
    }

    [Fact]
    public void Heroes_who_have_reached_the_level_limit_of_the_barracks_gain_no_more_experience()
    {
        const int limit = 3;
        const int experienceForLimit = 40 + 130;
        RunTurn(Ada, turn => turn.Account.Limits.HeroMaxLevelLimit = limit);

        // On the way to the limit, the rest of the experience is kept.
        var progress = GrantExperience(experienceForLimit + 60);
        Assert.Equal(experienceForLimit + 60, progress.TotalGainedExp);
        Assert.Equal((limit, 60), (progress.CurrentLevelAfter, progress.CurrentExpAfter));

        // At the limit, nothing is added.
        progress = GrantExperience(experienceForLimit + 60);
        Assert.Equal(0, progress.TotalGainedExp);
        Assert.Equal((limit, 60), (progress.CurrentLevelAfter, progress.CurrentExpAfter));

        UnitExpRewardModel GrantExperience(long amount) =>
            RunTurn(Ada, turn => turn.GrantHeroExperience(turn.GetHero("hero_1"), amount));
    }

    [Fact]
    public void The_first_boss_can_be_beaten_once_and_starts_the_next_stage()
    {
        WinMission("camp_1_11");
        Assert.Equal(MissionState.Active, GetMissionState("camp_2_1"));
        Assert.Equal(1, RunTurn(Ada, turn => turn.Account.Progress.Stage)); // The first stage is 0.
        Assert.Equal(
            "error_mission_won",
            GetTurnError(Ada, turn => turn.EnterMission("camp_1_11", isAutoBattle: false))
        );
    }

    [Theory]
    [InlineData("side_1_1", "side_1_1", 8, MissionState.Complete)] // It opens again after each victory.
    [InlineData("camp_2_5", "side_2_1", 48, MissionState.Close)]
    public void A_side_mission_opens_after_its_waiting_time(string won, string side, int hours, MissionState meanwhile)
    {
        WinMission(won);
        Server.Step(TimeSpan.FromHours(hours) - TimeSpan.FromSeconds(2));
        Assert.Equal(meanwhile, GetMissionState(side));
        Assert.Throws<Refusal>(() => RunTurn(Ada, turn => turn.EnterMission(side, isAutoBattle: false)));

        Server.Step(TimeSpan.FromSeconds(3));
        Assert.Equal(MissionState.Active, GetMissionState(side));
    }

    /// <summary>A battle on the first level costs 5 food.</summary>
    [Theory]
    [InlineData("late", "grind_crystal_1", 3, 15, "ok")]
    [InlineData("late", "grind_crystal_1", 4, 15, "error_no_money")]
    [InlineData("late", "grind_crystal_4", 1, 15, "error_mission_locked")]
    [InlineData("late", "grind_crystal_1", -1, 15, "error_bad_request")]
    [InlineData("middle", "grind_wood_1", 1, 15, "error_needs_super_premium")]
    public void Several_expedition_runs_are_all_paid_for_or_none(
        string game,
        string mission,
        int runs,
        int food,
        string answer
    )
    {
        LoadSavedGame(game);
        SetAmount("food", food);
        int wins = CountVictories();
        Assert.Equal(
            answer,
            Ada.SendRequest(
                RemoteEventName.run_multiple_grind,
                new MultipleGrindRequestModel { Missions = new() { [mission] = runs } }
            ).Error
        );
        bool isPaid = answer == "ok";
        Assert.Equal(isPaid ? 0 : food, GetAmount("food"));
        Assert.Equal(isPaid ? wins + runs : wins, CountVictories());
        if (!isPaid)
            return;

        // The server reports each victory separately, so that the client does not miss the one that earns a reward.
        Assert.Equal(
            Enumerable.Range(wins + 1, runs),
            Ada.ReceivedEvents.Where(e => e.name == "grind_battle_statistic_list")
                .TakeLast(runs)
                .Select(e => Json.Read<PlayerBattleStatistic>(e.data).BattleStatistic[0].WinCount)
        );

        int CountVictories() => RunTurn(Ada, turn => turn.Account.GetVictoryCount("grind_crystal").Value);
    }

    [Fact]
    public void Several_expedition_runs_require_heroes_who_are_sure_to_win()
    {
        LoadSavedGame("late");
        RunTurn(Ada, turn => turn.Account.Heroes.ForEach(hero => hero.Rating = 1));
        var request = new MultipleGrindRequestModel { Missions = new() { ["grind_crystal_1"] = 1 } };
        Assert.Equal("error_win_not_sure", Ada.SendRequest(RemoteEventName.run_multiple_grind, request).Error);
    }

    [Theory]
    [InlineData("hide", 5, "ok")]
    [InlineData("hide", 1000, "error_no_money")]
    [InlineData("hide", -5, "error_bad_request")]
    [InlineData("steel", 1, "error_bad_request")]
    public void Only_expedition_materials_can_be_bought_for_gems(string material, int amount, string answer)
    {
        long gems = GetAmount("hard");
        var request = new GrindBuyResourceRequestDto
        {
            BuyRequest = [new() { ResourceId = material, Amount = amount }],
        };
        Assert.Equal(answer, Ada.SendRequest(RemoteEventName.grind_buy_resource, request).Error);
        long price = BuiltContent.Game.Config.GrindBuyResourcesMap["hide"].Price[0].Value;
        Assert.Equal(answer == "ok" ? gems - amount * price : gems, GetAmount("hard"));
        Assert.Equal(answer == "ok" ? amount : 0, GetAmount(material));
    }
}
