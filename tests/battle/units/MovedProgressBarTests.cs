/*
 * Checks which part of a progress bar is filled for each of the four directions, by building the
 * bar from a template in memory and intersecting its filler with the bar's own rectangle.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle.UI;
using Korvo.Tests.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class MovedProgressBarTests
{
    /// <summary>The bar is 200 by 40, and a quarter of it is filled. Positions are measured from its centre.</summary>
    [Theory]
    [InlineData("LeftToRight", -100, -20, 50, 40)]
    [InlineData("RightToLeft", 50, -20, 50, 40)]
    [InlineData("BottomUp", -100, -20, 200, 10)]
    [InlineData("TopDown", -100, 10, 200, 10)]
    public void Progress_fills_from_its_side_even_if_set_before_the_bar_is_ready(
        string direction,
        float x,
        float y,
        float width,
        float height
    )
    {
        using var stage = new InterfaceFixture(
            new MemoryContent(
                (
                    "Bar.xml",
                    $"""
                    <Object is="MovedProgressBar" fillingType="{direction}" mask="root" filler="filler" rect="center 200x40">
                      <Image name="filler" rect="center 200x40"/>
                    </Object>
                    """
                )
            ),
            renderer: null
        );
        var bar = stage.ShowTemplate("Bar");
        // The progress is set before the first step, so the bar has to remember it until it is
        // laid out.
        bar.GetComponent<MovedProgressBar>().ShowProgress(0.25f);
        stage.Step(3);
        // The part of the filler outside the bar does not count. For "TopDown", a quarter of 40
        // leaves a strip 10 high from y = 10 to 20, since y grows upwards.
        Assert.Equal(
            new(x, y, width, height),
            bar.FindDescendant("filler").Rect.GetBoundsIn(bar.Transform).Intersect(bar.Rect.LocalRect)
        );
    }
}
