/*
 * Checks which way of crafting the client proposes for a recipe, and how the list of known recipes
 * reacts to repeated updates. Both tests use the content built in Recipes, so the ingredient
 * counts set there decide which stock is sufficient. The theory first writes stock, subscription,
 * recipes, mastery and expedition progress into the client's services and asks ItemHelper for the
 * plan last, because the plan depends on that state. No screen is involved: the tests call the
 * services directly and compare the returned flags.
 */
namespace Korvo.Tests.Craft;

using Korvo.Const;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>How the client plans a recipe with missing ingredients.</summary>
public sealed class CraftInfoTests() : Items.ItemFixture(Recipes)
{
    const string Casting = "cast_ingot";

    /// <summary>
    /// Static because it is an argument of the base constructor, which runs before instance members
    /// can be used. A sword takes 2 ingots and 1 plank, so from raw materials it takes 2 × 3 = 6
    /// ore and 2 × 1 + 3 = 5 wood. With one ingot in stock, 3 ore and 1 + 3 = 4 wood are enough.
    /// </summary>
    static readonly GameContent Recipes = BuiltContent.CreateVariant(config =>
    {
        SetIngredients("make_sword_1", ("ingot", 2), ("plank", 1));
        SetIngredients("make_ingot", ("ore", 3), ("wood", 1));
        SetIngredients("make_plank", ("wood", 3));
        // Adds another recipe for ingots in the sawmill, which is listed before the mine.
        var cast = Json.Copy(config.CraftRecipes.Find(step => step.TemplateId == "make_ingot"));
        (cast.Id, cast.TemplateId, cast.HouseType) = (Casting, Casting, HousesConst.SAWMILL_HOUSE);
        (cast.Types, cast.UpgradeData) = ("category_recipe_transmute", null);
        // The copy was taken after the ingredients were set, so this recipe costs 3 ore and 1 wood
        // as well.
        config.CraftRecipes.Add(cast);

        // Changes each entry with this template id. A misspelt id changes nothing and raises no
        // error.
        void SetIngredients(string recipe, params (string Id, long Count)[] parts) =>
            config
                .CraftRecipes.FindAll(step => step.TemplateId == recipe)
                .ForEach(step =>
                    step.Ingredients = [
                        .. parts.Select(part => new ShortItemDtoWithRarity
                        {
                            Type = ItemType.COIN,
                            Id = part.Id,
                            Value = part.Count,
                        }),
                    ]
                );
    });

    /// <param name="stock">The player's materials.</param>
    /// <param name="player">
    /// "premium" and "super": his subscription. "master": he has crafted the recipe very often. "unlearned": he does
    /// not know the recipes of the ingredients. "casting": he also knows the other recipe for ingots. "sure": his
    /// heroes win the expedition for wood for certain.
    /// </param>
    [Theory]
    [InlineData("make_sword_1", "ingot:2 plank:1", "super master", "simple")]
    [InlineData("make_sword_1", "ore:6 wood:5", "super master", "chain")]
    [InlineData("make_sword_1", "ore:6 wood:4", "super master", "expedition first")] // One piece of wood is missing.
    [InlineData("make_sword_1", "ingot:1 ore:3 wood:4", "super master", "chain")]
    [InlineData("make_sword_1", "ore:6 wood:5", "super", "simple")]
    [InlineData("make_sword_1", "ore:6 wood:5", "master", "simple")]
    [InlineData("make_steel", "ore:2", "super master unlearned", "simple")]
    [InlineData("make_sword_1", "ore:6 wood:5", "super master casting", "simple")]
    [InlineData("make_plank", "", "premium sure", "auto battle")]
    [InlineData("make_plank", "", "premium", "simple")]
    [InlineData("make_plank", "", "sure", "simple")]
    public void The_way_to_craft_an_item_depends_on_stock_premium_and_mastery(
        string recipe,
        string stock,
        string player,
        string expected
    )
    {
        var account = _pair.GetService<PlayerAccountInfo>();
        var crafts = _pair.GetService<CraftStorage>();
        var helper = _pair.GetService<ItemHelper>();
        // An empty stock gives an empty dictionary, because the empty word is dropped before x[1]
        // would fail on it.
        var counts = stock
            .Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(word => word.Split(':'))
            .ToDictionary(x => x[0], x => long.Parse(x[1]));
        // The counts are differences from the current stock. If the storage holds 4 ingots and the
        // case wants 2, the change is -2; a material the case doesn't name is brought down to 0.
        helper.MakenIventoryChanges([
            .. "wood ore ingot plank"
                .Split(' ')
                .Select(id => new InventoryItemDto
                {
                    Id = id,
                    Types = ItemType.COIN,
                    TemplateId = id,
                    Count = counts.GetValueOrDefault(id) - Storage.GetItemCountByTemplate(id),
                }),
        ]);
        // The two flags are independent: "super" alone leaves IsPremium false.
        account.IsPremium.Value = player.Contains("premium");
        account.IsSuperPremium.Value = player.Contains("super");
        // The recipe under test is known in each case; only the recipes for its ingredients vary.
        crafts.UpdateRecipesData(
            player.Contains("unlearned") ? [recipe]
            : player.Contains("casting") ? [recipe, "make_ingot", "make_plank", Casting]
            : [recipe, "make_ingot", "make_plank"]
        );
        crafts.UpdateRecipesProgress(new() { [recipe] = player.Contains("master") ? 100_000 : 0 });

        var mission = Config.MapRegions[0].Campaign[0].MissionInfos[0];
        // Both ratings are written in each case, so no value is left over from an earlier one.
        mission.MinRatingForAutoBattle = player.Contains("sure") ? 1 : 100_000;
        mission.BlueRatingForAutoBattle = 200_000;
        Config.GrindBuyResourcesMap["wood"] = new() { ResourceId = "wood", TemplateId = "forest" };
        // Two links must hold here: "forest" ties wood to this progress, and the mission has to be
        // the one whose ratings were just changed.
        _pair
            .GetService<CampaignStorage>()
            .SetGrindProgress(
                new()
                {
                    GrindMissionProgressions =
                    [
                        new()
                        {
                            TemplateId = "forest",
                            LevelsMissionId = [new() { MissionId = mission.Id, AutoBattle = true }],
                        },
                    ],
                }
            );

        var info = helper.GetCraftInfo(crafts.GetRecipeData(recipe));
        // The first matching arm wins, so a plan that is flagged for both auto battle and simple
        // crafting counts as "auto battle". "expedition first" means that none of the three flags
        // is set.
        string way = info switch
        {
            { IsNeedStartAutoBattle: true } => "auto battle",
            { IsSimpleCraft: true } => "simple",
            { IsNeedStartChainCraft: true } => "chain",
            _ => "expedition first",
        };
        Assert.Equal(expected, way);
        Assert.Equal(player.Contains("unlearned") || player.Contains("casting"), info.IsNeedShowRecipeAttention);
    }

    [Fact]
    public void An_old_recipe_can_stay_if_the_new_list_contains_another_one_twice()
    {
        var crafts = _pair.GetService<CraftStorage>();
        crafts.UpdateRecipesData(["make_sword_1", "make_knife_1"]);
        // This list is as long as the one before but names only one recipe. The knife outlasts it,
        // and goes once the list has a single entry.
        crafts.UpdateRecipesData(["make_sword_1", "make_sword_1"]);
        Assert.NotNull(crafts.GetRecipeData("make_knife_1"));
        crafts.UpdateRecipesData(["make_sword_1"]);
        Assert.Null(crafts.GetRecipeData("make_knife_1"));
    }
}
