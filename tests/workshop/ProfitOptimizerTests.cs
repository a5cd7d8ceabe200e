namespace Korvo.Tests;

using Korvo.Game.EconomicModifiers;

/// <summary>Even a player who knows all tables must play to earn coins.</summary>
public sealed class ProfitOptimizerTests
{
    /// <summary>How many times as much as a person a program may earn.</summary>
    const int MostThatHasteBrings = 2;

    [Fact]
    public void No_strategy_earns_unlimited_or_excessive_coins() =>
        Assert.All(
            SavedGame.Names,
            game =>
            {
                var (program, person) = ProfitOptimizer.FindBestPlans(game, BuiltContent.Game);
                Assert.True(
                    double.IsFinite(program.Coins) && program.Coins <= MostThatHasteBrings * person.Coins,
                    $"{game}: a program earns {program}.\nA person earns {person}."
                );
            }
        );

    /// <summary>
    /// Shows that the optimizer finds an endless profit if there is one. Otherwise, the test above would prove nothing.
    /// </summary>
    /// <param name="seconds">The free seconds that each level of the technology adds.</param>
    [Theory]
    [InlineData(5, false), InlineData(40, true)]
    public void The_optimizer_finds_an_endless_profit_if_there_is_one(double seconds, bool isEndless)
    {
        var content = BuiltContent.CreateVariant(config =>
        {
            config
                .ModifierTemplates.Find(modifier => modifier.TargetType == ModifierTargetType.craft_free_time)
                .MathValue = seconds;
            foreach (var recipe in config.CraftRecipes.Where(recipe => recipe.TemplateId == "make_plank"))
                recipe.Ingredients[0].Id = "plank";
        });
        var (program, _) = ProfitOptimizer.FindBestPlans("late", content);
        Assert.Equal(isEndless, double.IsInfinity(program.Coins));
        Assert.Contains("make_plank", program.Deals);
    }
}
