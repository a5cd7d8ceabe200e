/*
 * Builds and serializes the models on several threads, but adds the files on the calling thread,
 * since only the foreach loop touches the output. Functions in the catalog may therefore run at
 * the same time and must not share changing state.
 */
namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>Writes a file for each model of <see cref="ModelCatalog"/>.</summary>
public sealed class ModelsStep : IContentStep
{
    public IReadOnlyList<string> Sources { get; } = [];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        // Nothing runs until the loop below enumerates this query, and the results arrive in no
        // fixed order.
        var files = ModelCatalog
            .All.Keys.AsParallel()
            .Select(name => (Name: name, Bytes: ToBytes(ModelCatalog.CreateModel(name))));
        foreach (var (name, bytes) in files)
            output.AddFile($"models/{name}{Model.Extension}", bytes);
    }

    internal static byte[] ToBytes(Model model)
    {
        var file = new MemoryStream();
        ModelFile.Write(model, file);
        return file.ToArray();
    }
}
