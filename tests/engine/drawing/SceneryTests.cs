/*
 * Draws the town and the arenas in a RenderingFixture and compares the painter's triangle count
 * with a budget. The count is read after CaptureFrame, which steps one more frame. The outline
 * test opens no window: it works on the vertices of the catalog's models and demands that each
 * level of a building looks clearly different from the one before.
 */
namespace Korvo.Tests.Engine;

using Korvo.ContentBuilder.Models;
using Korvo.Engine;

/// <summary>
/// The town at each level and the regions of the arenas, as their cameras show them. Saves pictures in
/// artifacts/pictures/engine.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class SceneryTests
{
    /// <summary>
    /// Level 0 counts too, hence one more than the highest level.
    /// </summary>
    public static TheoryData<int> Levels => [.. Enumerable.Range(0, TownPlan.MaxHallLevel + 1)];

    [Theory, MemberData(nameof(Levels))]
    public void The_town_stays_within_its_triangle_budget(int level)
    {
        using var stage = new RenderingFixture();
        // The point CityCenter in CityCameraPoints.xml.
        stage.Camera.Transform.Position = new(-2.4f, 27.9f, 36.9f);
        stage.Camera.Transform.Euler = new(35, 180, 0);
        stage.Camera.Fov = 32;
        SampleTown.BuildTown(level);
        stage.Step(2);
        stage.CaptureFrame($"town at level {level}").Dispose();
        // The lower limit of 1 makes the test fail if nothing was drawn at all.
        Assert.InRange(stage.Painter.Triangles, 1, 60_000);
    }

    [Theory]
    [
        InlineData("vale"),
        InlineData("marsh"),
        InlineData("peaks"),
        InlineData("tournament"),
        InlineData("lair"),
        InlineData("grotto")
    ]
    public void Each_arena_stays_within_its_triangle_budget(string land)
    {
        using var stage = new RenderingFixture();
        stage.Camera.Fov = 32;
        var light = new SceneObject().AddComponent<SceneLight>();
        RenderingFixture.AddModel("land_" + land).AddComponent<StaticBatch>();
        // The last three lands have one region, the others three. These lie 26 units apart, at x =
        // 0, -26 and -52, and the light's focus and the camera move along, so that each is seen
        // from the same angle.
        for (int round = 0; round < (land is "tournament" or "lair" or "grotto" ? 1 : 3); round++)
        {
            light.Lighting = new() { ToSun = new(0.5f, 0.9f, -0.55f), Focus = new(round * -26, 0, 0) };
            stage.MoveCamera(new(round * -26, 17, -20), new(round * -26, 0, -1.1f));
            stage.Step(2);
            stage.CaptureFrame($"land {land} {round + 1}").Dispose();
            Assert.InRange(stage.Painter.Triangles, 1, 25_000);
        }
    }

    [Fact]
    public void Each_level_of_a_building_has_a_different_outline() =>
        Parallel.ForEach(
            TownPlan.Sites,
            site =>
            {
                // The sites share no data here, so they can be compared in parallel. Nothing in
                // this block needs a running game.
                var outlines = Enumerable
                    .Range(0, site.MaxLevel + 1)
                    .Select(level => GetOutline(ModelCatalog.CreateModel($"{site.Name}_model_{level}")))
                    .ToArray();
                for (int level = 1; level < outlines.Length; level++)
                {
                    // Each column is half a metre wide, so half the sum of the height differences
                    // is an area in square metres. Three columns that grow by one metre give 1.5,
                    // which is not yet enough; four give 2.
                    float grown =
                        outlines[level].Zip(outlines[level - 1], (now, before) => Math.Abs(now - before)).Sum() / 2;
                    Assert.True(
                        grown > 1.5f,
                        $"Level {level} of the {site.Name} differs by only {grown:0.0} square metres."
                    );
                }
            }
        );

    /// <summary>The height of the model for every half metre of its width.</summary>
    static float[] GetOutline(Model model)
    {
        // The 24 columns cover x from -6 to just below 6: x = -6 falls into column 0, x = 0 into
        // column 12 and x = 5.9 into column 23. A vertex at x = 6 or beyond is outside the array
        // and throws. Columns without vertices stay at 0.
        var heights = new float[24];
        foreach (var vertex in model.Meshes.Where(mesh => !mesh.IsHalo).SelectMany(mesh => mesh.Vertices))
        {
            // The reference lets the next line update the array element in place.
            ref float height = ref heights[(int)(vertex.Position.X * 2 + 12)];
            height = Math.Max(height, vertex.Position.Y);
        }
        return heights;
    }
}
