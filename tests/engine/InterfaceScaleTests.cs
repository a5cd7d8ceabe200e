namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

/// <summary>The number of pixels for each unit of the interface.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class InterfaceScaleTests
{
    /// <summary>
    /// A landscape window always has room for 1920 × 1080 units, and a portrait window for 960 × 1440, unless texts
    /// would become too small to read.
    /// </summary>
    /// <param name="neededWidth">The units that one part of the interface needs.</param>
    [Theory]
    [InlineData(1280, 720, 1920, 1080, 1280 / 1920f)]
    [InlineData(1024, 768, 1920, 1080, 1024 / 1920f)]
    [InlineData(960, 1040, 960, 1440, 1040 / 1440f)]
    [InlineData(1080, 1920, 960, 1440, 1080 / 960f)]
    // A part that needs less room is not enlarged.
    [InlineData(1280, 720, 900, 600, 1280 / 1920f)]
    // At less than half a pixel for each unit, texts could not be read.
    [InlineData(640, 360, 900, 600, 0.5f)]
    [InlineData(480, 720, 900, 600, 0.5f)]
    // Only a part that would not fit at that scale becomes even smaller.
    [InlineData(480, 720, 1200, 1080, 480 / 1200f)]
    [InlineData(480, 720, 1920, 1080, 480 / 1920f)]
    public void The_scale_depends_on_the_window_and_on_the_needed_units(
        int width,
        int height,
        int neededWidth,
        int neededHeight,
        float expected
    )
    {
        using var stage = new GameFixture();
        Device.Resize(width, height);
        var window = stage.CreateUiObject("window", stage.Canvas);
        window.Rect.FillParent();
        window.AddComponent<Room>().Needed = new(neededWidth, neededHeight);
        stage.Step();

        Vector2 a = UiSpace.ToScreen(window.Transform.ToWorld(Vector3.Zero));
        Vector2 b = UiSpace.ToScreen(window.Transform.ToWorld(Vector3.UnitX));
        Assert.Equal(expected, b.X - a.X, 0.001f);
        Assert.Equal(width, window.Rect.Width * expected, 0.5f);
    }
}
