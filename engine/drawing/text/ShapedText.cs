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

    // Characters that must not start or end a line in scripts without spaces, such as Chinese.
    const string ForbiddenAtLineStart = "。，、！？：；）」』】〉》”’…・ー々％,.!?:;)]}%";
    const string ForbiddenAtLineEnd = "（「『【〈《“‘([{";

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
    /// Wraps the text at a width in ems. Only a single glyph can be wider. False if a word had to be broken.
    /// </summary>
    public bool BreakLines(float width, List<Line> lines)
    {
        lines.Clear();
        bool wordsAreWhole = true;
        int first = 0; // The first glyph of the current line.
        float x = 0;
        float widthWithoutSpaces = 0;

        // The last place at which the current line can be wrapped, or -1, and the values from above at this place.
        int lastBreak = -1;
        float xAtBreak = 0;
        float widthAtBreak = 0;

        for (int i = 0; i < _glyphs.Count; i++)
        {
            char c = Text[_glyphs[i].Cluster];
            if (c == '\n')
            {
                lines.Add(new Line(first, i, widthWithoutSpaces));
                first = i + 1;
                lastBreak = -1;
                x = 0;
                widthWithoutSpaces = 0;
                continue;
            }

            if (i > first && CanBreakBefore(i))
            {
                lastBreak = i;
                xAtBreak = x;
                widthAtBreak = widthWithoutSpaces;
            }

            bool isSpace = c == ' ';
            float end = x + _glyphs[i].Advance;
            bool isTooWide = !isSpace && end > width + 0.0001f;
            if (isTooWide && i > first)
            {
                if (lastBreak < 0)
                {
                    lastBreak = GetForcedBreak(first, i);
                    xAtBreak = x;
                    widthAtBreak = widthWithoutSpaces;
                    wordsAreWhole = false;
                }
                lines.Add(new Line(first, lastBreak, widthAtBreak));
                end -= xAtBreak;
                first = lastBreak;
                lastBreak = -1;
            }

            x = end;
            if (!isSpace)
                widthWithoutSpaces = end;
        }
        lines.Add(new Line(first, _glyphs.Count, widthWithoutSpaces));
        return wordsAreWhole;
    }

    // Where to break a word that is wider than the line. Glyphs of the same character are not separated.
    int GetForcedBreak(int first, int i) => i > first + 1 && _glyphs[i].Cluster == _glyphs[i - 1].Cluster ? i - 1 : i;

    bool CanBreakBefore(int i)
    {
        int at = _glyphs[i].Cluster;
        if (at == 0 || at == _glyphs[i - 1].Cluster)
            return false;

        char before = Text[at - 1];
        char next = Text[at];
        if (next == ' ')
            return false;
        if (before == ' ')
            return CanBeginLine(at) && CanEndLine(at - 2);
        if (before == '\u200B')
            return true;
        if (before is '-' or '–' or '—')
            return at > 1 && char.IsLetter(Text[at - 2]) && char.IsLetter(next);
        return (IsIdeographic(before) || IsIdeographic(next))
            && !ForbiddenAtLineStart.Contains(next)
            && !ForbiddenAtLineEnd.Contains(before);
    }

    /// <summary>
    /// False for a dash or closing punctuation with spaces around it, which stays with the word before it.
    /// </summary>
    bool CanBeginLine(int at)
    {
        if (IsOpeningPunctuation(Text[at]))
            return true;
        while (at < Text.Length && char.IsPunctuation(Text[at]))
            at++;
        return at < Text.Length && Text[at] is not (' ' or '\n');
    }

    /// <summary>
    /// False for an opening bracket or quotation mark, or a dash before direct speech, which stay with the word after
    /// them.
    /// </summary>
    bool CanEndLine(int at)
    {
        int first = at;
        while (first >= 0 && char.IsPunctuation(Text[first]))
            first--;
        if (first == at || first >= 0 && Text[first] is not (' ' or '\n'))
            return true;
        return first >= 0 && Text[first] == ' ' && !IsOpeningPunctuation(Text[first + 1]);
    }

    static bool IsOpeningPunctuation(char c) =>
        char.GetUnicodeCategory(c) is UnicodeCategory.OpenPunctuation or UnicodeCategory.InitialQuotePunctuation;

    // Chinese and Japanese characters, between which a line can end. Korean has spaces for that.
    static bool IsIdeographic(char c) =>
        c is >= '\u2E80' and < '\uA000' or >= '\uF900' and < '\uFB00' or >= '\uFF00' and < '\uFF61';
}
