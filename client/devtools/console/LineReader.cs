namespace Korvo.DevTools;

using System.Text;
using Korvo.Logging;

/// <summary>Splits a line of the console into words. Words in quotation marks stay together.</summary>
public static class LineReader
{
    /// <param name="isTraced">If true, writes the words to the engine's log.</param>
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
