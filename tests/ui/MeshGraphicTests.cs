namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Connected quads are drawn as a single shape, which must cover exactly the same area.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class MeshGraphicTests
{
    sealed class QuadGraphic : MeshGraphic
    {
        public List<VertexBuffer.Quad> Parts;

        protected override void OnPopulateMesh(VertexBuffer buffer) => Parts.ForEach(buffer.Add);
    }

    [Theory]
    [InlineData(60, "150 0, 75 130, -75 130, -150 0, -75 -130, 75 -130, 150 0")] // a ring
    [InlineData(90, "-200 0, 0 0, 60 0, 60 20, 0 25, -200 60")] // a bend too sharp for its width
    [InlineData(50, "-200 -150, 0 0, 200 150, 250 0, 200 -150, 0 0, -200 150")] // a crossing
    [InlineData(60, "-200 0, 0 0, 200 0, 0 0, -100 100")] // there and back
    [InlineData(90, "-200 0, 0 0, -100 10, 200 150")] // a fold, whose middle is upside down
    [InlineData(-60, "-200 0, 0 80, 200 0")] // the other side up
    public void A_band_of_quads_covers_the_same_area_as_triangles(float width, string points)
    {
        var way = points
            .Split(", ")
            .Select(point => point.Split(' ').Select(float.Parse).ToArray())
            .Select(p => new Vector2(p[0], p[1]))
            .ToArray();
        Vector2 GetOffsetToEdge(int i)
        {
            var along = way[Math.Min(i + 1, way.Length - 1)] - way[Math.Max(i - 1, 0)];
            return along == default ? default : Vector2.Normalize(new(-along.Y, along.X)) * width / 2;
        }
        var quads = new VertexBuffer();
        var triangles = new VertexBuffer();
        for (int i = 1; i < way.Length; i++)
        {
            // The corners of this part, at its start (a and b) and at its end (c and d).
            Vector2 a = way[i - 1] + GetOffsetToEdge(i - 1);
            Vector2 b = way[i - 1] - GetOffsetToEdge(i - 1);
            Vector2 c = way[i] - GetOffsetToEdge(i);
            Vector2 d = way[i] + GetOffsetToEdge(i);
            quads.AddQuad(a, b, c, d, Color.White.WithAlpha(0.5f));
            triangles.AddQuad(a, b, c, c, Color.White.WithAlpha(0.5f));
            triangles.AddQuad(a, c, d, d, Color.White.WithAlpha(0.5f));
        }

        // Connected quads get a single outline, and triangles one each. Slight differences are allowed.
        byte[] whole = Paint(quads);
        byte[] parts = Paint(triangles);
        Assert.Contains(parts, value => value is > 100 and < 200); // The half transparent band is in the picture.
        int largestDifference = whole.Zip(parts, (one, other) => Math.Abs(one - other)).Max();
        Assert.InRange(largestDifference, 0, 12);
    }

    static byte[] Paint(VertexBuffer quads)
    {
        using var picture = new OffscreenUiRenderer(640, 400);
        using var stage = new InterfaceFixture(SourceContent.Provider, picture);
        Device.ReportSize(640, 400);
        var graphic = new QuadGraphic { Parts = [.. quads.Quads] };
        new SceneObject("band", stage.Canvas.Transform, isUi: true)
        {
            Transform = { LocalScale = new(3) },
        }.AddComponent(graphic);
        stage.Step(2);
        return picture.Pixels;
    }
}
