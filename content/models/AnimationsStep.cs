namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>
/// Checks the animation files, and writes each animator to a file of its own, together with all poses and clips of its
/// source. A source without animators is split into its clips.
/// </summary>
public sealed class AnimationsStep : IContentStep
{
    public IReadOnlyList<string> Sources { get; } = ["models/clips/*.anim", "ui/clips/*.anim"];
    public bool IsPerFile => true;

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        foreach (var source in sources)
        {
            string text = source.ReadText();
            AnimationFile file;
            try
            {
                file = AnimationFile.Read(text, "content/" + source.Path);
            }
            catch (InvalidDataException e)
            {
                throw new ContentException(e.Message);
            }
            string kind = file.Animators.Count > 0 ? "animator" : "clip";
            var blocks = SplitBlocks(text).ToList();
            foreach (string block in blocks.Where(b => GetHeadingWords(b)[0] == kind))
            {
                var wanted = GetRequiredAnimators(block, blocks);
                output.AddFile(
                    $"models/{GetHeadingWords(block)[1]}{AnimationFile.Extension}",
                    string.Concat(blocks.Where(b => wanted.Contains(b) || GetHeadingWords(b)[0] != kind))
                );
            }
        }
    }

    static string[] GetHeadingWords(string block) =>
        block[..block.IndexOf('\n')].Split([' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Returns an animator and those that it is based on. It may replace only some clips.</summary>
    static string[] GetRequiredAnimators(string block, List<string> blocks)
    {
        if (GetHeadingWords(block) is not [_, _, ":", var named])
            return [block];
        string original = blocks.First(b => GetHeadingWords(b) is ["animator", var name, ..] && name == named);
        return [block, .. GetRequiredAnimators(original, blocks)];
    }

    /// <summary>Splits the text into headings with their indented lines, without comments and blank lines.</summary>
    static IEnumerable<string> SplitBlocks(string text)
    {
        string block = "";
        foreach (string line in text.Split('\n'))
        {
            if (line.TrimStart() is "" or ['#', ..])
                continue;
            if (!char.IsWhiteSpace(line[0]) && block != "")
            {
                yield return block;
                block = "";
            }
            block += line + "\n";
        }
        if (block != "")
            yield return block;
    }
}
