namespace Korvo.ContentBuilder;

using Korvo.Engine;

/// <summary>
/// The rules of content/packs.txt. Each line has a pattern and its labels. The first pattern that matches a file
/// decides.
/// </summary>
sealed class LabelRules
{
    /// <summary>Files with this label also ship with the program, to exist before the first download.</summary>
    public const string ProgramLabel = "Program";

    const char[] AnyWhiteSpace = null;

    readonly List<(string Pattern, string[] Labels)> _rules = [];

    public LabelRules(string text)
    {
        foreach (string line in text.Split('\n'))
        {
            string rule = line.Split('#')[0];
            string[] words = rule.Split(AnyWhiteSpace, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 1)
                throw new ContentException($"packs.txt: \"{words[0]}\" has no label.");
            if (words.Length > 1)
                _rules.Add((words[0], words[1..]));
        }
    }

    public string[] GetLabels(string path)
    {
        foreach (var (pattern, labels) in _rules)
            if (SourceFolder.Matches(pattern, path))
                return labels;
        throw new ContentException($"No line in packs.txt matches {path}.");
    }
}
