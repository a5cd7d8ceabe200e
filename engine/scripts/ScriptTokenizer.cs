namespace Korvo.Engine;

/// <summary>Splits the text of a step into names, words, marks and quoted texts.</summary>
sealed class ScriptTokenizer(string text, int firstLine)
{
    const string Marks = "()[]\"";

    int _at;

    /// <summary>The number of the current line. The text of a step can have several lines.</summary>
    public int Line => firstLine + text.AsSpan(0, _at).Count('\n');

    /// <summary>Whether nothing is left but whitespace, which is skipped.</summary>
    public bool IsAtEnd
    {
        get
        {
            SkipWhitespace();
            return _at == text.Length;
        }
    }

    public bool IsNext(char mark) => !IsAtEnd && text[_at] == mark;

    /// <summary>Reads the mark if it comes next. Otherwise returns false.</summary>
    public bool TryRead(char mark)
    {
        if (!IsNext(mark))
            return false;
        _at++;
        return true;
    }

    /// <summary>Reads a "(" that follows the last word without a space.</summary>
    public bool TryReadCallStart() => _at < text.Length && text[_at] == '(' && TryRead('(');

    /// <summary>Reads a name and the mark that directly follows it. Returns null if there is none.</summary>
    public string TryReadNameBefore(char mark)
    {
        SkipWhitespace();
        int end = _at;
        while (end < text.Length && (char.IsLetterOrDigit(text[end]) || text[end] == '_'))
            end++;
        if (end == _at || end == text.Length || text[end] != mark)
            return null;

        string name = text[_at..end];
        _at = end + 1;
        return name;
    }

    /// <summary>Reads a text in quotation marks, which can contain any marks. Returns null if there is none.</summary>
    public string TryReadQuoted()
    {
        if (!TryRead('"'))
            return null;

        int start = _at;
        int end = text.IndexOf('"', start);
        if (end < 0)
        {
            _at = text.Length; // The error is reported for the last line of the step.
            throw new FormatException("A quotation mark is not closed.");
        }
        _at = end + 1;
        return text[start..end];
    }

    public string ReadWord()
    {
        SkipWhitespace();
        if (_at == text.Length)
            throw new FormatException("The end of the step is missing.");

        int start = _at;
        while (_at < text.Length && !char.IsWhiteSpace(text[_at]) && !Marks.Contains(text[_at]))
            _at++;
        if (_at == start)
            throw new FormatException($"Unexpected \"{text[_at]}\".");
        return text[start.._at];
    }

    void SkipWhitespace()
    {
        while (_at < text.Length && char.IsWhiteSpace(text[_at]))
            _at++;
    }
}
