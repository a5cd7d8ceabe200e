namespace Korvo.Engine;

using System.Globalization;

/// <summary>
/// A text with its tags taken out and its glyphs chosen. All lengths count in ems, so that one result serves every
/// size.
/// </summary>
internal sealed class ShapedText
{
    /// <summary>
    /// A stretch with one font, one set of traits and one direction: odd levels run to the left (see
    /// <see cref="ReadingOrder"/>).
    /// </summary>
    public readonly record struct Run(FontFace Face, TextTraits Traits, int Level);

    /// <param name="Width">Without the blanks at its end.</param>
    public readonly record struct Line(int First, int End, float Width);

    // Signs that may not begin or end a line where scripts without blanks are broken.
    const string NeverFirst = "。，、！？：；）」』】〉》”’…・ー々％,.!?:;)]}%";
    const string NeverLast = "（「『【〈《“‘([{";

    // Shared: one text is looked at after the other.
    static readonly List<Line> Lines = [];

    readonly List<Glyph> _glyphs = [];
    readonly List<Run> _runs = [];
    readonly byte[] _levels;

    public string Text { get; }
    public IReadOnlyList<string> Links { get; }

    /// <summary>In the order in which they are read.</summary>
    public List<Glyph> Glyphs => _glyphs;
    public List<Run> Runs => _runs;

    /// <summary>Some of it runs to the left.</summary>
    public bool HasTurns => _levels != null;

    /// <param name="font">In place of the game's own font, in every weight.</param>
    public ShapedText(string text, FontWidth width, int weight, bool markup, FontFace font = null)
    {
        text = text.Replace("\r", "").Replace('\t', ' '); // fonts have no glyphs for them
        var parsed = markup ? Markup.Parse(text) : Markup.Plain(text);
        Text = parsed.Text;
        Links = parsed.Links;
        _levels = ReadingOrder.LevelsOf(Text);
        for (int i = 0; i < parsed.Spans.Count; i++)
        {
            var (start, traits) = parsed.Spans[i];
            Shape(
                start,
                i + 1 < parsed.Spans.Count ? parsed.Spans[i + 1].Start : Text.Length,
                traits,
                width,
                weight,
                font
            );
        }
    }

    /// <summary>In which line a character stands at a width, and how far into it.</summary>
    public (float X, int Line) PlaceOf(int character, float width)
    {
        Break(width, Lines);
        int line = Lines.Count - 1;
        while (line > 0 && ClusterAt(Lines[line].First) > character)
            line--;
        float x = 0;
        for (int i = Lines[line].First; i < Lines[line].End; i++)
            if (_glyphs[i].Cluster < character)
                x += _glyphs[i].Advance;
        return (x, line);
    }

    /// <summary>
    /// The character whose beginning is nearest to a place in a line. Above the first line is the text's beginning,
    /// below the last its end.
    /// </summary>
    public int CharacterAt(float position, int line, float width)
    {
        Break(width, Lines);
        if (line < 0)
            return 0;
        if (line >= Lines.Count)
            return Text.Length;
        float x = 0;
        for (int i = Lines[line].First; i < Lines[line].End; i++)
        {
            // What stands behind the blank at the end of a line belongs to the next one.
            if (position < x + _glyphs[i].Advance / 2 || i == Lines[line].End - 1 && line < Lines.Count - 1)
                return _glyphs[i].Cluster;
            x += _glyphs[i].Advance;
        }
        return Text.Length;
    }

    int ClusterAt(int glyph) => glyph < _glyphs.Count ? _glyphs[glyph].Cluster : Text.Length;

    void Shape(int start, int end, TextTraits traits, FontWidth width, int baseWeight, FontFace font)
    {
        int weight = traits.Weight switch
        {
            0 => baseWeight,
            TextTraits.Bold => baseWeight < 600 ? 700 : 800,
            _ => traits.Weight,
        };
        var wanted = font ?? Fonts.Get(width, weight);
        while (start < end)
        {
            var face = FaceAt(start);
            int next = start + 1;
            int level = LevelAt(start);
            while (next < end && (IsPart(next) || FaceAt(next) == face && LevelAt(next) == level))
                next++;
            _runs.Add(new Run(face, traits, level));
            face.Shape(Text, start, next, _runs.Count - 1, level % 2 == 1, _glyphs);
            start = next;
        }

        // The second half of a character, and what joins or colours those of an emoji.
        bool IsPart(int index) => char.IsLowSurrogate(Text[index]) || Text[index] is '\u200D' or '\uFE0F';
        int LevelAt(int index) => _levels?[index] ?? 0;
        FontFace FaceAt(int index) =>
            Fonts.For(
                char.IsSurrogatePair(Text, index) ? char.ConvertToUtf32(Text, index) : Text[index],
                wanted,
                weight
            );
    }

    /// <summary>
    /// Breaks the text into lines no wider than the width, in ems; only a single glyph may be wider. False if a word
    /// had to be broken.
    /// </summary>
    public bool Break(float width, List<Line> lines)
    {
        lines.Clear();
        bool wordsAreWhole = true;
        int first = 0;
        int lastBreak = -1;
        float x = 0;
        float inked = 0;
        float inkedAtBreak = 0;
        float xAtBreak = 0;
        for (int i = 0; i < _glyphs.Count; i++)
        {
            char c = Text[_glyphs[i].Cluster];
            if (c == '\n')
            {
                lines.Add(new Line(first, i, inked));
                first = i + 1;
                lastBreak = -1;
                x = 0;
                inked = 0;
                continue;
            }
            if (i > first && CanBreakBefore(i))
            {
                lastBreak = i;
                inkedAtBreak = inked;
                xAtBreak = x;
            }
            bool blank = c == ' ';
            float end = x + _glyphs[i].Advance;
            if (!blank && end > width + 0.0001f && i > first)
            {
                if (lastBreak < 0)
                {
                    lastBreak = WordStart(first, i);
                    inkedAtBreak = inked;
                    xAtBreak = x;
                    wordsAreWhole = false;
                }
                lines.Add(new Line(first, lastBreak, inkedAtBreak));
                end -= xAtBreak;
                first = lastBreak;
                lastBreak = -1;
            }
            x = end;
            if (!blank)
                inked = end;
        }
        lines.Add(new Line(first, _glyphs.Count, inked));
        return wordsAreWhole;
    }

    // A word wider than the line is broken where it must be, but never inside what one character is made of.
    int WordStart(int first, int i) => i > first + 1 && _glyphs[i].Cluster == _glyphs[i - 1].Cluster ? i - 1 : i;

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
            return MayBeginLine(at) && MayEndLine(at - 2);
        if (before == '\u200B')
            return true;
        if (before is '-' or '–' or '—')
            return at > 1 && char.IsLetter(Text[at - 2]) && char.IsLetter(next);
        return (IsIdeographic(before) || IsIdeographic(next))
            && !NeverFirst.Contains(next)
            && !NeverLast.Contains(before);
    }

    /// <summary>A dash or a closing mark that stands between blanks stays with the word before it.</summary>
    bool MayBeginLine(int at)
    {
        if (IsOpening(Text[at]))
            return true;
        while (at < Text.Length && char.IsPunctuation(Text[at]))
            at++;
        return at < Text.Length && Text[at] is not (' ' or '\n');
    }

    /// <summary>An opening mark, or the dash before what somebody says, stays with the word behind it.</summary>
    bool MayEndLine(int at)
    {
        int first = at;
        while (first >= 0 && char.IsPunctuation(Text[first]))
            first--;
        if (first == at || first >= 0 && Text[first] is not (' ' or '\n'))
            return true;
        return first >= 0 && Text[first] == ' ' && !IsOpening(Text[first + 1]);
    }

    static bool IsOpening(char c) =>
        char.GetUnicodeCategory(c) is UnicodeCategory.OpenPunctuation or UnicodeCategory.InitialQuotePunctuation;

    // Korean is written with blanks and broken there.
    static bool IsIdeographic(char c) =>
        c is >= '\u2E80' and < '\uA000' or >= '\uF900' and < '\uFB00' or >= '\uFF00' and < '\uFF61';
}
