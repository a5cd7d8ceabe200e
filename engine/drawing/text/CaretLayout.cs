namespace Korvo.Engine;

/// <summary>
/// The positions of the caret and of the selection in a text that is wrapped at a width. All lengths are in ems, from
/// the left end of a line.
/// </summary>
internal sealed class CaretLayout
{
    readonly ShapedText _text;
    readonly List<ShapedText.Line> _lines = [];

    public CaretLayout(ShapedText text, float width)
    {
        _text = text;
        text.BreakLines(width, _lines);
    }

    /// <summary>The position of the caret before a character.</summary>
    public (float X, int Line) GetPosition(int character)
    {
        int line = _lines.Count - 1; // Even an empty text has one line.
        while (line > 0 && GetCharacter(_lines[line].First) > character)
            line--;
        return (GetX(character, _lines[line], GetGlyphs(_lines[line])), line);
    }

    /// <summary>
    /// The caret stands behind the previous character or, at the start of a line, before the first one. In words from
    /// right to left, "behind" means on the left.
    /// </summary>
    float GetX(int character, ShapedText.Line line, List<Glyph> glyphsLeftToRight)
    {
        if (line.First == line.End)
            return 0;

        int next = line.First;
        while (next < line.End && _text.Glyphs[next].Cluster < character)
            next++;

        bool isLineStart = next == line.First;
        var glyph = _text.Glyphs[isLineStart ? next : next - 1];
        bool isRightToLeft = _text.Runs[glyph.Run].Level % 2 == 1;
        bool isOnTheRight = isLineStart == isRightToLeft;

        // An emoji that no font has is drawn as several equal boxes, and the caret does not stand between them.
        int end = isOnTheRight ? glyphsLeftToRight.LastIndexOf(glyph) + 1 : glyphsLeftToRight.IndexOf(glyph);
        float x = 0;
        for (int i = 0; i < end; i++)
            x += glyphsLeftToRight[i].Advance;
        return x;
    }

    /// <summary>
    /// The character before which the caret is closest to a position in a line. Above the first line, this is the start
    /// of the text; below the last line, its end.
    /// </summary>
    public int FindCharacter(float x, int line)
    {
        if (line < 0)
            return 0;
        if (line >= _lines.Count)
            return _text.Text.Length;

        // The position after the last glyph of a wrapped line, usually a space, belongs to the next line.
        var (first, end, _) = _lines[line];
        int last = _text.IsWrapped(_lines[line]) ? end - 1 : end;

        var glyphs = GetGlyphs(_lines[line]);
        return Enumerable
            .Range(first, last - first + 1)
            .Select(GetCharacter)
            .MinBy(character => Math.Abs(GetX(character, _lines[line], glyphs) - x));
    }

    /// <summary>
    /// The areas that a part of the text covers. A line has several if it contains words in both directions.
    /// </summary>
    public List<(int Line, float Left, float Right)> GetAreas(int from, int to)
    {
        var areas = new List<(int Line, float Left, float Right)>();
        for (int line = 0; line < _lines.Count; line++)
        {
            float x = 0;
            bool continuesArea = false;
            foreach (var glyph in GetGlyphs(_lines[line]))
            {
                float right = x + glyph.Advance;
                bool isInside = glyph.Cluster >= from && glyph.Cluster < to;
                if (isInside && continuesArea)
                    areas[^1] = areas[^1] with { Right = right };
                else if (isInside)
                    areas.Add((line, x, right));
                continuesArea = isInside;
                x = right;
            }
        }
        return areas;
    }

    List<Glyph> GetGlyphs(ShapedText.Line line) => _text.GetGlyphsLeftToRight(line, keepSpaces: true);

    int GetCharacter(int glyph) => glyph < _text.Glyphs.Count ? _text.Glyphs[glyph].Cluster : _text.Text.Length;
}
