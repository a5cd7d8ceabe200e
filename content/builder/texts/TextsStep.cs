namespace Korvo.ContentBuilder.Texts;

using Korvo.Engine;
using Korvo.Protocol;

/// <summary>Joins the texts of each language below content/texts into the table that the game loads: texts/en/*.txt become "en-locale".</summary>
public sealed class TextsStep : IContentStep
{
    public IReadOnlyList<string> Sources { get; } = ["texts/*"];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        foreach (var language in sources.GroupBy(x => x.Path.Split('/')[1]))
        {
            var texts = new SortedDictionary<string, string>(StringComparer.Ordinal);
            foreach (var file in language)
                foreach (var (key, text) in TextFile.Read(file))
                    if (!texts.TryAdd(key, text)) throw new ContentException($"content/{file.Path}: There are two texts for \"{key}\".");
            output.Add($"texts/{language.Key}-locale.json", Json.Write(new { Dict = texts.Select(x => new { x.Key, x.Value }) }));
        }
    }
}
