/*
 * Draws the console and takes what the tester types. Frame calls ShowWindow, which applies Status
 * and, while the window is open, refreshes the log and the suggestions; both are rebuilt only when
 * their inputs change. Typed text goes to Submit, and output comes back through Print into
 * _consoleText, which the next ShowLog displays. Created must have filled _lines and _offers
 * before ShowWindow runs, and ResizeWindow must have set _height.
 */
namespace Korvo.DevTools;

using Korvo.Engine;

/// <summary>The window with the log, the input field and the suggestions. All sizes are in pixels.</summary>
public sealed partial class QAConsole
{
    const float LineHeight = 15.625f;
    const float RowHeight = 30;
    const float InputAreaHeight = 50;
    const float BarWidth = 14;
    const int MaxSuggestions = 31;

    /// <summary>The letters of the console's key on English and Russian keyboards. They close the window.</summary>
    const string ClosingLetters = "`ё";

    [Authored("window")]
    RectTransform _window;

    [Authored("log")]
    RectTransform _log;

    [Authored("line")]
    ContentReference _line;

    [Authored("input")]
    TextField _input;

    [Authored("scroll")]
    Slider _scroll;

    [Authored("suggestions")]
    RectTransform _suggestions;

    [Authored("suggestion")]
    ContentReference _suggestion;

    TemplateInstances _lines;
    TemplateInstances _offers;
    (int Count, int Visible) _shownLines;
    string _offered = "";
    int _maxVisibleStrings = MinLines;
    /// <summary>
    /// Counts back from the end of the log: 0 means that no line is recalled, 1 is the newest.
    /// Submit resets it.
    /// </summary>
    int _stringIndex;
    float _height;
    float _shownScroll;
    bool _isLogChanged;

    public ConsoleStatus Status { get; private set; }

    protected override void Created()
    {
        _lines = new(_line, _log);
        _offers = new(_suggestion, _suggestions);
        _input.Submitted += text =>
        {
            Submit(text);
            Save();
        };
    }

    public void ShowConsole() => Status = ConsoleStatus.Console;

    public void Close() => Status = ConsoleStatus.Off;

    public void SubmitInput() => Submit(_input.Text);

    public void CopyLog() => Device.Clipboard = string.Concat(_consoleText.Select(line => line + Environment.NewLine));

    public void ClearLog()
    {
        _consoleText.Clear();
        _isLogChanged = true;
    }

    public void Print(string text)
    {
        _consoleText.Add(text);
        // One line leaves for each that comes, so lowering max_strings stops the growth but keeps
        // the present length.
        if (_consoleText.Count > _maxStrings)
            _consoleText.RemoveAt(0);
        _scroll.Value = 0;
        _isLogChanged = true;
    }

    /// <summary>
    /// The minimum of 10 lines gives 10 * 15.625 + 50 = 206.25 pixels.
    /// </summary>
    void ResizeWindow() => _height = _maxVisibleStrings * LineHeight + InputAreaHeight;

    void ShowWindow()
    {
        BrowseHistory();
        bool isOpen = Status == ConsoleStatus.Console;
        _window.Object.SetActive(isOpen);
        if (!isOpen)
            return;

        // Cancels the scale of the UI, so that the sizes below count in device pixels.
        _window.LocalScale = new(1 / UiSpace.Scale, 1 / UiSpace.Scale, 1);
        _window.SetSize(new(Device.Width, _height));
        _scroll.Object.Rect.SetSize(new(_height - InputAreaHeight, BarWidth));
        if (!_input.IsFocused)
        {
            _input.Focus();
            if (PlayerInput.WasKeyPressed(Key.Backquote))
                HandleEarlyKeys();
        }
        ShowLog();
        ShowSuggestions();
    }

    /// <summary>Handles the keys that were pressed after the key for the window, in the same frame.</summary>
    void HandleEarlyKeys()
    {
        // The field had no focus when these keys came, so they are passed on by hand. The letter
        // of the opening key is left out, because UpdateWindowStatus would find it in the text and
        // close the window.
        foreach (var e in PlayerInput.Events.SkipWhile(e => e is not { Kind: InputKind.KeyDown, Key: Key.Backquote }))
        {
            if (e.Kind == InputKind.KeyDown)
                _input.OnKey(e.Key);
            else if (e.Kind == InputKind.Text && !ClosingLetters.Contains(e.Text))
                _input.OnText(e.Text);
        }
    }

    void BrowseHistory()
    {
        bool isOlder = PlayerInput.WasKeyReleased(Key.Up) || PlayerInput.WasKeyReleased(Key.PageUp);
        bool isNewer = PlayerInput.WasKeyReleased(Key.Down) || PlayerInput.WasKeyReleased(Key.PageDown);
        if (!isOlder && !isNewer)
            return;

        // Index 0 empties the field only on the way to newer lines, so going back in an empty log
        // keeps the typed text.
        _stringIndex = Math.Clamp(_stringIndex + (isOlder ? 1 : -1), 0, _consoleText.Count);
        if (_stringIndex > 0)
            _input.Text = _consoleText[^_stringIndex];
        else if (!isOlder)
            _input.Text = "";
        _input.Caret = _input.Text.Length;
    }

    void ShowLog()
    {
        // A full log keeps its count when Print adds a line, so the count alone would miss the
        // change; hence _isLogChanged.
        if (!_isLogChanged && _shownScroll == _scroll.Value && _shownLines == (_consoleText.Count, _maxVisibleStrings))
            return;
        _isLogChanged = false;
        _shownScroll = _scroll.Value;
        _shownLines = (_consoleText.Count, _maxVisibleStrings);
        _scroll.Max = Math.Max(0, _consoleText.Count - _maxVisibleStrings + 1);
        int first = Math.Max(0, _consoleText.Count - _maxVisibleStrings - (int)_scroll.Value);
        _lines.Show(
            Math.Min(_maxVisibleStrings, _consoleText.Count - first),
            (i, line) => line.GetComponent<Label>().Text = _consoleText[first + i]
        );
    }

    /// <summary>
    /// Suggests aliases. If the name of an alias contains a "*", the part behind it is only a description.
    /// </summary>
    void ShowSuggestions()
    {
        if (_offered == _input.Text)
            return;
        _offered = _input.Text;
        string word = _offered.Split(' ')[0];
        string[] names =
            _offered == "" ? [] : [.. _aliases.Keys.Where(name => name.Contains(word)).Take(MaxSuggestions)];
        _offers.Show(
            names.Length,
            (i, offer) =>
            {
                // An alias named "win*fast" is offered as "win fast", and a click enters "win".
                offer.GetComponentInChildren<Label>().Text = names[i].Replace('*', ' ');
                offer.Rect.SetSize(new(Device.Width / 2f - 100, RowHeight));
                offer.GetComponent<Button>().Clicked += () =>
                {
                    _input.Text = names[i].Split('*')[0];
                    _input.Caret = _input.Text.Length;
                };
            }
        );
    }
}
