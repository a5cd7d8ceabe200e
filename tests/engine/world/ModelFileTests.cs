namespace Korvo.Tests.Engine.World;

using System.Numerics;
using Korvo.ContentBuilder.Models;
using Korvo.Engine;

public sealed class ModelFileTests
{
    [Fact]
    public void Morphs_and_texture_coordinates_survive_saving_and_loading()
    {
        var written = CreateLeaningQuad();

        byte[] file = ModelsStep.ToBytes(new("quad", [], [written]));
        var read = ModelFile.Read(new MemoryStream(file), "quad").Meshes[0];

        Assert.Equal(written.Vertices, read.Vertices); // with their texture coordinates
        Assert.Equal(written.Morphs[0].Moves, read.Morphs[read.FindMorphIndex("leaning")].Moves);
    }

    [Fact]
    public void A_morph_turns_the_normals_of_the_bent_surface()
    {
        var quad = CreateLeaningQuad();
        var moves = quad.Morphs[0].Moves;

        // The lower edge stays where it is, but turns like a hinge.
        Assert.Equal(
            quad.Vertices.Select(v => v.Position.Y > 0 ? Vector3.UnitZ : Vector3.Zero),
            moves.Select(move => move.Offset)
        );

        // The quad faces -Z. Its upper edge moves away from there by the height of the quad, so its front turns by 45
        // degrees: halfway from -Z to +Y.
        const int lengthOfNormals = 127;
        var diagonal = (sbyte)Math.Round(lengthOfNormals * Math.Sqrt(0.5));
        Assert.All(moves, move => Assert.Equal(new(X: 0, Y: diagonal, Z: (sbyte)-diagonal), move.EndNormal));
    }

    /// <summary>Creates an upright square of one metre, with a morph that pushes its upper edge by a metre.</summary>
    static Mesh CreateLeaningQuad() => Mesh.Quad.WithMorph("leaning", v => v.Position with { Z = v.Position.Y + 0.5f });

    [Fact]
    public void A_model_is_unchanged_after_saving_and_loading()
    {
        var written = SampleFigures.CreateModel("hero_5");
        byte[] file = ModelsStep.ToBytes(written);

        var read = ModelFile.Read(new MemoryStream(file), "hero_5");

        Assert.Equal(written.Name, read.Name);
        Assert.Equal(written.Nodes, read.Nodes);
        Assert.Equal(written.Meshes[0].Vertices, read.Meshes[0].Vertices);
        Assert.Equal(written.Meshes[0].Indices, read.Meshes[0].Indices);
        Assert.Equal(written.Meshes[0].Bones, read.Meshes[0].Bones);
        Assert.Equal(file, ModelsStep.ToBytes(read)); // Also covers the materials and all other parts of the file.
    }

    [Theory]
    [InlineData("one byte changed")]
    [InlineData("cut short")]
    [InlineData("empty")]
    [InlineData("something else")]
    public void A_damaged_model_file_gives_a_clear_error(string damage)
    {
        byte[] file = ModelsStep.ToBytes(ModelCatalog.CreateModel("item_sword"));
        if (damage == "one byte changed")
            file[file.Length / 2] ^= 0x10;
        if (damage == "cut short")
            file = file[..(file.Length / 2)];
        if (damage == "empty")
            file = [];
        if (damage == "something else")
            file = "{ \"this\": \"is a text\" }"u8.ToArray();

        var error = Assert.Throws<InvalidDataException>(() => ModelFile.Read(new MemoryStream(file), "sword"));

        Assert.StartsWith("\"sword\" is not a model file or is damaged", error.Message);
    }
}
