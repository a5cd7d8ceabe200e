namespace Korvo.Tests.Models;

public sealed class FigureBudgetTests
{
    const int Budget = 3000;

    [Fact]
    public void Nobody_has_more_triangles_than_drawing_in_software_can_afford() =>
        Assert.All(
            SampleFigures.Book.All.Where(look => look.IsPerson),
            look => Assert.InRange(look.DrawCombined(look.Shapes).Corners.Length / 3, 1, Budget)
        );
}
