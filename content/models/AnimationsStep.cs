namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>
/// Checks animation files and gives each animator in them an address of its own, together with the poses and clips of
/// its file; in a file without animators, each clip.
/// </summary>
public sealed class AnimationsStep : IContentStep
{
    public IReadOnlyList<string> Sources { get; } = ["models/clips/*.anim", "ui/clips/*.anim"];
    public bool OneByOne => true;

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
            var blocks = Blocks(text).ToList();
            foreach (string block in blocks.Where(b => Heading(b)[0] == kind))
            {
                var wanted = WithOriginals(block, blocks);
                output.Add(
                    $"models/{Heading(block)[1]}{AnimationFile.Extension}",
                    string.Concat(blocks.Where(b => wanted.Contains(b) || Heading(b)[0] != kind))
                );
            }
        }
    }

    static string[] Heading(string block) =>
        block[..block.IndexOf('\n')].Split([' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);

    /// <summary>An animator that only swaps clips of another needs that one.</summary>
    static string[] WithOriginals(string block, List<string> blocks)
    {
        if (Heading(block) is not [_, _, ":", var named])
            return [block];
        string original = blocks.First(b => Heading(b) is ["animator", var name, ..] && name == named);
        return [block, .. WithOriginals(original, blocks)];
    }

    /// <summary>Each heading with its indented lines; comments and blank lines are left out.</summary>
    static IEnumerable<string> Blocks(string text)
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
