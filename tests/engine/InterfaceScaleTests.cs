namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

/// <summary>The number of pixels for each unit of the interface.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class InterfaceScaleTests
{
    /// <summary>Across a whole window, this is less than half a pixel.</summary>
    const float Tolerance = 0.0002f;

    /// <summary>Landscape windows have room for 1920 × 1080 units, and portrait windows for 960 × 1440.</summary>
    /// <param name="scale">The pixels for each unit, so that the width or the height just fits.</param>
    [Theory]
    [InlineData(1280, 720, 1920, 1080, 1280 / 1920f)]
    [InlineData(1024, 768, 1920, 1080, 1024 / 1920f)]
    [InlineData(960, 1040, 960, 1440, 1040 / 1440f)]
    [InlineData(1080, 1920, 960, 1440, 1080 / 960f)]
    [InlineData(480, 720, 960, 1440, 480 / 960f)]
    public void A_window_has_room_for_a_fixed_number_of_units(
        int width,
        int height,
        int unitsWide,
        int unitsHigh,
        float scale
    )
    {
        Assert.Equal(scale, MeasureScale(width, height, neededUnits: new(unitsWide, unitsHigh)), Tolerance);

        // A part of the interface that needs less room is not enlarged.
        Assert.Equal(scale, MeasureScale(width, height, neededUnits: new(900, 600)), Tolerance);
    }

    /// <summary>With fewer pixels, texts could not be read.</summary>
    [Theory]
    [InlineData(640, 360)]
    [InlineData(480, 600)]
    public void In_a_small_window_each_unit_still_has_half_a_pixel(int width, int height)
    {
        Assert.Equal(0.5f, MeasureScale(width, height, neededUnits: new(900, 600)), Tolerance);
    }

    [Theory]
    [InlineData(1200)]
    [InlineData(1920)]
    public void A_part_that_needs_more_room_becomes_even_smaller(int neededWidth)
    {
        float scale = MeasureScale(width: 480, height: 720, neededUnits: new(neededWidth, 1080));
        Assert.Equal(480f / neededWidth, scale, Tolerance);
    }

    /// <summary>Returns the pixels for each unit in a part of the interface that fills the window.</summary>
    static float MeasureScale(int width, int height, Vector2 neededUnits)
    {
        using var stage = new GameFixture();
        Device.ReportSize(width, height);
        var part = stage.CreateUiObject("part", stage.Canvas);
        part.Rect.FillParent();
        part.AddComponent<Room>().Needed = neededUnits;
        stage.Step();

        const float units = 1000;
        Vector2 a = UiSpace.ToScreen(part.Transform.ToWorld(Vector3.Zero));
        Vector2 b = UiSpace.ToScreen(part.Transform.ToWorld(units * Vector3.UnitX));
        float scale = (b.X - a.X) / units;
        Assert.Equal(width, part.Rect.Width * scale, 0.5f); // It still fills the window.
        return scale;
    }
}
