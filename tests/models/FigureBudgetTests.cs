/*
 * Checks that each person's combined shape has between 1 and 3000 triangles, counting three
 * corners to a triangle.
 */
namespace Korvo.Tests.Models;

public sealed class FigureBudgetTests
{
    const int Budget = 3000;

    [Fact]
    public void Every_figure_stays_within_the_triangle_budget() =>
        Assert.All(
            SampleFigures.Looks.All.Where(look => look.IsPerson),
            look => Assert.InRange(look.DrawCombined(look.Shapes).Corners.Length / 3, 1, Budget)
        );
}
