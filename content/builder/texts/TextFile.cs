namespace Korvo.ContentBuilder.Texts;

using Korvo.Engine;

/// <summary>
/// Reads texts as people write them: "key = text" on each line, with "\n" for a new line in the text. "#" begins a
/// comment.
/// </summary>
static class TextFile
{
    public static IEnumerable<(string Key, string Text)> Read(SourceFile file)
    {
        var number = 0;
        foreach (var line in file.ReadText().Split('\n').Select(x => x.Trim()))
        {
            number++;
            if (line == "" || line[0] == '#')
                continue;
            if (line.Split('=', 2) is not [var key, var text])
                throw new ContentException($"content/{file.Path}:{number}: Write \"key = text\".");
            yield return (key.Trim(), text.Trim().Replace("\\n", "\n"));
        }
    }
}
