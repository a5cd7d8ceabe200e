namespace Korvo.DevTools;

using System.Text;
using Korvo.Logging;

/// <summary>Splits a line of the console into words. Words in quotation marks stay together.</summary>
public static class LineReader
{
    /// <param name="isTraced">If true, writes the words to the engine's log, for the console's debug mode.</param>
    public static List<string> SplitWords(string line, bool isTraced = false)
    {
        var words = new List<string>();
        var word = new StringBuilder();
        var isQuoted = false;
        foreach (char c in line)
        {
            if (c == '"')
            {
                isQuoted = !isQuoted;
                EndWord();
            }
            else if (c == ' ' && !isQuoted)
                EndWord();
            else
                word.Append(c);
        }
        EndWord();

        if (isTraced)
        {
            foreach (var (index, found) in words.Index())
                EngineConsole.Write($"{found} {index}");
        }
        return words;

        void EndWord()
        {
            if (word.Length > 0)
                words.Add(word.ToString());
            word.Clear();
        }
    }
}
