namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>Draws every model of the catalogue and writes it as a file.</summary>
public sealed class ModelsStep : IContentStep
{
    public IReadOnlyList<string> Sources { get; } = [];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        var files = ModelCatalog.All.Keys.AsParallel().Select(name =>
        {
            var file = new MemoryStream();
            ModelFile.Write(ModelCatalog.Make(name), file);
            return (Name: name, Bytes: file.ToArray());
        });
        foreach (var (name, bytes) in files) output.Add($"models/{name}{Model.Extension}", bytes);
    }
}
