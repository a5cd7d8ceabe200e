/*
 * Searches the texts for names such as "hero_1/glad", pairs each distinct one with its speaker's
 * look and saves a picture of it. The query in Build is lazy, so rendering starts only when the
 * final loop asks for pictures.
 */
namespace Korvo.ContentBuilder.Models;

using System.Text.RegularExpressions;

/// <summary>Renders speakers of dialogues with the feeling that they show, for texts like "hero_1/glad".</summary>
public sealed partial class SpeakersStep : IContentStep
{
    public IReadOnlyList<string> Sources { get; } = [LookCatalog.Folder + "*.txt"];

    public IReadOnlyList<string> ReferencedFiles { get; } =
    ["tables/campaign/dialogues.txt", "tables/tutorial/words.txt", "tutorials/*.script"];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        var looks = LookCatalog.Read(sources);
        var pictures = sources
            .Where(file => !file.IsIn(LookCatalog.Folder))
            .SelectMany(file => SpeakerRegex().Matches(file.ReadText()))
            .Select(match => (Name: match.Value, Look: looks[match.Groups[1].Value], Feeling: match.Groups[2].Value))
            .DistinctBy(speaker => speaker.Name)
            .Where(speaker => speaker.Look != null)
            .AsParallel()
            .AsOrdered()
            .Select(speaker =>
                (
                    speaker.Name,
                    Png: LookPictures.RenderFigure(
                        speaker.Look with
                        {
                            Feeling = Enum.Parse<Feeling>(speaker.Feeling, true),
                        }
                    )
                )
            );
        // Rendering runs in parallel, but this loop adds the files one at a time. AsOrdered keeps
        // them in the order of first mention, whichever picture is finished first.
        foreach (var (name, png) in pictures)
            output.AddFile($"models/looks/{LookPictures.GetFigureName(name)}.png", png);
    }

    /// <summary>
    /// Each feeling listed here must also be a member of Feeling, because Build parses it, ignoring
    /// case. The closing \b rejects longer words such as "hero_1/gladly".
    /// </summary>
    [GeneratedRegex(@"\b(\w+)/(glad|cross|sad|startled|wondering)\b")]
    private static partial Regex SpeakerRegex();
}
