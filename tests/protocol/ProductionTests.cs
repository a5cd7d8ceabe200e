/*
 * Checks how fast a player's buildings produce and what their stores report. GetSpeed applies the
 * technologies to a base speed, and GetExtractedResources joins the player's houses, stores and
 * collecting times with the configuration into a list of resources for each house type.
 */
namespace Korvo.Tests.Protocol;

using Korvo.Game.DTO;
using Korvo.Protocol;

public sealed class ProductionTests
{
    /// <summary>
    /// The halves are exact in binary, so only the rounding rule decides: 2.5 gives 2, where the
    /// usual rounding up would give 3.
    /// </summary>
    [Theory]
    [InlineData(10, "house_farm", 2, 1.25, 15)] // (10 + 2) * 1.25
    [InlineData(10, "house_farm", 2, 1.125, 14)] // 13.5, because halves are rounded to even numbers
    [InlineData(2, "house_farm", 0.5, 1, 2)] // 2.5
    [InlineData(3, "house_farm", 0.5, 1, 4)] // 3.5
    [InlineData(10, "house_forge", 2, 1.25, 10)] // The technologies are only for the farm.
    public void Technologies_increase_the_production_speed_of_their_building(
        float speed,
        string house,
        float added,
        float factor,
        int expected
    )
    {
        var player = new PlayerDTO();
        // The ids name the building without its prefix: "farm" belongs to house_farm, so the forge
        // keeps its 10.
        player.TechsHelper.Parameters.Add(new() { Id = "tech_farm_passive_profit_additive", Value = added });
        player.TechsHelper.Parameters.Add(new() { Id = "tech_farm_passive_profit_multiply", Value = factor });

        Assert.Equal(expected, player.GetSpeed(speed, house));
    }

    [Fact]
    public void Stored_resources_are_listed_with_their_speed_and_limit()
    {
        var config = new DynamicConfig();
        config.HouseUpgrades.Add(new() { Id = "farm_2", Type = "house_farm" });
        config.HouseResources.Add(
            new()
            {
                BuildId = "farm_2",
                ProcessId = "milling",
                Limit = new()
                {
                    DefaultValue = new() { Id = "food", Value = 500 },
                },
                RewardPerHour = new()
                {
                    DefaultValue = new() { Id = "food", Value = 60 },
                },
            }
        );
        // The house farm_2 leads through HouseUpgrades to the type house_farm, by which its store
        // is found. The unknown house is passed over without a report, but gold is reported, as
        // HouseResources has no row for it.
        var player = new PlayerDTO
        {
            CityHouses = [new() { ID = "unknown" }, new() { ID = "farm_2" }],
            BuildStorage =
            [
                new() { HouseType = "house_farm", Storage = [new() { Id = "food", Value = 7 }, new() { Id = "gold" }] },
                new() { HouseType = "house_mine" },
            ],
            BuildPassiveResource =
            [
                new()
                {
                    BuildType = "house_farm",
                    ProcessId = "milling",
                    LastCollect = 99,
                },
            ],
        };

        var reports = new List<string>();
        // With an empty list of test groups, DefaultValue counts. Problems go to the callback and
        // are not thrown, so the other resources are still returned.
        var resources = player.GetExtractedResources(config, [], reports.Add);

        var food = Assert.Single(resources["house_farm"]);
        Assert.Equal("milling", food.Uid);
        Assert.Equal("food", food.ResourceTemplate);
        Assert.Equal(60, food.Speed);
        Assert.Equal(500, food.Limit);
        Assert.Equal(7, food.Count);
        Assert.Equal(99, food.CountUpdateTime);
        // A house type with an empty store still has its key, so this lookup does not throw.
        Assert.Empty(resources["house_mine"]);
        Assert.Equal(["Can't find extracted resource config for house_farm gold"], reports);
    }
}
