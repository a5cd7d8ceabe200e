namespace Korvo.Engine;

using System.Globalization;

/// <summary>A line of text that the player can write. What shows it reads <see cref="Text"/> and <see cref="Caret"/>.</summary>
public sealed class TextField : Selectable, IPointerClick, IKeyboard
{
    string _text = "";
    int _caret;

    public event Action<string> Changed;
    /// <summary>Enter was pressed.</summary>
    public event Action<string> Submitted;
    /// <summary>The field has lost the keyboard, for whatever reason.</summary>
    public event Action<string> Ended;
    /// <summary>Text, caret or focus look different now.</summary>
    public event Action LooksChanged;

    /// <summary>The most characters, as people count them; 0 for no limit.</summary>
    public int Limit { get; set; }
    /// <summary>Says which characters may be written; null for all.</summary>
    public Predicate<string> Allows { get; set; }
    public bool IsFocused { get; private set; }
    /// <summary>Before which character the next one goes.</summary>
    public int Caret
    {
        get => _caret;
        set
        {
            _caret = Math.Clamp(value, 0, _text.Length);
            LooksChanged?.Invoke();
        }
    }

    public string Text
    {
        get => _text;
        set
        {
            value = Cut(value ?? "");
            if (_text == value) return;
            _text = value;
            Caret = _caret;
            Changed?.Invoke(value);
        }
    }

    string Cut(string text)
    {
        if (Limit <= 0) return text;
        var starts = StringInfo.ParseCombiningCharacters(text);
        return starts.Length > Limit ? text[..starts[Limit]] : text;
    }

    public void Focus()
    {
        if (IsInteractable) UiEvents.Select(Object);
    }

    public void OnPointerClick(PointerEvent e) => Focus();

    public void OnSelected(bool on)
    {
        IsChosen = IsFocused = on;
        Caret = _text.Length;
        if (!on) Ended?.Invoke(_text);
    }

    public void OnText(string text)
    {
        int room = Limit > 0 ? Limit - Characters(_text).Count() : int.MaxValue;
        text = string.Concat(Characters(text).Where(c => !char.IsControl(c, 0) && (Allows == null || Allows(c))).Take(room));
        if (text.Length == 0) return;
        int after = Caret + text.Length;
        Text = _text.Insert(Caret, text);
        Caret = after;
    }

    static IEnumerable<string> Characters(string text)
    {
        for (var e = StringInfo.GetTextElementEnumerator(text); e.MoveNext();) yield return e.GetTextElement();
    }

    public void OnKey(Key key)
    {
        switch (key)
        {
            case Key.Left: Caret = Before(); break;
            case Key.Right: Caret = After(); break;
            case Key.Home: Caret = 0; break;
            case Key.End: Caret = _text.Length; break;
            case Key.Backspace when Caret > 0: Remove(Before(), Caret); break;
            case Key.Delete when Caret < _text.Length: Remove(Caret, After()); break;
            case Key.V when Device.KeyHeld(Key.Control): OnText(Device.Clipboard); break;
            case Key.C when Device.KeyHeld(Key.Control): Device.Clipboard = _text; break;
            case Key.Enter: Submitted?.Invoke(_text); break;
        }
    }

    int Before() => Caret == 0 ? 0 : StringInfo.ParseCombiningCharacters(_text).Last(at => at < Caret);
    int After() => Caret >= _text.Length ? _text.Length : Caret + StringInfo.GetNextTextElementLength(_text, Caret);

    void Remove(int from, int to)
    {
        Caret = from;
        Text = _text.Remove(from, to - from);
    }

    protected override void OnDisabled()
    {
        if (IsFocused) UiEvents.Select(null);
        base.OnDisabled();
    }
}
