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
        bool isTextRight = kinds.First(kind => kind is Kind.Left or Kind.Right) == Kind.Right;
        byte textLevel = (byte)(isTextRight ? 1 : 0);
        byte leftLevel = (byte)(isTextRight ? 2 : 0);
        bool wasRight = isTextRight;
        var levels = new byte[text.Length];
        int start = 0;
        while (start < levels.Length)
        {
            var kind = kinds[start];
            int end = start + 1;
            while (end < levels.Length && kinds[end] == kind)
                end++;

            bool isNextRight = isTextRight;
            if (end < levels.Length)
                isNextRight = kinds[end] == Kind.Right || kinds[end] == Kind.Number && wasRight;
            byte level = kind switch
            {
                Kind.Right => 1,
                Kind.Left => leftLevel,
                Kind.Number when wasRight => 2,
                Kind.Number => leftLevel,
                // Spaces and marks between two words of the same direction get that direction too.
                _ when wasRight != isNextRight => textLevel,
                _ when wasRight => 1,
                _ => leftLevel,
            };
            levels.AsSpan(start, end - start).Fill(level);

            if (kind is Kind.Left or Kind.Right)
                wasRight = kind == Kind.Right;
            start = end;
        }
        return levels;
    }

    static Kind ClassifyCharacter(string text, int i, Kind previous)
    {
        char c = text[i];
        bool isArabicDigit = c is >= '\u0660' and <= '\u0669' or >= '\u06F0' and <= '\u06F9';
        if (char.IsAsciiDigit(c) || isArabicDigit)
            return Kind.Number;

        bool isBetweenDigits = previous == Kind.Number && i + 1 < text.Length && char.IsDigit(text[i + 1]);
        bool isSeparator = c is '.' or ',' or ':' or '/';
        if (isSeparator && isBetweenDigits)
            return Kind.Number;

        bool isMark = char.GetUnicodeCategory(c) is UnicodeCategory.NonSpacingMark or UnicodeCategory.Format;
        if (isMark || char.IsLowSurrogate(c))
            return previous;

        bool isRightToLeft =
            c is >= '\u0590' and <= '\u08FF' or >= '\uFB1D' and <= '\uFDFF' or >= '\uFE70' and <= '\uFEFC';
        if (isRightToLeft)
            return Kind.Right;
        return char.IsLetter(c) ? Kind.Left : Kind.Neutral;
    }

    /// <summary>
    /// Reorders the glyphs of a line: from the order in which they are read to that in which they are drawn.
    /// </summary>
    public static void ReorderGlyphs(List<Glyph> line, List<ShapedText.Run> runs)
    {
        // Reverses each part of at least this level. A part of level 2 is reversed twice, so it keeps its order.
        const int maxLevel = 2; // The highest that ComputeLevels returns.
        for (int level = maxLevel; level > 0; level--)
        {
            int start = 0;
            while (start < line.Count)
            {
                int end = start;
                while (end < line.Count && runs[line[end].Run].Level >= level)
                    end++;
                line.Reverse(start, end - start);
                start = end + 1;
            }
        }
    }
}
