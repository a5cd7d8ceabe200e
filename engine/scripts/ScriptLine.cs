namespace Korvo.Engine;

/// <summary>
/// A line of a script, without its comment. It contains the following lines, too, if a bracket is open.
/// </summary>
/// <param name="Indent">The number of spaces before the text.</param>
readonly record struct ScriptLine(int Number, int Indent, string Text)
{
    /// <summary>Splits a script into lines, without the empty ones.</summary>
    /// <param name="onError">Receives the number of the line and a message.</param>
    public static List<ScriptLine> Split(string script, Action<int, string> onError)
    {
        var lines = new List<ScriptLine>();
        int number = 0;
        int openBrackets = 0;
        foreach (string raw in script.Split('\n'))
        {
            number++;
            string text = RemoveComment(raw).TrimEnd();

            if (openBrackets > 0)
                lines[^1] = lines[^1] with { Text = lines[^1].Text + "\n" + text };
            else if (text != "")
                lines.Add(new(number, text.Length - text.TrimStart().Length, text.TrimStart()));
            openBrackets = Math.Max(0, openBrackets + CountOpenBrackets(text));
        }

        if (openBrackets > 0)
        {
            onError(lines[^1].Number, "A bracket is not closed.");
            lines.RemoveAt(lines.Count - 1);
        }
        return lines;
    }

    /// <summary>A comment begins at the start of the line or after a space, but not in quotation marks.</summary>
    static string RemoveComment(string line)
    {
        bool isQuoted = false;
        for (int i = 0; i < line.Length; i++)
        {
            if (line[i] == '"')
                isQuoted = !isQuoted;
            bool isComment = !isQuoted && line.AsSpan(i).StartsWith("//") && (i == 0 || line[i - 1] == ' ');
            if (isComment)
                return line[..i];
        }
        return line;
    }

    /// <summary>Returns the number of opened minus closed brackets. Brackets in quotation marks are ignored.</summary>
    static int CountOpenBrackets(string line) =>
        line.Split('"')
            .Where((_, i) => i % 2 == 0)
            .Sum(part => part.Count(c => c is '(' or '[') - part.Count(c => c is ')' or ']'));
}
