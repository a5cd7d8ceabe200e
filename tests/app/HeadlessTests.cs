/*
 * Plays one script of taps twice, with and without a window, and compares the current node and all
 * texts after each step.
 */
namespace Korvo.Tests;

[Collection(nameof(SingleClientCollection))]
public sealed class HeadlessTests
{
    const string Steps =
        "tap Marta; tap Portrait; tap Frames; tap frame-laurel; tap Choose; home; tap Storage; wait 2h; home";

    [Fact]
    public void The_game_behaves_the_same_with_and_without_a_window() =>
        Assert.Equal(Play(PlaySession.Middle), Play(PlaySession.Middle.WithoutWindow));

    /// <summary>Returns the player's screen and all texts on it after each step.</summary>
    static List<string> Play(PlaySession session)
    {
        List<string> seen = [];
        session.Run(game =>
        {
            // Pieces after the first begin with a space, which Script receives as it is.
            foreach (string step in Steps.Split(';'))
            {
                new Script(step, TextWriter.Null).Run(game);
                // Both sessions must advance equally far, or texts that depend on time could
                // differ.
                if (session.IsDrawn)
                    game.SaveScreenshot("engine/drawn session");
                else
                    game.Pair.Step(3); // as many frames as a screenshot takes
                seen.Add($"{Screen.CurrentNode}: {string.Join(", ", Screen.Texts)}");
            }
        });
        return seen;
    }
}
