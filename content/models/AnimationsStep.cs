namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>
/// Checks animation files and gives each animator in them an address of its own, together with the poses and clips of its file;
/// in a file without animators, each clip.
/// </summary>
public sealed class AnimationsStep : IContentStep
{
    public IReadOnlyList<string> Sources { get; } = ["models/clips/*.anim"];
    public bool OneByOne => true;

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        foreach (var source in sources)
        {
            string text = source.ReadText();
            AnimationFile file;
            try { file = AnimationFile.Read(text, "content/" + source.Path); }
            catch (InvalidDataException e) { throw new ContentException(e.Message); }
            string kind = file.Animators.Count > 0 ? "animator" : "clip";
            var blocks = Blocks(text).ToList();
            foreach (string block in blocks.Where(b => b.StartsWith(kind)))
                output.Add($"models/{block.Split([' ', '\r', '\n'], 3)[1]}{AnimationFile.Extension}",
                    string.Concat(blocks.Where(b => b == block || !b.StartsWith(kind))));
        }
    }

    /// <summary>Each heading with its indented lines; comments and blank lines are left out.</summary>
    static IEnumerable<string> Blocks(string text)
    {
        string block = "";
        foreach (string line in text.Split('\n'))
        {
            if (line.TrimStart() is "" or ['#', ..]) continue;
            if (!char.IsWhiteSpace(line[0]) && block != "")
            {
                yield return block;
                block = "";
            }
            block += line + "\n";
        }
        if (block != "") yield return block;
    }
}
