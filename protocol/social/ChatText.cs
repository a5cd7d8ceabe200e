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
    const int Joiner = 0x200D;

    public static bool Fits(string text, int longest = Longest) =>
        text.Length <= longest * UnitsEach && new StringInfo(text).LengthInTextElements <= longest;

    /// <summary>Without line breaks, without marks that turn the direction of the text around, and without towers of accents.</summary>
    public static string Clean(string text)
    {
        var (clean, accents) = (new StringBuilder(), 0);
        foreach (var rune in (text ?? "").EnumerateRunes())
        {
            var kind = Rune.GetUnicodeCategory(rune);
            accents = kind is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark ? accents + 1 : 0;
            // Half a character is read as the replacement character.
            if (accents > MostAccents || kind == UnicodeCategory.Format && rune.Value != Joiner || rune == Rune.ReplacementChar) continue;
            if (!Rune.IsWhiteSpace(rune) && !Rune.IsControl(rune)) clean.Append(rune.ToString());
            else if (clean.Length > 0 && clean[^1] != ' ') clean.Append(' ');
        }
        return clean.ToString().Trim(' ', (char)Joiner);
    }
}
