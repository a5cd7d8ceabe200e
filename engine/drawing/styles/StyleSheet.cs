namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// The styles that templates refer to by name, read from style files. An invalid line is reported and ignored. An
/// example:
/// <code>
/// colors
///   ink  #14182B
/// style card
///   round 18
///   fill  ink/60% grow 3            // outline: the same shape, 3 units larger
///   fill  #FFF6E0 > #F3DDB3
///   :hover fill white/18%
/// style red-card : card  ink #7A1414  // the same, but with another ink
/// </code>
/// </summary>
public sealed class StyleSheet
{
    readonly Dictionary<string, Style> _styles = [];
    readonly Dictionary<string, StyleLine> _colors = [];
    readonly List<string> _errors = [];

    /// <summary>All errors so far, each with its file and line.</summary>
    public IReadOnlyList<string> Errors => _errors;
    public IEnumerable<string> Names => _styles.Keys;

    /// <summary>Adds the styles of a file. A name that already exists is an error.</summary>
    public void AddFile(string file, string text)
    {
        Style style = null;
        bool inColors = false;
        bool hasBlock = false;
        int number = 0;
        foreach (string raw in text.Split('\n'))
        {
            number++;
            int comment = raw.IndexOf("//", StringComparison.Ordinal);
            string content = comment < 0 ? raw : raw[..comment];
            string[] words = content.Split((char[])null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
                continue;

            var line = new StyleLine(file, number, words);
            bool startsBlock = !char.IsWhiteSpace(content[0]);
            if (startsBlock)
            {
                hasBlock = true;
                style = null;
                inColors = words is ["colors"];
                if (words[0] == "style" && words.Length > 1)
                    style = AddStyle(line);
                else if (!inColors)
                    AddError(
                        line,
                        $"\"{string.Join(' ', words)}\" does not start a block; write \"colors\" or \"style NAME\""
                    );
            }
            else if (inColors)
            {
                if (words.Length != 2)
                    AddError(line, "write NAME COLOUR");
                else if (!_colors.TryAdd(words[0], line))
                    AddError(line, $"duplicate colour \"{words[0]}\"");
            }
            else if (!hasBlock)
                AddError(line, "there is no \"colors\" or \"style NAME\" above this line");
            else
                style?.Lines.Add(line); // Null below an invalid block, which was already reported.
        }
    }

    Style AddStyle(StyleLine line)
    {
        var words = line.Words;
        var style = new Style(this, words[1], line);
        int next = 2;
        if (words.Length > 3 && words[2] == ":")
        {
            style.BaseName = words[3];
            next = 4;
        }
        for (; next + 1 < words.Length; next += 2)
            style.Colors[words[next]] = words[next + 1];

        if (next < words.Length)
            AddError(
                line,
                $"unexpected \"{words[next]}\"; only \": BASE\" and pairs of NAME COLOUR can follow the name"
            );
        if (!_styles.TryAdd(style.Name, style))
            AddError(line, $"duplicate style \"{style.Name}\"");
        return style;
    }

    public Style Find(string name) => _styles.GetValueOrDefault(name);

    /// <summary>Computes all styles in all states, so that <see cref="Errors"/> is complete.</summary>
    public void ComputeAllStyles()
    {
        foreach (var style in _styles.Values)
            for (int state = 0; state < Style.StateCount; state++)
                style.GetComputedStyle((StyleState)state);
    }

    /// <param name="depth">See <see cref="StyleColorParser.TryParse"/>, which increases and limits it.</param>
    internal bool TryGetColor(string name, out SKColor color, int depth)
    {
        color = default;
        if (!_colors.TryGetValue(name, out var line))
            return false;

        // A shared colour is the same in all styles, so it cannot refer to the colours of one of them.
        var parser = new StyleColorParser(this, ownColors: null, line);
        return parser.TryParse(line.Words[1], out color, depth);
    }

    internal void AddError(StyleLine line, string problem)
    {
        string error = $"{line.File}({line.Number}): {problem}";
        if (!_errors.Contains(error))
            _errors.Add(error);
    }
}

/// <summary>One line of a style file, split into words.</summary>
internal sealed record StyleLine(string File, int Number, string[] Words);
