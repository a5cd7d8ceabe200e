namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Shows what a <see cref="TextField"/> on the same object holds: its text or a hint, what is selected, and a blinking caret;
/// and lets the pointer set these. The graphics lie in one parent, which cuts off what does not fit.
/// </summary>
public sealed class FieldText : Component, IPointerDown, IDrag
{
    const float BlinkSeconds = 0.5f, DoubleClickSeconds = 0.4f;

    TextField _field;
    float _scrolled;
    double _shownAt;
    (double Time, int Character, int Count) _presses;

    public Label Text { get; set; }
    /// <summary>Seen while nothing is written.</summary>
    public Label Hint { get; set; }
    public Graphic Caret { get; set; }
    public Graphic Selection { get; set; }

    protected override void Started()
    {
        _field = Get<TextField>();
        Text.Tags = Text.Wrap = Text.Shrink = false;
        var rect = Text.Object.Rect;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.Zero, Vector2.UnitY, new(0, 0.5f));
        rect = Caret.Object.Rect;
        (rect.AnchorMin, rect.AnchorMax) = (new(0, 0.5f), new(0, 0.5f));
        _field.LooksChanged += Show;
        Show();
    }

    protected override void Destroyed()
    {
        if (_field != null) _field.LooksChanged -= Show;
    }

    protected override void RectChanged()
    {
        if (_field != null) Show();
    }

    void Show()
    {
        _shownAt = Clock.UnscaledTime;
        Text.Text = _field.Text;
        Hint.OrNull()?.Object.SetActive(_field.Text.Length == 0);

        // The caret stays in sight, and no room is left empty behind the text.
        var caret = Caret.Object.Rect;
        float room = (Text.Transform.Parent as RectTransform)?.Width ?? 0, width = Text.PreferredSize.X + caret.Width, at = Text.CaretAt(_field.Caret);
        _scrolled = Math.Clamp(_scrolled, at + caret.Width - room, at);
        _scrolled = Math.Clamp(_scrolled, 0, Math.Max(0, width - room));
        Text.Object.Rect.SizeDelta = new(Math.Max(width, room), 0);
        Text.Object.Rect.AnchoredPosition = new(-_scrolled, 0);
        caret.AnchoredPosition = new(at - _scrolled + caret.Width / 2, 0);
        ShowSelection();
        Blink();
    }

    void ShowSelection()
    {
        if (!Selection) return;
        float from = Text.CaretAt(_field.Selection.From), to = Text.CaretAt(_field.Selection.To);
        var rect = Selection.Object.Rect;
        Selection.Object.SetActive(to > from);
        (rect.SizeDelta, rect.AnchoredPosition) = (rect.SizeDelta with { X = to - from }, new(float.Lerp(from, to, rect.Pivot.X) - _scrolled, 0));
    }

    protected override void Frame() => Blink();

    void Blink() => Caret.Object.SetActive(_field.IsFocused && (Clock.UnscaledTime - _shownAt) % (2 * BlinkSeconds) < BlinkSeconds);

    /// <summary>One press sets the caret, a second selects the word, a third everything.</summary>
    public void OnPointerDown(PointerEvent e)
    {
        if (_field is not { IsInteractable: true }) return;
        _field.Focus();
        int at = CharacterUnder(e);
        bool isAgain = at == _presses.Character && Clock.UnscaledTime - _presses.Time < DoubleClickSeconds;
        _presses = (Clock.UnscaledTime, at, isAgain ? _presses.Count + 1 : 1);
        if (_presses.Count == 1) _field.Select(UiEvents.Modifiers.HasFlag(Modifiers.Shift) ? _field.Anchor : at, at);
        else if (_presses.Count == 2) _field.SelectWord(at);
        else _field.Select(0, _field.Text.Length);
    }

    public void OnDrag(PointerEvent e)
    {
        if (_field is { IsFocused: true }) _field.Select(_field.Anchor, CharacterUnder(e));
    }

    int CharacterUnder(PointerEvent e) => Text.Object.Rect.ToLocalPoint(e.Position, out var p) ? Text.CharacterAt(p.X - Text.Object.Rect.Rect.Left) : 0;
}
