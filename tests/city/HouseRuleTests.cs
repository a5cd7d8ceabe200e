namespace Korvo.Tests.City;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for buildings, production and workers, for a new player.</summary>
public sealed class HouseRuleTests() : ServerFixture(Town)
{
    /// <summary>A town with its own numbers, so that the tests do not depend on the game's tables.</summary>
    static readonly GameContent Town = BuiltContent.CreateVariant(config =>
    {
        var hall = config.GetHouseConfig("house_townhall_1");
        hall.UpgradePrices = [ItemType.COIN.Of("soft", 400), ItemType.COIN.Of("plank", 4)];
        hall.UpgradeTime = 120;
        config.GetHouseConfig("house_workshop_1").CraftEffective = 600;
        config.BuildingMasters.ForEach(x => (x.CraftEffective, x.LevelUpExp) = (40 * x.Level, 30));
        config.WorkerLevelParam.ForEach(x => (x.Effective, x.Mastery) = (100 + 50 * x.Level, 10 * (x.Level - 1)));
        config.GetWorkerConfig("worker_1").Parameters[0].Value = 120;
        config.GetModifierConfig("boost_sawmill").MathValue = 0.5;
        SetProduction("house_sawmill_1", 40, 160);
        SetProduction("house_sawmill_2", 60, 290);

        void SetProduction(string house, long perHour, long limit)
        {
            var wood = config.HouseResources.Find(made => made.BuildId == house);
            wood.RewardPerHour.DefaultValue.Value = perHour;
            wood.Limit.DefaultValue.Value = limit;
        }
    });

    int GetHouseLevel(string building) => RunTurn(Ada, turn => turn.Account.GetHouseLevel(building).Value);

    int GetCraftSpeed(string building) => RunTurn(Ada, turn => turn.Account.FindHouse(building).CraftEffective);

    void Wait(double minutes) => Server.Step(TimeSpan.FromMinutes(minutes));

    string Upgrade(RemoteEventName request, string level) =>
        Ada.SendRequest(request, new UpgradeHouseData { HouseID = level }).Error;

    string Move(string worker, string building) =>
        Ada.SendRequest(worket_set, new WorkerSlotModel { WorkerId = worker, HouseType = building }).Error;

    ExtractedResourcesCollectResultModel Collect(string building = "house_sawmill", string resource = "wood") =>
        Ada.SendRequest<ExtractedResourcesCollectResultModel>(
            house_collect_res,
            new ExtractedResourcesCollectRequestModel { HouseType = building, ResourceId = resource }
        );

    [Theory]
    [InlineData(upgrade_house, "house_townhall_1", "error_no_money")]
    [InlineData(upgrade_house, "house_forge_1", "error_requirements")]
    [InlineData(upgrade_house, "house_garden_0", "error_requirements")]
    [InlineData(upgrade_house, "house_forge_2", "error_house_changed")]
    [InlineData(upgrade_house, "house_terrain_1", "error_house_at_top")]
    [InlineData(force_upgrade_house, "house_forge_1", "error_house_idle")]
    [InlineData(complete_upgrade_house, "house_forge_1", "error_house_idle")]
    public void A_refused_building_upgrade_costs_nothing(RemoteEventName request, string level, string error)
    {
        RunTurn(Ada, turn => turn.Pay(ItemType.COIN.Of("soft", turn.Account.CountItems("soft") - 399)));
        var purse = GetAmounts();
        Assert.Equal(error, Upgrade(request, level));
        Assert.Equal(purse, GetAmounts());

        (long, long, long) GetAmounts() => (GetAmount("soft"), GetAmount("hard"), GetAmount("plank"));
    }

    [Fact]
    public void An_upgrade_takes_its_time_and_must_be_finished_by_the_player()
    {
        var (coins, planks) = (GetAmount("soft"), GetAmount("plank"));
        Assert.Equal("ok", Upgrade(upgrade_house, "house_townhall_1"));
        Assert.Equal(coins - 400, GetAmount("soft"));
        Assert.Equal(planks - 4, GetAmount("plank"));
        Assert.Equal("error_house_busy", Upgrade(upgrade_house, "house_townhall_1"));
        Wait(1.9);
        Assert.Equal("error_house_not_ready", Upgrade(complete_upgrade_house, "house_townhall_1"));
        Wait(600);
        Assert.Equal(1, GetHouseLevel("house_townhall"));

        Ada.TakeEventNames();
        Assert.Equal("ok", Upgrade(complete_upgrade_house, "house_townhall_1"));
        Assert.Equal(2, GetHouseLevel("house_townhall"));
        Assert.Equal(2, GetHouseLevel("house_terrain"));
        Assert.Equal(1, RunTurn(Ada, turn => turn.Account.GetStatistic("upgraded")));
        Assert.Equal(["reward", "player"], Ada.TakeEventNames().Where(name => name is "reward" or "player"));
        Assert.Equal("error_house_changed", Upgrade(complete_upgrade_house, "house_townhall_1"));
    }

    [Fact]
    public void A_new_building_brings_its_master_who_keeps_the_level_on_upgrades()
    {
        int? GetMasterLevel() => RunTurn(Ada, turn => turn.Account.GetMasterLevel("house_workshop"));
        GiveItems(ItemType.BUILD.Of("house_workshop"));
        Assert.Equal(1, GetMasterLevel());
        Assert.Equal(600 + 40, GetCraftSpeed("house_workshop"));
        RunTurn(Ada, turn => turn.TrainMaster("house_workshop", 30));
        GiveItems(ItemType.BUILD.Of("house_workshop", 2));
        Assert.Equal(2, GetMasterLevel());
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(108, true)]
    [InlineData(110, false)]
    public void Speeding_up_an_upgrade_costs_gems_except_in_the_last_seconds(int secondsLater, bool costs)
    {
        long gems = GetAmount("hard");
        Upgrade(upgrade_house, "house_townhall_1");
        Wait(secondsLater / 60.0);
        Assert.Equal("ok", Upgrade(force_upgrade_house, "house_townhall_1"));
        Assert.Equal(2, GetHouseLevel("house_townhall"));
        Assert.Equal(costs, GetAmount("hard") < gems);
    }

    [Fact]
    public void Production_fills_up_to_its_limit_and_can_be_collected_once()
    {
        long wood = GetAmount("wood");
        Assert.Equal(40, Collect().Reward.Single().Count);
        Assert.Empty(Collect().Reward);
        // The sawmill needs a minute and a half for one piece of wood.
        for (int i = 0; i < 30; i++)
        {
            Wait(1);
            Collect();
        }
        Assert.Equal(wood + 40 + 20, GetAmount("wood"));
        Wait(7 * 24 * 60);
        Assert.Equal(160, Collect().Reward.Single().Count);
        Assert.Equal(["food", "wool"], Collect("house_farm", "food").Reward.Select(item => item.TemplateId));
    }

    [Fact]
    public void Resources_that_do_not_fit_stay_in_the_building()
    {
        int limit = RunTurn(Ada, turn => turn.Account.Limits.ResourceLimits["wood"]);
        GiveItems(ItemType.COIN.Of("wood", limit - GetAmount("wood") - 15));
        Assert.Equal(15, Collect().Reward.Single().Count);
        Assert.Equal("error_no_room_for_resource", Collect().Error);
        GiveItems(ItemType.BUILD.Of("house_merchant"));
        Assert.Equal(25, Collect().Reward.Single().Count);
    }

    [Theory]
    [InlineData(ItemType.BUILD, "house_sawmill", 2)]
    [InlineData(ItemType.MODIFIER, "boost_sawmill", 1)]
    public void Faster_production_does_not_apply_retroactively(ItemType kind, string id, int value)
    {
        GiveItems(kind.Of(id, value));
        Wait(60);
        Assert.Equal(40 + 60, Collect().Reward.Single().Count);
    }

    [Fact]
    public void Moving_a_worker_moves_the_speed_bonus_and_needs_a_free_place()
    {
        int alone = GetCraftSpeed("house_forge");
        Assert.Equal("ok", Move("worker_1", "house_forge"));
        // The worker's basic speed, and his bonus as a smith.
        Assert.Equal(alone + 150 + 120, GetCraftSpeed("house_forge"));
        Assert.Equal("error_no_place_for_worker", Move("worker_2", "house_forge"));
        Assert.Equal("error_no_place_for_worker", Move("worker_2", "house_workshop"));
        Assert.Equal("error_no_such_worker", Move("worker_3", "house_mine"));
        Ada.TakeEventNames();
        Assert.Equal("error_worker_settling", Move("worker_1", ""));
        Assert.Contains("player", Ada.TakeEventNames());
        Wait(1);
        Assert.Equal("ok", Move("worker_1", ""));
        Assert.Equal(alone, GetCraftSpeed("house_forge"));
    }

    [Fact]
    public void Workers_learn_only_up_to_the_level_the_school_allows()
    {
        Move("worker_1", "house_forge");
        int before = GetCraftSpeed("house_forge");
        RunTurn(Ada, turn => turn.TrainWorkers("house_forge", 100_000));
        Assert.Equal(
            [3, 1, 3],
            RunTurn(Ada, turn => turn.Account.Workers[0].Parameters.Select(skill => skill.Level).ToArray())
        );
        Assert.Equal(before + 100 + 20, GetCraftSpeed("house_forge"));
    }

    [Fact]
    public void Every_building_level_has_a_reward() =>
        Assert.DoesNotContain(
            BuiltContent.Game.Config.HouseUpgrades,
            level => level is { Type: not "house_terrain", UpgradeToId: not "none", BuildingUpgradeRewards: [] }
        );
}
