namespace Korvo.Engine;

using System.Globalization;

/// <summary>
/// Orders texts that contain Hebrew or Arabic, which run from right to left. The game is not translated into these
/// languages, but players write in them. Implements the Unicode Bidirectional Algorithm without its control characters.
/// </summary>
internal static class BidiAlgorithm
{
    enum Kind
    {
        Neutral,
        Left,
        Right,
        Number,
    }

    /// <summary>
    /// The embedding level of each character. Odd levels run from right to left. Null if the whole text runs from left
    /// to right.
    /// </summary>
    public static byte[] ComputeLevels(string text)
    {
        var letters = text.AsSpan();
        if (!letters.ContainsAnyInRange('\u0590', '\u08FF') && !letters.ContainsAnyInRange('\uFB1D', '\uFEFC'))
            return null;
        var kinds = new Kind[text.Length];
        for (int i = 0; i < kinds.Length; i++)
            kinds[i] = ClassifyCharacter(text, i, i > 0 ? kinds[i - 1] : Kind.Neutral);
        if (!kinds.Contains(Kind.Right))
            return null;

        // The first letter defines the direction of the whole text.
        bool isRight = kinds.First(kind => kind is Kind.Left or Kind.Right) == Kind.Right;
        byte ground = (byte)(isRight ? 1 : 0);
        byte leftWord = (byte)(isRight ? 2 : 0);
        bool wasRight = isRight;
        var levels = new byte[text.Length];
        for (int i = 0, end; i < levels.Length; i = end)
        {
            end = i + 1;
            while (end < levels.Length && kinds[end] == kinds[i])
                end++;
            bool isNextRight =
                end == levels.Length ? isRight : kinds[end] == Kind.Right || kinds[end] == Kind.Number && wasRight;
            byte level = kinds[i] switch
            {
                Kind.Right => 1,
                Kind.Left => leftWord,
                Kind.Number when wasRight => 2,
                Kind.Number => leftWord,
                // Spaces and marks between two words of the same direction get that direction too.
                _ when wasRight != isNextRight => ground,
                _ when wasRight => 1,
                _ => leftWord,
            };
            levels.AsSpan(i, end - i).Fill(level);
            if (kinds[i] is Kind.Left or Kind.Right)
                wasRight = kinds[i] == Kind.Right;
        }
        return levels;
    }

    static Kind ClassifyCharacter(string text, int i, Kind previous)
    {
        char c = text[i];
        if (c is >= '0' and <= '9' or >= '\u0660' and <= '\u0669' or >= '\u06F0' and <= '\u06F9')
            return Kind.Number;
        bool isInNumber = previous == Kind.Number && i + 1 < text.Length && char.IsDigit(text[i + 1]);
        if (isInNumber && c is '.' or ',' or ':' or '/')
            return Kind.Number;
        bool isMark = char.GetUnicodeCategory(c) is UnicodeCategory.NonSpacingMark or UnicodeCategory.Format;
        if (isMark || char.IsLowSurrogate(c))
            return previous;
        if (c is >= '\u0590' and <= '\u08FF' or >= '\uFB1D' and <= '\uFDFF' or >= '\uFE70' and <= '\uFEFC')
            return Kind.Right;
        return char.IsLetter(c) ? Kind.Left : Kind.Neutral;
    }

    /// <summary>
    /// Reorders the glyphs of a line: from the order in which they are read to that in which they are drawn.
    /// </summary>
    public static void ReorderGlyphs(List<Glyph> line, List<ShapedText.Run> runs)
    {
        for (int level = 2; level > 0; level--)
        for (int i = 0, end; i < line.Count; i = end + 1)
        {
            end = i;
            while (end < line.Count && runs[line[end].Run].Level >= level)
                end++;
            line.Reverse(i, end - i);
        }
    }
}
