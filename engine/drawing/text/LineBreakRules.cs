namespace Korvo.Engine;

using System.Globalization;

/// <summary>Decides where a text can be wrapped.</summary>
internal static class LineBreakRules
{
    // Characters that must not start or end a line in scripts without spaces, such as Chinese.
    const string ForbiddenAtLineStart = "。，、！？：；）」』】〉》”’…・ー々％,.!?:;)]}%";
    const string ForbiddenAtLineEnd = "（「『【〈《“‘([{";

    /// <param name="at">The index of a character, but not of the first one.</param>
    public static bool CanBreakBefore(string text, int at)
    {
        char before = text[at - 1];
        char next = text[at];
        if (next == ' ')
            return false;
        if (before == ' ')
            return CanBeginLine(text, at) && CanEndLine(text, at - 2);
        if (before == '\u200B') // A place to wrap a long word.
            return true;
        if (before is '-' or '–' or '—')
            return at > 1 && char.IsLetter(text[at - 2]) && char.IsLetter(next);
        return (IsIdeographic(before) || IsIdeographic(next))
            && !ForbiddenAtLineStart.Contains(next)
            && !ForbiddenAtLineEnd.Contains(before);
    }

    /// <summary>
    /// False for a dash or closing punctuation with spaces around it, which stays with the word before it.
    /// </summary>
    static bool CanBeginLine(string text, int at)
    {
        if (IsOpeningPunctuation(text[at]))
            return true;
        while (at < text.Length && char.IsPunctuation(text[at]))
            at++;
        return at < text.Length && text[at] is not (' ' or '\n');
    }

    /// <summary>
    /// False for an opening bracket or quotation mark, or a dash before direct speech, which stay with the word after
    /// them.
    /// </summary>
    static bool CanEndLine(string text, int at)
    {
        int before = at;
        while (before >= 0 && char.IsPunctuation(text[before]))
            before--;

        bool isWord = before == at || before >= 0 && text[before] is not (' ' or '\n'); // "word" or "word!"
        if (isWord)
            return true;

        bool beginsText = before < 0 || text[before] == '\n'; // "– Hello"
        return !beginsText && !IsOpeningPunctuation(text[before + 1]);
    }

    static bool IsOpeningPunctuation(char c) =>
        char.GetUnicodeCategory(c) is UnicodeCategory.OpenPunctuation or UnicodeCategory.InitialQuotePunctuation;

    // Chinese and Japanese characters, between which a line can end. Korean has spaces for that.
    static bool IsIdeographic(char c) =>
        c is >= '\u2E80' and < '\uA000' or >= '\uF900' and < '\uFB00' or >= '\uFF00' and < '\uFF61';
}
