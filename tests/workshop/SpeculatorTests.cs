/*
 * Compares the best earnings that Speculator finds for a program and for a person in each saved
 * game, and uses changed content to prove that it would notice an endless profit.
 */
namespace Korvo.Tests;

using Korvo.Game.EconomicModifiers;

/// <summary>However well somebody knows the tables, he has to play.</summary>
public sealed class SpeculatorTests
{
    /// <summary>How many times as much as a person a program may earn.</summary>
    const int MostThatHasteBrings = 4;

    [Fact]
    public void Nothing_brings_coins_without_time_or_much_more_than_hands_can_earn() =>
        Assert.All(
            SavedGame.Names,
            game =>
            {
                var (program, person) = Speculator.Look(game, BuiltContent.Game);
                // If a person earns 100, a program may earn up to 400. The check for a finite
                // number is needed too, because infinity <= 4 * infinity is true.
                Assert.True(
                    double.IsFinite(program.Coins) && program.Coins <= MostThatHasteBrings * person.Coins,
                    $"{game}: a program earns {program}.\nA person earns {person}."
                );
            }
        );

    [Fact]
    public void Crafts_that_fit_into_their_free_seconds_would_be_found()
    {
        var (program, _) = Speculator.Look(
            "late",
            BuiltContent.GameWith(config =>
                config
                    .ModifierTemplates.Find(modifier => modifier.TargetType == ModifierTargetType.craft_free_time)
                    .MathValue = 20
            )
        );
        // Only an endless profit passes here, not just a very large one.
        Assert.Equal(double.PositiveInfinity, program.Coins);
        Assert.Contains("craft", program.Deals);
    }
}
