/*
 * Checks that the mesh of a line has a sharp edge where two alpha keys share a position.
 */
namespace Korvo.Tests.Engine.World;

using Korvo.Engine;

public sealed class LineRendererTests : IDisposable
{
    readonly Game _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_line_is_opaque_up_to_the_point_where_its_alpha_jumps()
    {
        var line = new SceneObject("Line").AddComponent<LineRenderer>();
        line.SetPoints(new(0, 0, 0), new(1, 0, 0), new(2, 0, 0));
        line.SetAlphaKeys(new(Alpha: 1, Position: 0.5f), new(Alpha: 0, Position: 0.5f));

        var vertices = line.UpdateGroup().Mesh.Vertices;
        // Transparency runs against alpha: 0 is opaque and 255 invisible. The line is 2 long, so
        // position 0.5 is at x = 1.
        Assert.All(vertices[..4], vertex => Assert.Equal(0, vertex.Transparency)); // from the start to the middle
        Assert.Equal(255, vertices[^1].Transparency);
    }
}
