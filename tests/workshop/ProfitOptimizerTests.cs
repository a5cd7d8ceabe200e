namespace Korvo.Tests;

using Korvo.Game.EconomicModifiers;

/// <summary>Even a player who knows all tables must play to earn coins.</summary>
public sealed class ProfitOptimizerTests
{
    /// <summary>A program may earn at most this many times as much as a person.</summary>
    const int MaxAdvantageOfProgram = 2;

    [Fact]
    public void No_strategy_earns_unlimited_or_excessive_coins() =>
        Assert.All(
            SavedGame.Names,
            game =>
            {
                var (program, person) = ProfitOptimizer.FindBestPlans(game, BuiltContent.Game);
                Assert.True(
                    double.IsFinite(program.Coins) && program.Coins <= MaxAdvantageOfProgram * person.Coins,
                    $"{game}: a program earns {program}.\nA person earns {person}."
                );
            }
        );

    /// <summary>
    /// Proves that <see cref="No_strategy_earns_unlimited_or_excessive_coins"/> can fail. Here, a master turns planks
    /// into more planks. If the whole time for this can be skipped for free, he can repeat it without end.
    /// </summary>
    /// <param name="freeSeconds">The seconds of each craft that one level of a technology makes free.</param>
    [Theory]
    [InlineData(5, false)] // As in the real game.
    [InlineData(40, true)]
    public void The_optimizer_finds_an_endless_profit_if_there_is_one(double freeSeconds, bool isEndless)
    {
        var content = BuiltContent.CreateVariant(config =>
        {
            config
                .ModifierTemplates.Find(modifier => modifier.TargetType == ModifierTargetType.craft_free_time)
                .MathValue = freeSeconds;
            foreach (var recipe in config.CraftRecipes.Where(recipe => recipe.TemplateId == "make_plank"))
                recipe.Ingredients[0].Id = "plank"; // Instead of wood.
        });
        var (program, _) = ProfitOptimizer.FindBestPlans("late", content);
        Assert.Equal(isEndless, double.IsInfinity(program.Coins));
        Assert.Contains("make_plank", program.Deals); // The best plan uses it in both cases.
    }
}
