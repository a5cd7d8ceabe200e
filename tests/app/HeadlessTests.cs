namespace Korvo.Tests;

[Collection(nameof(OneClient))]
public sealed class HeadlessTests
{
    const string Steps =
        "tap Marta; tap Portrait; tap Frames; tap frame-laurel; tap Choose; home; tap Storage; wait 2h; home";

    [Fact]
    public void The_game_goes_the_same_way_whether_it_is_drawn_or_not() =>
        Assert.Equal(Play(Walk.Middle), Play(Walk.Middle.Undrawn));

    /// <summary>Where the player is, and all that he can read there, after each of the same steps.</summary>
    static List<string> Play(Walk walk)
    {
        List<string> seen = [];
        walk.Through(game =>
        {
            foreach (string step in Steps.Split(';'))
            {
                new Script(step, TextWriter.Null).Run(game);
                if (walk.IsDrawn)
                    game.Picture("engine/drawn walk");
                else
                    game.Pair.Step(3); // as many frames as a picture takes
                seen.Add($"{Sight.Node}: {string.Join(", ", Sight.Texts)}");
            }
        });
        return seen;
    }
}
