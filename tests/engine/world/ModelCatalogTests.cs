/*
 * Builds models from the catalog in code and checks that each one has meshes with indices, and
 * that building the same name twice gives equal bytes.
 */
namespace Korvo.Tests.Engine.World;

using Korvo.ContentBuilder.Models;
using Korvo.Engine;

public sealed class ModelCatalogTests
{
    [Fact]
    public void Every_model_can_be_drawn() =>
        Parallel.ForEach(
            ModelCatalog.All.Keys,
            name =>
            {
                // Models are created on several threads at once here, so building one must not
                // disturb the building of another.
                var model = ModelCatalog.CreateModel(name);
                Assert.NotEmpty(model.Meshes);
                Assert.All(model.Meshes, m => Assert.NotEmpty(m.Indices));
            }
        );

    /// <summary>Files are compared by their hash, so the same code must always create the same file.</summary>
    [Theory]
    [InlineData("arena")]
    [InlineData("item_sword")]
    public void A_model_is_the_same_each_time(string name)
    {
        byte[] first = ModelsStep.ToBytes(ModelCatalog.CreateModel(name));
        byte[] second = ModelsStep.ToBytes(ModelCatalog.CreateModel(name));
        Assert.True(first.AsSpan().SequenceEqual(second));
    }
}
