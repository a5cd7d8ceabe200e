namespace Korvo.ContentBuilder;

/// <summary>
/// Joins each navigation graph with the files in the folder of the same name, so that every subsystem can have its own
/// file.
/// </summary>
public sealed class GraphsStep : IContentStep
{
    const string Extension = ".graph";

    public IReadOnlyList<string> Sources { get; } = ["*" + Extension];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        foreach (var graph in GroupByGraph(sources))
            output.AddFile(graph.Key, string.Join('\n', graph.Select(file => file.ReadText())));
    }

    /// <summary>Groups the files by graph. The key is the path of the graph's main file.</summary>
    internal static ILookup<string, SourceFile> GroupByGraph(IReadOnlyCollection<SourceFile> sources)
    {
        return sources.OrderBy(file => file.Path, StringComparer.Ordinal).ToLookup(GetMainPath);

        // The files in the folder "MainGraph" belong to "MainGraph.graph".
        string GetMainPath(SourceFile file) =>
            sources.FirstOrDefault(graph => file.IsIn(graph.Path[..^Extension.Length] + "/"))?.Path ?? file.Path;
    }
}
