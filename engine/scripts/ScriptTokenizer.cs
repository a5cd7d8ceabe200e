namespace Korvo.Engine;

/// <summary>Splits the text of a step into names, words, marks and quoted texts.</summary>
sealed class ScriptTokenizer(string text, int firstLine)
{
    const string Marks = "()[]\"";

    int _at;

    /// <summary>The number of the current line. The text of a step can have several lines.</summary>
    public int Line => firstLine + text.AsSpan(0, _at).Count('\n');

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

    /// <summary>Reads a name that is directly followed by the mark. Returns null if there is none.</summary>
    public string TryReadNameBefore(char mark)
    {
        if (IsAtEnd)
            return null;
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
        int from = _at;
        _at = text.IndexOf('"', from) + 1;
        if (_at > 0)
            return text[from..(_at - 1)];
        _at = text.Length;
        throw new FormatException("A quotation mark is not closed.");
    }

    public string ReadWord()
    {
        int from = IsAtEnd ? throw new FormatException("The end of the step is missing.") : _at;
        while (_at < text.Length && !char.IsWhiteSpace(text[_at]) && !Marks.Contains(text[_at]))
            _at++;
        return _at > from ? text[from.._at] : throw new FormatException($"Unexpected \"{text[_at]}\".");
    }

    void SkipWhitespace()
    {
        while (_at < text.Length && char.IsWhiteSpace(text[_at]))
            _at++;
    }
}
