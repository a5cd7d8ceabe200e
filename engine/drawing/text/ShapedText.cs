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

    /// <summary>A line of the text, as a range of <see cref="Glyphs"/>.</summary>
    /// <param name="End">The index after the last glyph.</param>
    /// <param name="Width">Without the spaces at the end.</param>
    public readonly record struct Line(int First, int End, float Width);

    /// <summary>
    /// A line may be wider than allowed by this much, so that a text fits into its own measured width.
    /// </summary>
    const float RoundingError = 0.0001f;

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
            int textIndex = _glyphs[i].Cluster;
            next = FindNextCharacter(i, out float advance);

            if (Text[textIndex] == '\n')
            {
                lines.Add(new Line(first, i, widthWithoutSpaces));
                (first, x, widthWithoutSpaces, lastBreak) = (next, 0, 0, null);
                continue;
            }

            if (i > first && LineBreakRules.CanBreakBefore(Text, textIndex))
                lastBreak = (i, x, widthWithoutSpaces);

            // Wraps the line at the last such place or, if a single word is too wide, before this character. Both can
            // be necessary if the line begins with a very narrow word.
            bool isSpace = Text[textIndex] == ' ';
            while (!isSpace && i > first && x + advance > width + RoundingError)
            {
                wordsAreWhole &= lastBreak != null;
                var (end, xAtEnd, widthAtEnd) = lastBreak ?? (i, x, widthWithoutSpaces);
                lines.Add(new Line(first, end, widthAtEnd));

                // The new line begins there.
                (first, x, widthWithoutSpaces, lastBreak) = (end, x - xAtEnd, widthWithoutSpaces - xAtEnd, null);
            }

            x += advance;
            if (!isSpace)
                widthWithoutSpaces = x;
        }
        lines.Add(new Line(first, _glyphs.Count, widthWithoutSpaces));
        return wordsAreWhole;
    }

    /// <summary>
    /// Returns the first glyph of the next character. A character can have several glyphs, such as a letter and its
    /// accents.
    /// </summary>
    /// <param name="advance">The width of this character.</param>
    int FindNextCharacter(int glyph, out float advance)
    {
        int textIndex = _glyphs[glyph].Cluster;
        advance = 0;
        while (glyph < _glyphs.Count && _glyphs[glyph].Cluster == textIndex)
            advance += _glyphs[glyph++].Advance;
        return glyph;
    }

    /// <summary>Whether the line ends because of the width, and not because of a line break.</summary>
    public bool IsWrapped(Line line) => line.End < _glyphs.Count && Text[_glyphs[line.End].Cluster] != '\n';

    /// <summary>
    /// The glyphs of a line in the order in which they are drawn. An ellipsis is placed where the reader reaches the
    /// end of the line.
    /// </summary>
    /// <param name="keepSpaces">Whether spaces at the end of the text stay, as in a text field.</param>
    public List<Glyph> GetGlyphsLeftToRight(Line line, bool keepSpaces, bool addEllipsis = false)
    {
        var glyphs = _glyphs[line.First..line.End]; // A copy.

        // Spaces at the end do not count for the width of the line. But if a part of the text runs from right to left,
        // they could be drawn inside the line or at its left end.
        bool removeSpaces = HasRightToLeft && (!keepSpaces || IsWrapped(line));
        while (removeSpaces && glyphs.Count > 0 && Text[glyphs[^1].Cluster] == ' ')
            glyphs.RemoveAt(glyphs.Count - 1);

        if (addEllipsis && glyphs.Count > 0)
        {
            var last = glyphs[^1];
            var face = _runs[last.Run].Face;
            glyphs.Add(last with { Id = face.EllipsisGlyph, Advance = face.EllipsisWidth, X = 0, Y = 0 });
        }
        if (HasRightToLeft)
            BidiAlgorithm.ReorderGlyphs(glyphs, _runs);
        return glyphs;
    }
}
