namespace Korvo.Protocol;

using System.Globalization;
using System.Text;

/// <summary>Checks and cleans texts that players write. Each becomes one line that cannot disturb others.</summary>
public static class ChatText
{
    /// <summary>The maximum length of a message in visible characters.</summary>
    public const int MaxLength = 250;

    /// <summary>The maximum number of UTF-16 units per visible character, on average over the whole text.</summary>
    const int MaxUnitsPerCharacter = 4;

    /// <summary>The maximum number of accents on a letter. More would cover the lines above and below.</summary>
    const int MaxAccents = 3;

    /// <summary>The zero-width joiner, which connects the parts of an emoji.</summary>
    const char ZeroWidthJoiner = '\u200D';

    /// <summary>The variation selector that turns a symbol into an emoji.</summary>
    const char EmojiSelector = '\uFE0F';

    public static bool IsShortEnough(string text, int maxLength = MaxLength) =>
        text.Length <= maxLength * MaxUnitsPerCharacter && new StringInfo(text).LengthInTextElements <= maxLength;

    /// <summary>Removes line breaks, direction marks, surplus accents and invisible characters from a text.</summary>
    public static string Clean(string text)
    {
        var clean = new StringBuilder();
        var accents = 0;
        foreach (var rune in (text ?? "").EnumerateRunes())
        {
            var kind = Rune.GetUnicodeCategory(rune);
            accents = kind is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark ? accents + 1 : 0;
            // Half of a surrogate pair is read as the replacement character, which is removed as invisible.
            if (
                accents > MaxAccents
                || kind == UnicodeCategory.Format && rune.Value != ZeroWidthJoiner
                || IsInvisible(rune, kind)
            )
                continue;
            if (!Rune.IsWhiteSpace(rune) && !Rune.IsControl(rune))
                clean.Append(rune.ToString());
            else if (clean.Length > 0 && clean[^1] != ' ')
                clean.Append(' ');
        }
        return clean.ToString().Trim(' ', ZeroWidthJoiner);
    }

    /// <summary>
    /// Returns the same text for names that differ only in case or in invisible characters. It does not detect similar
    /// letters; see <see cref="Lookalikes"/>. The Turkish ı and İ are replaced, because languages disagree about their
    /// other case.
    /// </summary>
    public static string GetComparisonKey(string text) =>
        RemoveInvisible(text).Normalize().ToLowerInvariant().Replace('ı', 'i').Replace('İ', 'i');

    internal static string RemoveInvisible(string text) =>
        Clean(text).Replace($"{ZeroWidthJoiner}", "").Replace($"{EmojiSelector}", "");

    /// <summary>Whether a character is blank, invisible or invalid, or looks different in each font.</summary>
    static bool IsInvisible(Rune rune, UnicodeCategory kind)
    {
        if (kind == UnicodeCategory.PrivateUse || rune == Rune.ReplacementChar)
            return true;
        foreach (var (first, last) in InvisibleRanges)
            if (rune.Value >= first && rune.Value <= last)
                return true;
        return false;
    }

    static readonly (int First, int Last)[] InvisibleRanges =
    [
        (0x34F, 0x34F), // combining grapheme joiner
        (0x115F, 0x1160), // Hangul fillers, like the next two
        (0x3164, 0x3164),
        (0xFFA0, 0xFFA0),
        (0x17B4, 0x17B5), // invisible Khmer vowels
        (0x180B, 0x180F), // variation selectors, like the next two
        (0xFE00, EmojiSelector - 1),
        (0xE0100, 0xE01EF),
        (0x2800, 0x2800), // Braille pattern without dots
        (0xFFFE, 0xFFFE), // not a character
    ];
}
