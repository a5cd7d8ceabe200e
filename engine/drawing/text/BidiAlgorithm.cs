namespace Korvo.Engine;

using System.Globalization;

/// <summary>
/// Orders texts that contain Hebrew or Arabic, which run from right to left. The game is not translated into these
/// languages, but players write in them. Implements the Unicode Bidirectional Algorithm, except for its control
/// characters, its rule for brackets, and its paragraphs: the first letter decides for the whole text.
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

    /// <summary>Belong to a number that they stand next to.</summary>
    const string NumberSigns = "%‰°#$€£¥₪₩₽";

    /// <summary>
    /// The embedding level of each character. Odd levels run from right to left. Null if the whole text runs from left
    /// to right.
    /// </summary>
    public static byte[] ComputeLevels(string text)
    {
        // Nearly all texts end here, without a closer look.
        var letters = text.AsSpan();
        if (!letters.ContainsAnyInRange('\u0590', '\u08FF') && !letters.ContainsAnyInRange('\uFB1D', '\uFEFC'))
            return null;

        var kinds = ClassifyCharacters(text);
        if (!kinds.Contains(Kind.Right))
            return null;

        bool isTextRight = IsRightToLeft(text);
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
            if (end < levels.Length) // For the text around it, a number has the direction of the word before it.
                isNextRight = kinds[end] == Kind.Right || kinds[end] == Kind.Number && wasRight;
            byte level = kind switch
            {
                Kind.Right => 1,
                Kind.Left => leftLevel,
                Kind.Number when wasRight => 2, // Its digits always run from left to right.
                Kind.Number => leftLevel,
                // Spaces and marks get the direction of the words around them or, if these differ, that of the text.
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

    /// <summary>Whether the text as a whole runs from right to left. Its first letter defines that.</summary>
    public static bool IsRightToLeft(string text) =>
        ClassifyCharacters(text).FirstOrDefault(kind => kind is Kind.Left or Kind.Right) == Kind.Right;

    static Kind[] ClassifyCharacters(string text)
    {
        var kinds = new Kind[text.Length];
        for (int i = 0; i < kinds.Length; i++)
            kinds[i] = ClassifyCharacter(text, i, i > 0 ? kinds[i - 1] : Kind.Neutral);
        return kinds;
    }

    static Kind ClassifyCharacter(string text, int i, Kind previous)
    {
        char c = text[i];
        bool isArabicDigit = c is >= '\u0660' and <= '\u0669' or >= '\u06F0' and <= '\u06F9';
        if (char.IsAsciiDigit(c) || isArabicDigit)
            return Kind.Number;

        bool isBetweenDigits = i > 0 && i + 1 < text.Length && char.IsDigit(text[i - 1]) && char.IsDigit(text[i + 1]);
        if (isBetweenDigits && c is '.' or ',' or ':' or '/' or '\u00A0' or '\u202F')
            return Kind.Number;

        bool isSignInNumber = isBetweenDigits && c is '+' or '-';
        bool isSignBesideNumber = NumberSigns.Contains(c) && IsNextToNumber(text, i, previous);
        if ((isSignInNumber || isSignBesideNumber) && !IsAfterArabicLetter(text, i))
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

    static bool IsNextToNumber(string text, int sign, Kind previous)
    {
        var next = text.AsSpan(sign).TrimStart(NumberSigns);
        return previous == Kind.Number || next.Length > 0 && char.IsDigit(next[0]);
    }

    /// <summary>In Arabic, signs do not belong to the number: the percent sign is on its left.</summary>
    static bool IsAfterArabicLetter(string text, int i) =>
        text[..i].LastOrDefault(char.IsLetter) is >= '\u0600' and <= '\u08FF' or >= '\uFB50' and <= '\uFEFC';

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
