namespace Korvo.Tests.Engine.World;

using Korvo.ContentBuilder.Models;
using Korvo.Engine;

public sealed class ModelCatalogTests
{
    /// <summary>Files are compared by their hash, so the same code must draw the same model, whichever thread it runs on.</summary>
    [Fact]
    public void Every_model_can_be_drawn_and_is_the_same_each_time()
    {
        Parallel.ForEach(ModelCatalog.All.Keys, name =>
        {
            Model first = ModelCatalog.Make(name), second = ModelCatalog.Make(name);
            Assert.All(first.Meshes, m => Assert.NotEmpty(m.Indices));
            Assert.Equal(first.Meshes.Sum(m => m.Vertices.Length), second.Meshes.Sum(m => m.Vertices.Length));
            for (int i = 0; i < first.Meshes.Length; i++) Assert.True(first.Meshes[i].Vertices.AsSpan().SequenceEqual(second.Meshes[i].Vertices), name);
        });
    }
}
