namespace Korvo.Tests.City;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for buildings, production and workers, for a new player.</summary>
public sealed class HouseRuleTests() : ServerFixture(Town)
{
    // The upgrade of the town hall.
    const int UpgradeCoins = 400;
    const int UpgradePlanks = 4;
    const int UpgradeSeconds = 120;

    /// <summary>The last seconds of each upgrade can be skipped for free.</summary>
    const int FreeSeconds = 10;

    // The sawmill. At the start, it contains the wood of one hour.
    const int WoodPerHour = 40;
    const int WoodLimit = 160;
    const int WoodPerHourAtSecondLevel = 60;
    const int WoodPerHourWithBoost = 80;

    // What adds to the speed of a craft.
    const int WorkshopSpeed = 600;
    const int MasterSpeedPerLevel = 40;
    const int ExperiencePerMasterLevel = 30;
    const int WorkerSpeed = 150;
    const int GeneralSkillPerLevel = 50;
    const int SmithSkillPerLevel = 10;
    const int SmithBonus = 120;

    const string NoBuilding = "";

    /// <summary>A town with its own numbers, so that the tests do not depend on the game's tables.</summary>
    static readonly GameContent Town = BuiltContent.CreateVariant(
        changeRules: tables =>
            tables.Feats.Achievements.Add(
                new()
                {
                    Id = "busy_worker",
                    Statistic = "working",
                    Goal = 1,
                }
            ),
        changeConfig: config =>
        {
            var hall = config.GetHouseConfig("house_townhall_1");
            hall.UpgradePrices = [ItemType.COIN.Of("soft", UpgradeCoins), ItemType.COIN.Of("plank", UpgradePlanks)];
            hall.UpgradeTime = UpgradeSeconds;
            config.GetHouseConfig("house_workshop_1").CraftEffective = WorkshopSpeed;
            foreach (var master in config.BuildingMasters)
            {
                master.CraftEffective = MasterSpeedPerLevel * master.Level;
                master.LevelUpExp = ExperiencePerMasterLevel;
            }
            foreach (var worker in config.WorkerLevelParam)
            {
                worker.Effective = WorkerSpeed + GeneralSkillPerLevel * (worker.Level - 1);
                worker.Mastery = SmithSkillPerLevel * (worker.Level - 1);
            }
            config.GetWorkerConfig("worker_1").Parameters[0].Value = SmithBonus;
            config.GetModifierConfig("boost_sawmill").MathValue = (double)WoodPerHourWithBoost / WoodPerHour - 1;
            SetProduction("house_sawmill_1", WoodPerHour, WoodLimit);
            SetProduction("house_sawmill_2", WoodPerHourAtSecondLevel, limit: 290);

            void SetProduction(string house, long perHour, long limit)
            {
                var wood = config.HouseResources.Find(made => made.BuildId == house);
                wood.RewardPerHour.DefaultValue.Value = perHour;
                wood.Limit.DefaultValue.Value = limit;
            }
        }
    );

    int GetHouseLevel(string building) => RunTurn(Ada, turn => turn.Account.GetHouseLevel(building).Value);

    int GetCraftSpeed(string building) => RunTurn(Ada, turn => turn.Account.FindHouse(building).CraftEffective);

    void Wait(double minutes = 0, double seconds = 0) => Server.Step(TimeSpan.FromSeconds(60 * minutes + seconds));

    /// <summary>Sends a request, and returns the names of the events that the player gets because of it.</summary>
    string[] RecordEvents(Action sendRequest)
    {
        Ada.SkipEvents();
        sendRequest();
        return Ada.TakeEventNames();
    }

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
    [InlineData(upgrade_house, "house_forge_1", "error_requirements")] // Needs a larger town hall.
    [InlineData(upgrade_house, "house_garden_0", "error_requirements")] // Also needs a mission.
    [InlineData(upgrade_house, "house_forge_2", "error_house_changed")] // The forge is still at level 1.
    [InlineData(upgrade_house, "house_terrain_1", "error_house_at_top")]
    [InlineData(force_upgrade_house, "house_forge_1", "error_house_idle")]
    [InlineData(complete_upgrade_house, "house_forge_1", "error_house_idle")]
    public void A_refused_building_upgrade_costs_nothing(RemoteEventName request, string level, string error)
    {
        // The player has one coin less than she needs for the town hall.
        RunTurn(Ada, turn => turn.Pay(ItemType.COIN.Of("soft", turn.Account.CountItems("soft") - (UpgradeCoins - 1))));
        var amountsBefore = GetAmounts();
        Assert.Equal(error, Upgrade(request, level));
        Assert.Equal(amountsBefore, GetAmounts());

        (long, long, long) GetAmounts() => (GetAmount("soft"), GetAmount("hard"), GetAmount("plank"));
    }

    [Fact]
    public void An_upgrade_costs_its_price_once()
    {
        var (coins, planks) = (GetAmount("soft"), GetAmount("plank"));
        Assert.Equal("ok", Upgrade(upgrade_house, "house_townhall_1"));
        Assert.Equal("error_house_busy", Upgrade(upgrade_house, "house_townhall_1"));
        Assert.Equal(coins - UpgradeCoins, GetAmount("soft"));
        Assert.Equal(planks - UpgradePlanks, GetAmount("plank"));
    }

    [Fact]
    public void An_upgrade_takes_its_time_and_must_be_finished_by_the_player()
    {
        Upgrade(upgrade_house, "house_townhall_1");
        Wait(seconds: UpgradeSeconds - 5);
        Assert.Equal("error_house_not_ready", Upgrade(complete_upgrade_house, "house_townhall_1"));

        Wait(minutes: 10 * 60);
        Assert.Equal(1, GetHouseLevel("house_townhall")); // The player has not finished it yet.

        Assert.Equal("ok", Upgrade(complete_upgrade_house, "house_townhall_1"));
        Assert.Equal(2, GetHouseLevel("house_townhall"));
        Assert.Equal("error_house_changed", Upgrade(complete_upgrade_house, "house_townhall_1"));
    }

    [Fact]
    public void A_finished_upgrade_brings_a_reward_and_counts_in_the_statistics()
    {
        Upgrade(upgrade_house, "house_townhall_1");
        Wait(seconds: UpgradeSeconds);

        string[] events = RecordEvents(() => Upgrade(complete_upgrade_house, "house_townhall_1"));

        // The reward is a new worker. The client must show him before he is in the player's data.
        Assert.Equal(["reward", "player"], events.Where(name => name is "reward" or "player"));
        Assert.Equal(1, RunTurn(Ada, turn => turn.Account.GetStatistic("upgraded")));
    }

    [Fact]
    public void The_land_of_the_town_grows_with_the_town_hall()
    {
        Assert.Equal(1, GetHouseLevel("house_terrain"));
        Upgrade(upgrade_house, "house_townhall_1");
        Wait(seconds: UpgradeSeconds);
        Upgrade(complete_upgrade_house, "house_townhall_1");
        Assert.Equal(2, GetHouseLevel("house_terrain"));
    }

    int? GetMasterLevel(string building) => RunTurn(Ada, turn => turn.Account.GetMasterLevel(building));

    [Fact]
    public void A_new_building_brings_a_master_who_makes_it_faster()
    {
        Assert.Equal(0, GetMasterLevel("house_workshop"));
        GiveItems(ItemType.BUILD.Of("house_workshop"));
        Assert.Equal(1, GetMasterLevel("house_workshop"));
        Assert.Equal(WorkshopSpeed + MasterSpeedPerLevel, GetCraftSpeed("house_workshop"));
    }

    [Fact]
    public void A_trained_master_keeps_his_level_when_his_building_is_upgraded()
    {
        GiveItems(ItemType.BUILD.Of("house_workshop"));
        RunTurn(Ada, turn => turn.TrainMaster("house_workshop", ExperiencePerMasterLevel));
        Assert.Equal(2, GetMasterLevel("house_workshop"));

        const int buildingLevel = 3;
        GiveItems(ItemType.BUILD.Of("house_workshop", buildingLevel));
        Assert.Equal(buildingLevel, GetHouseLevel("house_workshop"));
        Assert.Equal(2, GetMasterLevel("house_workshop"));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(UpgradeSeconds - FreeSeconds - 2, true)]
    [InlineData(UpgradeSeconds - FreeSeconds - 1, false)] // The client's clock may be one second ahead.
    [InlineData(UpgradeSeconds - FreeSeconds, false)]
    public void Speeding_up_an_upgrade_costs_gems_except_in_the_last_seconds(int secondsLater, bool costs)
    {
        long gems = GetAmount("hard");
        Upgrade(upgrade_house, "house_townhall_1");
        Wait(seconds: secondsLater);
        Assert.Equal("ok", Upgrade(force_upgrade_house, "house_townhall_1"));
        Assert.Equal(2, GetHouseLevel("house_townhall"));
        Assert.Equal(costs, GetAmount("hard") < gems);
    }

    [Fact]
    public void Production_fills_up_to_its_limit_and_can_be_collected_once()
    {
        // At the start, the sawmill contains the wood of one hour.
        long wood = GetAmount("wood");
        Assert.Equal(WoodPerHour, Collect().Reward.Single().Count);
        Assert.Empty(Collect().Reward);
        Assert.Equal(wood + WoodPerHour, GetAmount("wood"));

        Wait(minutes: 7 * 24 * 60);
        Assert.Equal(WoodLimit, Collect().Reward.Single().Count);
    }

    /// <summary>One piece of wood takes a minute and a half.</summary>
    [Fact]
    public void Collecting_every_minute_loses_no_unfinished_piece()
    {
        Collect();
        long wood = GetAmount("wood");
        for (int minute = 0; minute < 30; minute++)
        {
            Wait(minutes: 1);
            Collect();
        }
        Assert.Equal(wood + WoodPerHour / 2, GetAmount("wood"));
    }

    [Fact]
    public void All_resources_of_a_building_are_collected_together() =>
        Assert.Equal(["food", "wool"], Collect("house_farm", "food").Reward.Select(item => item.TemplateId));

    [Fact]
    public void Resources_that_do_not_fit_stay_in_the_building()
    {
        // At the start, the sawmill contains the wood of one hour. The player has room for only a part of it.
        const int room = 15;
        int limit = RunTurn(Ada, turn => turn.Account.Limits.ResourceLimits["wood"]);
        GiveItems(ItemType.COIN.Of("wood", limit - GetAmount("wood") - room));
        Assert.Equal(room, Collect().Reward.Single().Count);
        Assert.Equal("error_no_room_for_resource", Collect().Error);

        GiveItems(ItemType.BUILD.Of("house_merchant")); // This is the market, which raises the limit.
        Assert.Equal(WoodPerHour - room, Collect().Reward.Single().Count);
    }

    [Theory]
    [InlineData(ItemType.BUILD, "house_sawmill", 2, WoodPerHourAtSecondLevel)]
    [InlineData(ItemType.MODIFIER, "boost_sawmill", 1, WoodPerHourWithBoost)]
    public void Faster_production_does_not_apply_retroactively(ItemType kind, string id, int value, int newWoodPerHour)
    {
        // The sawmill already contains the wood of one hour.
        GiveItems(kind.Of(id, value));
        Wait(minutes: 60);
        Assert.Equal(WoodPerHour + newWoodPerHour, Collect().Reward.Single().Count);
    }

    [Fact]
    public void A_worker_makes_his_building_faster_until_he_leaves_it()
    {
        int speedWithoutWorker = GetCraftSpeed("house_forge");
        Assert.Equal("ok", Move("worker_1", "house_forge"));
        Assert.Equal(speedWithoutWorker + WorkerSpeed + SmithBonus, GetCraftSpeed("house_forge"));

        const int minutesUntilNextMove = 1;
        Wait(minutesUntilNextMove);
        Assert.Equal("ok", Move("worker_1", NoBuilding));
        Assert.Equal(speedWithoutWorker, GetCraftSpeed("house_forge"));
    }

    [Fact]
    public void A_worker_needs_a_free_place_in_a_finished_building()
    {
        Assert.Equal("ok", Move("worker_1", "house_forge"));
        Assert.Equal("error_no_place_for_worker", Move("worker_2", "house_forge")); // It has only one place.
        Assert.Equal("error_no_place_for_worker", Move("worker_2", "house_workshop")); // It is not built yet.
        Assert.Equal("error_no_such_worker", Move("worker_3", "house_mine"));
    }

    [Fact]
    public void A_worker_who_starts_to_work_updates_the_achievement_for_it()
    {
        string[] events = RecordEvents(() => Move("worker_1", "house_forge"));
        Assert.Contains(nameof(achievements), events);
    }

    [Fact]
    public void A_worker_who_has_just_moved_cannot_move_again()
    {
        Assert.Equal("ok", Move("worker_1", "house_forge"));
        Assert.Equal("error_worker_settling", Move("worker_1", NoBuilding));

        Wait(minutes: 1);
        Assert.Equal("ok", Move("worker_1", NoBuilding));
    }

    /// <summary>The client has already moved the worker. To move him back, it needs the player's data.</summary>
    [Fact]
    public void After_a_refused_move_of_a_worker_the_server_sends_the_players_data()
    {
        Move("worker_1", "house_forge");
        string[] events = RecordEvents(() => Move("worker_1", NoBuilding)); // Too early.
        Assert.Contains("player", events);
    }

    [Fact]
    public void Workers_learn_only_up_to_the_level_the_school_allows()
    {
        const int maxLevel = 3; // Without a school.
        Move("worker_1", "house_forge");
        int speedBefore = GetCraftSpeed("house_forge");
        RunTurn(Ada, turn => turn.TrainWorkers("house_forge", experience: 100_000));

        // In the forge, he learns nothing as an alchemist.
        Assert.Equal(
            [(WorkerParamType.Smith, maxLevel), (WorkerParamType.Alchemist, 1), (WorkerParamType.General, maxLevel)],
            RunTurn(Ada, turn => turn.Account.Workers[0].Parameters.ConvertAll(x => (x.WorkerParamType, x.Level)))
        );

        const int learnedLevels = maxLevel - 1;
        Assert.Equal(
            speedBefore + learnedLevels * SmithSkillPerLevel + learnedLevels * GeneralSkillPerLevel,
            GetCraftSpeed("house_forge")
        );
    }

    [Fact]
    public void Every_building_level_has_a_reward() =>
        Assert.DoesNotContain(
            BuiltContent.Game.Config.HouseUpgrades,
            level => level is { Type: not "house_terrain", UpgradeToId: not "none", BuildingUpgradeRewards: [] }
        );
}
