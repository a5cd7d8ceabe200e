/*
 * Tests research from three sides: the server's answers to learn requests, the client's evaluation
 * of a single technology, and the research screen as it is used by tapping. The server tests are
 * sequences in which each accepted request changes the account for the next one, so their steps
 * cannot be reordered. Between requests, they give the player exactly the item that was missing,
 * which shows what caused the refusal. One test sends no request and compares the configuration
 * tables with each other instead. The session tests drive the screen and then read the client's
 * TechnologyStorage or the scene objects.
 */
namespace Korvo.Tests.City;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Technology;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tests.Server;
using Korvo.UI;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for research, for a new player.</summary>
public sealed class ResearchRuleTests() : ServerFixture(BuiltContent.Game)
{
    /// <summary>
    /// The request names the level that is wanted instead of just asking for the next one, so the
    /// server can refuse a level that does not follow the current one. A refusal comes back as an
    /// error code in the answer, and success is the code "ok".
    /// </summary>
    string Learn(string technology, int level) =>
        Ada.SendRequest(tech_learn, new TechnologyLevelupRequestDto { TechId = technology, Level = level }).Error;

    /// <summary>The production of a sawmill that makes 100 pieces of wood an hour without research.</summary>
    int WoodPerHour => RunTurn(Ada, turn => Production.GetSpeed(turn.Account.CurrentModifiers, "house_sawmill", 100));

    /// <summary>Gives the player a school, and enough for all levels of forestry.</summary>
    void GiveSchoolAndMaterials() =>
        GiveItems(
            ItemType.BUILD.Of("house_school", 3),
            ItemType.COIN.Of("soft", 20_000),
            ItemType.COIN.Of("ingot", 100)
        );

    /// <summary>
    /// Each refused request is repeated unchanged after one gift, so only that gift can explain the
    /// different answer.
    /// </summary>
    [Fact]
    public void Research_needs_the_school_and_the_technology_before_it()
    {
        Assert.Equal("error_requirements", Learn("tech_heavy_armor", 1)); // It needs only the school.
        GiveSchoolAndMaterials();
        Assert.Equal("ok", Learn("tech_heavy_armor", 1));

        // The school is already there from the step above, so this refusal can only come from
        // farming.
        Assert.Equal("error_requirements", Learn("tech_forestry", 1)); // It also needs farming.
        GiveItems(ItemType.TECH.Of("tech_farming"));
        Assert.Equal("ok", Learn("tech_forestry", 1));

        // An unknown id has its own code, which tells it apart from a technology whose
        // requirements are not met.
        Assert.Equal("error_bad_request", Learn("tech_of_the_moon", 1)); // It does not exist.
    }

    /// <summary>
    /// Takes forestry from level 0 to its top and back. A request is accepted only for the current
    /// level plus one: at level 0, level 2 is refused and level 1 accepted, and at level 1, level 1
    /// is refused and level 2 accepted.
    /// </summary>
    [Fact]
    public void A_research_level_is_paid_for_once_and_applies_until_it_is_reset()
    {
        // Must equal the price of the first level in the game's content, so a new price there has
        // to be entered here too.
        const int priceOfForestry = 900;
        GiveSchoolAndMaterials();
        GiveItems(ItemType.TECH.Of("tech_farming")); // Leads to forestry.

        // Each of the two levels of forestry adds 20 per cent.
        long coins = GetAmount("soft");
        Assert.Equal("error_tech_changed", Learn("tech_forestry", 2));
        Assert.Equal("ok", Learn("tech_forestry", 1));
        Assert.Equal("error_tech_changed", Learn("tech_forestry", 1));
        // Three requests were sent since the balance was read, but only one succeeded, so exactly
        // one price may be missing.
        Assert.Equal(coins - priceOfForestry, GetAmount("soft"));
        Assert.Equal(100 + 20, WoodPerHour);
        Assert.Equal("ok", Learn("tech_forestry", 2));
        // Level 3 would be the next in order, so it is the upper limit that answers here, with a
        // code of its own.
        Assert.Equal("error_tech_at_top", Learn("tech_forestry", 3));
        // The bonuses are added to the base and not multiplied with each other: 100 + 20 + 20 is
        // 140, while 100 * 1.2 * 1.2 would be 144.
        Assert.Equal(100 + 20 + 20, WoodPerHour);

        // A reset returns nothing.
        coins = GetAmount("soft");
        Assert.Equal("ok", SendRequest(Ada, tech_reset, "tab_research"));
        Assert.Equal(100, WoodPerHour);
        // The balance was read again just before the reset, so a refund for either level would
        // show here.
        Assert.Equal(coins, GetAmount("soft"));
        Assert.Equal(0, RunTurn(Ada, turn => turn.Account.GetTechnologyLevel("tech_forestry")));
    }

    /// <summary>
    /// Each case starts with a new player, so each technology has to open the rings without the
    /// other.
    /// </summary>
    [Theory]
    [InlineData("tech_stopwatch")]
    [InlineData("tech_runes")]
    public void Rings_can_be_researched_after_either_of_two_technologies(string technology)
    {
        GiveItems(ItemType.BUILD.Of("house_school", 3), ItemType.COIN.Of("soft", 9000), ItemType.COIN.Of("crystal", 9));
        Assert.Equal("error_requirements", Learn("tech_rings", 1));
        GiveItems(ItemType.TECH.Of(technology));
        Assert.Equal("ok", Learn("tech_rings", 1));
    }

    /// <summary>A player who can learn a level must get its effect at once.</summary>
    [Fact]
    public void Every_research_level_has_an_effect_or_unlocks_an_available_recipe()
    {
        var config = BuiltContent.Game.Config;
        Assert.All(
            config.TechnologyTemplate,
            step =>
            {
                // The effect of a modifier grows with each level of its technology.
                bool hasEffect = config.ModifierTemplates.Exists(modifier => modifier.Label == step.Id);
                // Both conditions must hold for the same recipe: it needs exactly this level, and
                // a player who has just reached the level also owns it.
                bool unlocksRecipe = config
                    .CraftRecipes.FindAll(recipe => RequiresLevel(recipe, step))
                    .Exists(recipe => PlayerHasRecipe(recipe, step));
                Assert.True(hasEffect || unlocksRecipe, $"{step.Id} {step.Level}");
            }
        );

        // The level is compared for equality. A recipe that needs level 2 counts for level 2 only,
        // although it stays usable above that.
        static bool RequiresLevel(CraftRecipeDto recipe, TechnologyTemplateModel step) =>
            recipe.UsageRequirements.Exists(need => need.Id == step.Id && need.Value == step.Level);

        // Recipes come with the research itself or with a level of the player. Everybody can merge items.
        bool PlayerHasRecipe(CraftRecipeDto recipe, TechnologyTemplateModel step)
        {
            // A technology without samples gets an empty list, and the other two sources of
            // recipes decide.
            var samples = BuiltContent.Game.Tables.ResearchSamples.GetValueOrDefault(step.Id, []);
            bool isGivenByResearch = samples.Exists(sample => sample.Id == recipe.Id);

            // The lowest player level at which this step can be learned, or 0 if it asks for none.
            // If it asks for level 5, a recipe unlocked at level 3 counts, but one unlocked at
            // level 7 does not.
            int playerLevel = (int)(step.Requirements.Find(need => need.Type == ItemType.PLAYER)?.Value ?? 0);
            bool isGivenByLevel = config.UnlockOnLevel.Any(level =>
                level.Key <= playerLevel && level.Value.Exists(item => item.Id == recipe.Id)
            );

            return isGivenByResearch || isGivenByLevel || recipe.RecipeType == RecipeTypes.Merge;
        }
    }
}

/// <summary>How the client evaluates a technology.</summary>
public sealed class TechnologyItemTests : Items.ItemFixture
{
    [Fact]
    public void The_tree_limits_the_level_and_unknown_requirements_leave_a_gap()
    {
        // There are configurations for two levels, but the scheme allows only one. At level 1 the
        // maximum must therefore be reached, even though another configuration follows.
        var technology = new TechnologyItem(_pair.GetService<ItemFactory>(), _pair.GetService<RequirementsController>())
        {
            Scheme = new() { MaxLevel = 1 },
            ServerData = new() { Level = 1 },
        };
        var firstLevel = new TechnologyTemplateModel { RequirementsOr = [ItemType.COIN.Of("soft", 1)] };
        technology.SetConfigs([firstLevel, new()], technologyVisualConfig: null);
        technology.CreateRequirements();
        Assert.True(technology.IsMaxLevelReached);
        // The list holds one null entry instead of being empty, so code that reads the
        // requirements has to expect null.
        Assert.Equal([null], technology.CurrentRequierements);
    }
}

/// <summary>Sessions with the research tree.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ResearchSessionTests
{
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(2);

    [Fact]
    public void A_technology_can_be_viewed_and_learned() =>
        PlaySession.Middle.Run(game =>
        {
            // Both helpers ask the storage again on every call, so they show the state after the
            // latest tap.
            int GetMiningLevel() => game.GetService<TechnologyStorage>().GetTechnology("tech_mining").Level;
            bool CanLearn(string id) => game.GetService<TechnologyStorage>().GetTechnology(id).IsCanUpgrade;
            game.Tap("School")
                .Tap("Research")
                .Wait(Moment)
                .CheckScreen("Research 1 tree")
                .Tap("ore")
                .Wait(Moment)
                .CheckScreen("Research 2 technology");
            game.Tap("All levels").CheckScreen("Research 3 levels").GoBack().Wait(Moment);

            // A double tap learns only one level.
            Assert.Equal(0, GetMiningLevel());
            game.TapWithoutWaiting("Learn").TapWithoutWaiting("Learn").Wait(Moment).CheckScreen("Research 4 learned");
            Assert.Equal(1, GetMiningLevel());

            // A line in the tree is lit if the player can continue there. The first level of the brews lights the line
            // to the runes, and darkens the line to the brews, which now require a larger school.
            int CountLitPaths() =>
                SceneObject.Find("lines").GetComponentsInChildren<Image>().Count(line => line.Color.G > line.Color.R);
            int litPathsBefore = CountLitPaths();
            game.Tap("Battle Brews").Wait(Moment).Tap("Learn").Wait(Moment);
            Assert.Equal(1, game.GetService<TechnologyStorage>().GetTechnology("tech_bomb").Level);
            // One line is lit and another goes dark, so the sum stays the same.
            Assert.Equal(litPathsBefore, CountLitPaths());
            game.Tap("All levels")
                .ExpectVisible("Pepper Bomb")
                .ExpectVisible("Warm Rain")
                .CheckScreen("Research 5 recipes")
                .GoBack()
                .Wait(Moment);
            // The number of lit lines cannot tell which ones changed, so the two technologies are
            // checked by name.
            Assert.True(CanLearn("tech_runes"));
            Assert.False(CanLearn("tech_twins"));
            game.Tap("icon_rune_ember_1")
                .Wait(Moment)
                .Tap("About the rune")
                .ExpectVisible("Spark Rune")
                .CheckScreen("Research 6 rune")
                .GoBack()
                .Wait(Moment);
            game.Tap("The Jeweller's Eye")
                .Wait(Moment)
                .Tap("About the ring")
                .ExpectVisible("Critical hit")
                .CheckScreen("Research 7 ring")
                .GoBack()
                .Wait(Moment);
        });

    [Fact]
    public void The_background_covers_the_whole_tree_before_the_school_is_built() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.Tap("School").Tap("Research").Wait(Moment);
            var screen = View.Find("TechnologyScreenView").Object;
            var closedPart = SceneObject.Find("closed").Rect;
            // The left offset plus the width gives the right edge, which must meet the edge of the
            // screen without a gap.
            Assert.Equal(screen.Rect.Width, closedPart.AnchoredPosition.X + closedPart.Width);

            var shade = closedPart.Object.GetComponentInChildren<StyledGraphic>().Object.Rect;
            // The edge is measured in the space of the ground, because the shade has a different
            // parent and its own coordinates could not be compared with the size of the tree.
            float end = shade.GetBoundsIn(SceneObject.Find("ground").Rect).Right;
            // Only the lower limit matters: the shade may reach beyond the tree, but must not end
            // before it.
            Assert.InRange(
                end,
                screen.GetComponentInChildren<TechnologyTreeDataView>().GetContentSize().X,
                float.MaxValue
            );
        });
}
