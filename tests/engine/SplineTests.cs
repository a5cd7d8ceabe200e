/*
 * Checks that Spline moves evenly: equal steps of t between 0 and 1 cover equal distances, values
 * outside that range stop at an end, and a spline without length stays in place. Splines are built
 * from text alone, so no game fixture is needed.
 */
namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

public sealed class SplineTests
{
    [Theory]
    [InlineData("0 0, 10 0, 400 0", 400)]
    [InlineData("100 0, 70.7 70.7, 0 100, -70.7 70.7, -100 0", MathF.PI * 100)] // half a circle
    [InlineData("0 0 0, 0 0 0, 0 30 40", 50)]
    public void Equal_spline_steps_cover_equal_distances_along_the_tangent(string through, float length)
    {
        var spline = new Spline { Through = through };
        // One percent of tolerance, as a curve through five points only comes close to the half
        // circle's length of about 314.
        Assert.Equal(length, spline.Length, length / 100);
        Assert.Equal(spline.Points[0], spline.EvaluatePosition(0));
        Assert.Equal(spline.Points[^1], spline.EvaluatePosition(1));

        // Stops short of 1, so that the last step runs from about 0.95 to 1 despite rounding in t.
        for (float t = 0; t < 0.99f; t += 0.05f)
        {
            var step = spline.EvaluatePosition(t + 0.05f) - spline.EvaluatePosition(t);
            Assert.Equal(0.05f * spline.Length, step.Length(), length / 400);

            // Taken in the middle of the step, where the curve's direction is closest to that of
            // the straight step.
            var tangent = spline.EvaluateTangent(t + 0.025f);
            float cosine = Vector3.Dot(Vector3.Normalize(step), Vector3.Normalize(tangent));
            Assert.True(cosine > 0.99f);
        }
    }

    [Theory]
    [InlineData("10 0, 20 0")]
    [InlineData("0 0, 10 0, 400 0")]
    [InlineData("100 0, 70.7 70.7, 0 100, -70.7 70.7, -100 0")]
    [InlineData("0 0 0, 0 0 0, 0 30 40")]
    public void A_position_outside_the_range_from_0_to_1_is_the_nearest_end_of_the_spline(string through)
    {
        var spline = new Spline { Through = through };

        Assert.Equal(spline.Points[0], spline.EvaluatePosition(-1));
        Assert.Equal(spline.Points[^1], spline.EvaluatePosition(2));
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("5 0", 5)]
    [InlineData("5 0, 5 0", 5)]
    public void A_spline_of_length_zero_stays_at_its_point(string through, float x)
    {
        var spline = new Spline { Through = through };
        Assert.Equal(0, spline.Length);
        Assert.Equal(x, spline.EvaluatePosition(0.5f).X);
        Assert.Equal(default, spline.EvaluateTangent(0.5f));
    }
}
