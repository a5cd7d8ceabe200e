namespace Korvo.Engine;

using System.Globalization;

/// <summary>
/// A text without its tags, converted to glyphs. All lengths are in ems, so that they are valid for every font size.
/// </summary>
internal sealed class ShapedText
{
    /// <summary>
    /// A part of the text with the same font, formatting and direction. Odd levels run from right to left (see
    /// <see cref="BidiAlgorithm"/>).
    /// </summary>
    public readonly record struct Run(FontFace Face, TextTraits Traits, int Level);

    /// <param name="Width">Without the spaces at the end.</param>
    public readonly record struct Line(int First, int End, float Width);

    // Shared, because texts are processed one after the other.
    static readonly List<Line> Lines = [];

    readonly List<Glyph> _glyphs = [];
    readonly List<Run> _runs = [];
    readonly byte[] _levels;

    public string Text { get; }
    public IReadOnlyList<string> Links { get; }

    /// <summary>In reading order.</summary>
    public List<Glyph> Glyphs => _glyphs;
    public List<Run> Runs => _runs;

    /// <summary>Whether a part of the text runs from right to left.</summary>
    public bool HasRightToLeft => _levels != null;

    /// <param name="font">Replaces the game's own font, for every weight.</param>
    public ShapedText(string text, FontWidth width, int weight, bool markup, FontFace font = null)
    {
        text = text.Replace("\r", "").Replace('\t', ' '); // Fonts have no glyphs for them.
        var parsed = markup ? Markup.Parse(text) : Markup.FromPlainText(text);
        Text = parsed.Text;
        Links = parsed.Links;
        _levels = BidiAlgorithm.ComputeLevels(Text);

        for (int i = 0; i < parsed.Spans.Count; i++)
        {
            var (start, traits) = parsed.Spans[i];
            int end = i + 1 < parsed.Spans.Count ? parsed.Spans[i + 1].Start : Text.Length;
            ShapeSpan(start, end, traits, width, weight, font);
        }
    }

    /// <summary>
    /// The position of a character in a text that is wrapped at a width: the distance from the start of its line, and
    /// the line.
    /// </summary>
    public (float X, int Line) GetCharacterPosition(int character, float width)
    {
        BreakLines(width, Lines);
        int line = Lines.Count - 1; // Even an empty text has one line.
        while (line > 0 && GetCluster(Lines[line].First) > character)
            line--;

        float x = 0;
        for (int i = Lines[line].First; i < Lines[line].End; i++)
        {
            if (_glyphs[i].Cluster < character)
                x += _glyphs[i].Advance;
        }
        return (x, line);
    }

    /// <summary>
    /// The character whose start is closest to a position in a line. Above the first line, this is the start of the
    /// text; below the last line, its end.
    /// </summary>
    public int GetCharacterIndex(float position, int line, float width)
    {
        BreakLines(width, Lines);
        if (line < 0)
            return 0;
        if (line >= Lines.Count)
            return Text.Length;

        bool isLastLine = line == Lines.Count - 1;
        float x = 0;
        for (int i = Lines[line].First; i < Lines[line].End; i++)
        {
            var glyph = _glyphs[i];
            bool isBeforeMiddle = position < x + glyph.Advance / 2;
            // The position after the last glyph of a line, usually a space, belongs to the next line.
            bool isAtLineEnd = !isLastLine && i == Lines[line].End - 1;
            if (isBeforeMiddle || isAtLineEnd)
                return glyph.Cluster;
            x += glyph.Advance;
        }
        return Text.Length;
    }

    int GetCluster(int glyph) => glyph < _glyphs.Count ? _glyphs[glyph].Cluster : Text.Length;

    void ShapeSpan(int start, int end, TextTraits traits, FontWidth width, int baseWeight, FontFace font)
    {
        int weight = traits.Weight switch
        {
            0 => baseWeight,
            TextTraits.Bold => baseWeight < 600 ? 700 : 800,
            _ => traits.Weight,
        };
        var preferredFace = font ?? Fonts.GetGameFont(width, weight);

        while (start < end)
        {
            var (face, level, next) = ReadCharacter(start);
            while (next < end)
            {
                var following = ReadCharacter(next);
                if (following.Face != face || following.Level != level)
                    break;
                next = following.End;
            }

            _runs.Add(new Run(face, traits, level));
            face.ShapeText(Text, start, next, _runs.Count - 1, isRightToLeft: level % 2 == 1, _glyphs);
            start = next;
        }

        // Reads a letter with its accents, or an emoji with all its parts.
        (FontFace Face, int Level, int End) ReadCharacter(int index)
        {
            int length = StringInfo.GetNextTextElementLength(Text.AsSpan(index, end - index));
            var face = Fonts.GetFontForCharacter(Text.AsSpan(index, length), preferredFace, weight);
            return (face, _levels?[index] ?? 0, index + length);
        }
    }

    /// <summary>
    /// Wraps the text at a width in ems. Only a single character can be wider. False if a word had to be broken.
    /// </summary>
    public bool BreakLines(float width, List<Line> lines)
    {
        lines.Clear();
        bool wordsAreWhole = true;

        // The current line: its first glyph, and its width so far.
        int first = 0;
        float x = 0;
        float widthWithoutSpaces = 0;

        // The last place at which the current line can be wrapped, and its width up to there.
        (int Glyph, float X, float WidthWithoutSpaces)? lastBreak = null;

        for (int i = 0, next; i < _glyphs.Count; i = next)
        {
            int character = _glyphs[i].Cluster;
            float advance = 0;
            for (next = i; next < _glyphs.Count && _glyphs[next].Cluster == character; next++)
                advance += _glyphs[next].Advance;

            if (Text[character] == '\n')
            {
                lines.Add(new Line(first, i, widthWithoutSpaces));
                (first, x, widthWithoutSpaces, lastBreak) = (next, 0, 0, null);
                continue;
            }

            if (i > first && LineBreakRules.CanBreakBefore(Text, character))
                lastBreak = (i, x, widthWithoutSpaces);

            // Wraps the line at the last such place or, if a single word is too wide, before this character. Both can be
            // necessary if the line begins with a very narrow word.
            bool isSpace = Text[character] == ' ';
            while (!isSpace && i > first && x + advance > width + 0.0001f)
            {
                wordsAreWhole &= lastBreak != null;
                var (end, xAtEnd, widthAtEnd) = lastBreak ?? (i, x, widthWithoutSpaces);
                lines.Add(new Line(first, end, widthAtEnd));
                (first, x, lastBreak) = (end, x - xAtEnd, null);
                widthWithoutSpaces = x;
            }

            x += advance;
            if (!isSpace)
                widthWithoutSpaces = x;
        }
        lines.Add(new Line(first, _glyphs.Count, widthWithoutSpaces));
        return wordsAreWhole;
    }
}
