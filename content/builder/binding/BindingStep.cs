namespace Korvo.ContentBuilder.Binding;

using Korvo.Engine;
using Korvo.Protocol;

/// <summary>
/// Writes the data to which the views of each window are bound ("ContextData"), and the class of each name in the UI
/// cache ("ContextCacheData", from content/cache/). The templates are copied as they are.
/// </summary>
public sealed class BindingStep : IContentStep
{
    internal const string CacheFolder = "cache/";
    const char[] AnyWhiteSpace = null;

    public IReadOnlyList<string> Sources { get; } = ["*.xml", CacheFolder + "*"];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        var templates = sources.Where(s => !s.IsIn(CacheFolder)).ToArray();
        foreach (var template in templates)
            output.AddFile(template.Path, template.ReadBytes());

        var types = sources.Except(templates).SelectMany(ReadCacheTypes).ToArray();
        var cacheNames = types.Select(t => t.CacheName).ToHashSet();
        var contexts = ReadContexts(templates);
        foreach (var (_, data) in contexts)
            CheckCacheNames(data, cacheNames);

        // The game reads from these files which data a window needs, and which class each object in the cache has.
        output.AddFile(
            "ui/ContextData.json",
            Json.Write(contexts.Select(c => new { ContextName = c.Context, c.Data }))
        );
        output.AddFile(
            "ui/ContextCacheData.json",
            Json.Write(new { UsedCacheList = types.Select(t => new { t.CacheName, t.Type }) })
        );
    }

    internal static (string Context, IReadOnlyList<DataEntry> Data)[] ReadContexts(IEnumerable<SourceFile> templates) =>
        [.. new BindingReader(templates.ToDictionary(t => t.Name)).ReadWindows()];

    static void CheckCacheNames(IEnumerable<DataEntry> data, HashSet<string> caches)
    {
        foreach (var entry in data)
        {
            if (entry.CacheName != "" && !caches.Contains(entry.CacheName))
                throw new ContentException(
                    $"{entry.Location}: There is no \"{entry.CacheName}\" in content/{CacheFolder}."
                );
            CheckCacheNames(entry.SubData, caches);
        }
    }

    internal static IEnumerable<(string CacheName, string Type)> ReadCacheTypes(SourceFile file)
    {
        var lines = file.ReadText().Split('\n').Select(line => line.Split('#')[0].Trim());
        foreach (string line in lines.Where(line => line != ""))
        {
            string[] words = line.Split(AnyWhiteSpace, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length != 2)
                throw new ContentException($"content/{file.Path}: \"{line}\" should be a name and a class.");
            yield return (words[0], words[1]);
        }
    }
}
