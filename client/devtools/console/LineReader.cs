namespace Korvo.DevTools;

using System.Text;
using Korvo.Logging;

/// <summary>
/// Takes a line of the console apart. Quotation marks keep words together; one that is never closed lasts to the end of
/// the line.
/// </summary>
public static class LineReader
{
    /// <param name="isTraced">Writes what was found to the program's own output.</param>
    public static List<string> Read(string line, bool isTraced = false)
    {
        var words = new List<string>();
        var word = new StringBuilder();
        var isQuoted = false;
        foreach (char c in line)
            if (c == '"')
            {
                isQuoted = !isQuoted;
                End();
            }
            else if (c == ' ' && !isQuoted)
            {
                End();
            }
            else
            {
                word.Append(c);
            }
        End();
        if (isTraced)
            foreach (var (index, found) in words.Index())
                EngineConsole.Write($"{found} {index}");
        return words;

        void End()
        {
            if (word.Length > 0)
                words.Add(word.ToString());
            word.Clear();
        }
    }
}
