namespace Korvo.Protocol;

using System.Globalization;
using System.Text;

/// <summary>What a message of the chat may hold. Whatever a player writes becomes one harmless line.</summary>
public static class ChatText
{
    /// <summary>The most characters, as people count them.</summary>
    public const int Longest = 250;

    /// <summary>A single character can be put together from many; on average it may take so much room.</summary>
    const int UnitsEach = 4;

    /// <summary>More accents than this on one letter only paint over the lines around.</summary>
    const int MostAccents = 3;

    /// <summary>Joins the parts of an emoji, such as a family's.</summary>
    const char Joiner = '\u200D';

    /// <summary>Says that a sign is an emoji.</summary>
    const char Coloured = '\uFE0F';

    public static bool Fits(string text, int longest = Longest) =>
        text.Length <= longest * UnitsEach && new StringInfo(text).LengthInTextElements <= longest;

    /// <summary>
    /// What a player has written, but without line breaks, marks that turn the direction of the text around, towers of
    /// accents, and letters that nobody sees.
    /// </summary>
    public static string Clean(string text)
    {
        var clean = new StringBuilder();
        var accents = 0;
        foreach (var rune in (text ?? "").EnumerateRunes())
        {
            var kind = Rune.GetUnicodeCategory(rune);
            accents = kind is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark ? accents + 1 : 0;
            // Half a character is read as the replacement character.
            if (accents > MostAccents || kind == UnicodeCategory.Format && rune.Value != Joiner || IsUnseen(rune, kind))
                continue;
            if (!Rune.IsWhiteSpace(rune) && !Rune.IsControl(rune))
                clean.Append(rune.ToString());
            else if (clean.Length > 0 && clean[^1] != ' ')
                clean.Append(' ');
        }
        return clean.ToString().Trim(' ', Joiner);
    }

    /// <summary>
    /// What names have in common that differ in their case only, or in what nobody sees. <see cref="Lookalikes"/> finds
    /// those that are written otherwise and look the same. The Turkish i without a dot and the capital one with it have no
    /// other case that all languages agree on.
    /// </summary>
    public static string Folded(string text) =>
        Visible(text).Normalize().ToLowerInvariant().Replace('ı', 'i').Replace('İ', 'i');

    internal static string Visible(string text) => Clean(text).Replace($"{Joiner}", "").Replace($"{Coloured}", "");

    /// <summary>
    /// Blanks that count as letters or signs, marks without ink, and what is no character or means something else in
    /// every font.
    /// </summary>
    static bool IsUnseen(Rune rune, UnicodeCategory kind)
    {
        if (kind == UnicodeCategory.PrivateUse || rune == Rune.ReplacementChar)
            return true;
        foreach (var (first, last) in Inkless)
            if (rune.Value >= first && rune.Value <= last)
                return true;
        return false;
    }

    static readonly (int First, int Last)[] Inkless =
    [
        (0x34F, 0x34F), // joins accents
        (0x115F, 0x1160), // stand for missing parts of a Korean syllable, as do the next two of them
        (0x3164, 0x3164),
        (0xFFA0, 0xFFA0),
        (0x17B4, 0x17B5), // vowels that are not written
        (0x180B, 0x180F), // choose between forms of a letter
        (0xFE00, Coloured - 1),
        (0xE0100, 0xE01EF),
        (0x2800, 0x2800), // a sign of the blind without a dot
        (0xFFFE, 0xFFFE), // no character
    ];
}
