namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

/// <summary>The number of pixels for each unit of the interface.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class InterfaceScaleTests
{
    /// <summary>
    /// The scale at which 1920 × 1080 units fit into the window, or 960 × 1440 if it is portrait, but at least 0.5. Only
    /// a part that needs more units than the window then has is scaled down further.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 1920, 1080, 1280 / 1920f)]
    [InlineData(1280, 720, 900, 600, 1280 / 1920f)] // extra space does not make the interface larger
    [InlineData(1024, 768, 1920, 1080, 1024 / 1920f)]
    [InlineData(480, 720, 1920, 1080, 480 / 1920f)]
    [InlineData(480, 720, 1200, 1080, 480 / 1200f)]
    [InlineData(480, 720, 900, 600, 0.5f)] // the smallest scale at which texts can be read
    [InlineData(640, 360, 900, 600, 0.5f)]
    [InlineData(960, 1040, 960, 1440, 1040 / 1440f)] // half of a large screen
    [InlineData(1080, 1920, 960, 1440, 1080 / 960f)]
    public void The_scale_depends_on_the_window_and_on_the_needed_units(
        int width,
        int height,
        int needsX,
        int needsY,
        float expected
    )
    {
        using var stage = new GameFixture();
        Device.Resize(width, height);
        var window = stage.CreateUiObject("window", stage.Canvas);
        window.Rect.FillParent();
        window.AddComponent<Room>().Needed = new(needsX, needsY);
        stage.Step();

        Vector2 a = UiSpace.ToScreen(window.Transform.ToWorld(Vector3.Zero));
        Vector2 b = UiSpace.ToScreen(window.Transform.ToWorld(Vector3.UnitX));
        Assert.Equal(expected, b.X - a.X, 0.001f);
        Assert.Equal(width, window.Rect.Width * expected, 0.5f);
    }
}
