namespace Korvo.Engine;

using System.Globalization;

/// <summary>
/// A line of text that the player can edit. Another component draws it, from <see cref="Text"/>, <see cref="Caret"/>
/// and <see cref="Selection"/>.
/// </summary>
public sealed class TextField : Selectable, IPointerClick, IKeyboard
{
    string _text = "";
    int _caret;
    int _anchor;

    /// <summary>Raised when the text has changed. While the player types, the caret moves only after this.</summary>
    public event Action<string> Changed;

    /// <summary>Raised when Enter is pressed.</summary>
    public event Action<string> Submitted;

    /// <summary>Raised when the field has lost the focus, unless it was disabled.</summary>
    [Authored("ended")]
    public event Action<string> FocusLost;

    /// <summary>Raised when the up (-1) or down (1) key is pressed.</summary>
    public event Action<int> LineStepped;

    /// <summary>Raised when the text, the caret, the selection or the focus must be drawn again.</summary>
    public event Action AppearanceChanged;

    /// <summary>The maximum number of characters, or 0 for no limit. An emoji counts as one character.</summary>
    public int Limit { get; set; }

    /// <summary>Whether a character is allowed. If null, all are.</summary>
    public Predicate<string> Allows { get; set; }
    public bool IsFocused { get; private set; }

    /// <summary>The index at which the next character is inserted. Setting it clears the selection.</summary>
    public int Caret
    {
        get => _caret;
        set => Select(value, value);
    }

    /// <summary>The end of the selection that is opposite the caret.</summary>
    public int Anchor => _anchor;
    public (int From, int To) Selection => (Math.Min(_anchor, _caret), Math.Max(_anchor, _caret));
    public string SelectedText => _text[Selection.From..Selection.To];

    public void Select(int anchor, int caret)
    {
        _anchor = Math.Clamp(anchor, 0, _text.Length);
        _caret = Math.Clamp(caret, 0, _text.Length);
        AppearanceChanged?.Invoke();
    }

    /// <summary>Selects the word, or the gap between words, at this index.</summary>
    public void SelectWord(int index)
    {
        if (_text.Length == 0)
            return;

        index = Math.Clamp(index, 0, _text.Length - 1);
        bool isGap = IsWordSeparator(index);
        int from = index;
        int to = index;
        while (from > 0 && IsWordSeparator(from - 1) == isGap)
            from--;
        while (to < _text.Length && IsWordSeparator(to) == isGap)
            to++;
        Select(from, to);
    }

    bool IsWordSeparator(int index) => char.IsWhiteSpace(_text[index]) || char.IsPunctuation(_text[index]);

    public string Text
    {
        get => _text;
        set
        {
            value = LimitLength(value ?? "");
            if (_text == value)
                return;
            _text = value;
            Caret = _caret; // Keeps the caret within the new text.
            Changed?.Invoke(value);
        }
    }

    string LimitLength(string text)
    {
        if (Limit <= 0)
            return text;
        var characterStarts = StringInfo.ParseCombiningCharacters(text);
        return characterStarts.Length > Limit ? text[..characterStarts[Limit]] : text;
    }

    public void Focus()
    {
        if (IsInteractable)
            UiInput.SetFocus(Object);
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        Focus();
    }

    /// <summary>Handles the click, so that the objects around the field do not receive it.</summary>
    public void OnPointerClick(PointerEvent e) => Focus();

    public void OnFocusChanged(bool isFocused)
    {
        IsFocused = isFocused;
        IsChosen = isFocused; // Changes how the field is drawn.
        Caret = _text.Length; // Also clears the selection.
        if (!isFocused)
            FocusLost?.Invoke(_text);
    }

    /// <summary>Replaces the selection. Characters that are not allowed or exceed the limit are left out.</summary>
    public void OnText(string text)
    {
        int freeLength = int.MaxValue;
        if (Limit > 0)
            freeLength = Limit - CountCharacters(_text) + CountCharacters(SelectedText);

        var allowed = GetTextElements(text)
            .Where(character => !char.IsControl(character, index: 0) && (Allows == null || Allows(character)));
        text = string.Concat(allowed.Take(freeLength));
        if (text.Length > 0)
            ReplaceSelection(text);
    }

    static int CountCharacters(string text) => StringInfo.ParseCombiningCharacters(text).Length;

    static IEnumerable<string> GetTextElements(string text)
    {
        for (var e = StringInfo.GetTextElementEnumerator(text); e.MoveNext(); )
            yield return e.GetTextElement();
    }

    public void OnKey(Key key)
    {
        bool withControl = UiInput.Modifiers.HasFlag(Modifiers.Control);
        bool extendsSelection = UiInput.Modifiers.HasFlag(Modifiers.Shift);
        bool hasSelection = _anchor != _caret;
        void MoveCaret(int to) => Select(extendsSelection ? _anchor : to, to);

        // In a text that runs from right to left, the next character is on the left.
        if (key is Key.Left or Key.Right && BidiAlgorithm.IsRightToLeft(_text))
            key = key == Key.Left ? Key.Right : Key.Left;

        switch (key)
        {
            case Key.Left:
                MoveCaret(hasSelection && !extendsSelection ? Selection.From : GetIndexBeforeCaret(withControl));
                break;
            case Key.Right:
                MoveCaret(hasSelection && !extendsSelection ? Selection.To : GetIndexAfterCaret(withControl));
                break;
            case Key.Up or Key.Down:
                LineStepped?.Invoke(key == Key.Up ? -1 : 1);
                break;
            case Key.Home:
                MoveCaret(0);
                break;
            case Key.End:
                MoveCaret(_text.Length);
                break;
            case Key.Backspace or Key.Delete:
                // Without a selection, selects the character or the word that will be deleted.
                if (!hasSelection)
                    _anchor = key == Key.Backspace ? GetIndexBeforeCaret(withControl) : GetIndexAfterCaret(withControl);
                ReplaceSelection("");
                break;
            case Key.A when withControl:
                Select(0, _text.Length);
                break;
            case Key.C or Key.X when withControl && hasSelection:
                Device.Clipboard = SelectedText;
                if (key == Key.X)
                    ReplaceSelection("");
                break;
            // Line breaks and tabs become spaces, so that words from several lines or table cells stay apart.
            case Key.V when withControl:
                OnText(Device.Clipboard.TrimEnd('\r', '\n').ReplaceLineEndings(" ").Replace('\t', ' '));
                break;
            case Key.Enter:
                Submitted?.Invoke(_text);
                break;
        }
    }

    int GetIndexBeforeCaret(bool wholeWord)
    {
        int at = _caret;
        if (!wholeWord)
            return at == 0 ? 0 : StringInfo.ParseCombiningCharacters(_text).Last(start => start < at);
        while (at > 0 && IsWordSeparator(at - 1))
            at--;
        while (at > 0 && !IsWordSeparator(at - 1))
            at--;
        return at;
    }

    int GetIndexAfterCaret(bool wholeWord)
    {
        int at = _caret;
        if (!wholeWord)
            return at + StringInfo.GetNextTextElementLength(_text, at);
        while (at < _text.Length && IsWordSeparator(at))
            at++;
        while (at < _text.Length && !IsWordSeparator(at))
            at++;
        return at;
    }

    void ReplaceSelection(string text)
    {
        var (from, to) = Selection;
        Text = _text[..from] + text + _text[to..];
        Caret = from + text.Length;
    }

    protected override void OnDisabled()
    {
        if (IsFocused)
            UiInput.SetFocus(null);
        // Resets the focus here, because a disabled component does not receive OnFocusChanged(false).
        IsFocused = false;
        IsChosen = false;
        base.OnDisabled();
    }
}
