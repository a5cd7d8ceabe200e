namespace Korvo.Tests.City;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Technology;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for research, for a new player.</summary>
public sealed class ResearchRuleTests() : ServerFixture(BuiltContent.Game)
{
    string Learn(string technology, int level) =>
        Ada.SendRequest(tech_learn, new TechnologyLevelupRequestDto { TechId = technology, Level = level }).Error;

    int WoodAnHour => RunTurn(Ada, turn => Production.GetSpeed(turn.Account.CurrentModifiers, "house_sawmill", 100));

    [Fact]
    public void A_research_level_is_paid_for_once_and_applies_until_it_is_reset()
    {
        Assert.Equal("error_requirements", Learn("tech_heavy_armor", 1));
        GiveItems(
            ItemType.BUILD.Of("house_school", 3),
            ItemType.COIN.Of("soft", 20_000),
            ItemType.COIN.Of("ingot", 100)
        );
        Assert.Equal("error_requirements", Learn("tech_forestry", 1));
        Assert.Equal("error_bad_request", Learn("tech_of_the_moon", 1));
        GiveItems(ItemType.TECH.Of("tech_farming"));
        long coins = GetAmount("soft");
        Assert.Equal("error_tech_changed", Learn("tech_forestry", 2));
        Assert.Equal("ok", Learn("tech_forestry", 1));
        Assert.Equal("error_tech_changed", Learn("tech_forestry", 1));
        Assert.Equal(coins - 900, GetAmount("soft"));
        Assert.Equal(120, WoodAnHour);
        Assert.Equal("ok", Learn("tech_forestry", 2));
        Assert.Equal("error_tech_at_top", Learn("tech_forestry", 3));
        Assert.Equal(140, WoodAnHour);

        coins = GetAmount("soft");
        Assert.Equal("ok", SendRequest(Ada, tech_reset, "tab_research"));
        Assert.Equal(100, WoodAnHour);
        Assert.Equal(coins, GetAmount("soft"));
        Assert.Equal(0, RunTurn(Ada, turn => turn.Account.GetTechnologyLevel("tech_forestry")));
    }

    [Fact]
    public void Rings_can_be_researched_after_either_of_two_technologies()
    {
        GiveItems(ItemType.BUILD.Of("house_school", 3), ItemType.COIN.Of("soft", 9000), ItemType.COIN.Of("crystal", 9));
        Assert.Equal("error_requirements", Learn("tech_rings", 1));
        GiveItems(ItemType.TECH.Of("tech_stopwatch"));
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
                Assert.True(
                    config.ModifierTemplates.Exists(x => x.Label == step.Id)
                        || config.CraftRecipes.Exists(x => IsOpened(x, step) && IsKnown(x, step)),
                    $"{step.Id} {step.Level}"
                )
        );

        bool IsOpened(CraftRecipeDto recipe, TechnologyTemplateModel step) =>
            recipe.UsageRequirements.Exists(need => need.Id == step.Id && need.Value == step.Level);

        bool IsKnown(CraftRecipeDto recipe, TechnologyTemplateModel step) =>
            recipe.RecipeType == RecipeTypes.Merge
            || BuiltContent
                .Game.Tables.ResearchSamples.GetValueOrDefault(step.Id, [])
                .Exists(sample => sample.Id == recipe.Id)
            || config.UnlockOnLevel.Any(news =>
                news.Value.Exists(one => one.Id == recipe.Id)
                && step.Requirements.Exists(need => need.Type == ItemType.PLAYER && need.Value >= news.Key)
            );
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
            int Level() => game.GetService<TechnologyStorage>().GetTechnology("tech_mining").Level;
            bool CanLearn(string id) => game.GetService<TechnologyStorage>().GetTechnology(id).IsCanUpgrade;
            game.Tap("School")
                .Tap("Research")
                .Wait(Moment)
                .CheckScreen("Research 1 tree")
                .Tap("ore")
                .Wait(Moment)
                .CheckScreen("Research 2 technology");
            game.Tap("All levels").CheckScreen("Research 3 levels").GoBack().Wait(Moment);
            Assert.Equal(0, Level());
            game.TapWithoutWaiting("Learn").TapWithoutWaiting("Learn").Wait(Moment).CheckScreen("Research 4 learned");
            Assert.Equal(1, Level());

            // A line in the tree is lit if the player can continue there. The first level of the brews lights the line
            // to the runes, and darkens the line to the brews, which now require a larger school.
            int CountLitPaths() =>
                SceneObject.Find("lines").GetComponentsInChildren<Image>().Count(way => way.Color.G > way.Color.R);
            int before = CountLitPaths();
            game.Tap("Battle Brews").Wait(Moment).Tap("Learn").Wait(Moment);
            Assert.Equal(1, game.GetService<TechnologyStorage>().GetTechnology("tech_bomb").Level);
            Assert.Equal(before, CountLitPaths());
            game.Tap("All levels")
                .ExpectVisible("Pepper Bomb")
                .ExpectVisible("Warm Rain")
                .CheckScreen("Research 5 recipes")
                .GoBack()
                .Wait(Moment);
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
}
