namespace Korvo.Engine;

using System.Globalization;

/// <summary>
/// Lets Hebrew and Arabic, which players write though the game does not speak them, run from right to left, also among
/// other words and numbers: the part of the Unicode Bidirectional Algorithm that needs no marks in the text.
/// </summary>
internal static class ReadingOrder
{
    enum Kind
    {
        Neutral,
        Left,
        Right,
        Number,
    }

    /// <summary>For each character how deep it is nested: odd ones run to the left. Null if nothing does.</summary>
    public static byte[] LevelsOf(string text)
    {
        if (
            !text.AsSpan().ContainsAnyInRange('\u0590', '\u08FF')
            && !text.AsSpan().ContainsAnyInRange('\uFB1D', '\uFEFC')
        )
            return null;
        var kinds = new Kind[text.Length];
        for (int i = 0; i < kinds.Length; i++)
            kinds[i] = KindAt(text, i, i > 0 ? kinds[i - 1] : Kind.Neutral);
        if (!kinds.Contains(Kind.Right))
            return null;

        // The first letter says how the whole is read.
        bool isRight = kinds.First(kind => kind is Kind.Left or Kind.Right) == Kind.Right,
            wasRight = isRight;
        byte ground = (byte)(isRight ? 1 : 0),
            word = (byte)(isRight ? 2 : 0);
        var levels = new byte[text.Length];
        for (int i = 0, end; i < levels.Length; i = end)
        {
            for (end = i + 1; end < levels.Length && kinds[end] == kinds[i]; )
                end++;
            bool isNextRight =
                end == levels.Length ? isRight : kinds[end] == Kind.Right || kinds[end] == Kind.Number && wasRight;
            byte level = kinds[i] switch
            {
                Kind.Right => 1,
                Kind.Left => word,
                Kind.Number => wasRight ? (byte)2 : word,
                // What stands between two words of one direction goes with them.
                _ => wasRight != isNextRight ? ground
                : wasRight ? (byte)1
                : word,
            };
            levels.AsSpan(i, end - i).Fill(level);
            if (kinds[i] is Kind.Left or Kind.Right)
                wasRight = kinds[i] == Kind.Right;
        }
        return levels;
    }

    static Kind KindAt(string text, int i, Kind before) =>
        text[i] switch
        {
            >= '\u0660' and <= '\u0669' or >= '\u06F0' and <= '\u06F9' or >= '0' and <= '9' => Kind.Number,
            '.' or ',' or ':' or '/' when before == Kind.Number && i + 1 < text.Length && char.IsDigit(text[i + 1]) =>
                Kind.Number,
            var c
                when char.IsLowSurrogate(c)
                    || char.GetUnicodeCategory(c) is UnicodeCategory.NonSpacingMark or UnicodeCategory.Format => before,
            >= '\u0590' and <= '\u08FF' or >= '\uFB1D' and <= '\uFDFF' or >= '\uFE70' and <= '\uFEFC' => Kind.Right,
            var c => char.IsLetter(c) ? Kind.Left : Kind.Neutral,
        };

    /// <summary>Puts the glyphs of one line, which stand as they are read, as they are seen from the left.</summary>
    public static void Arrange(List<Glyph> line, List<ShapedText.Run> runs)
    {
        for (int level = 2; level > 0; level--)
        for (int i = 0, end; i < line.Count; i = end + 1)
        {
            for (end = i; end < line.Count && runs[line[end].Run].Level >= level; )
                end++;
            line.Reverse(i, end - i);
        }
    }
}
