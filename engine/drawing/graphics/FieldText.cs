namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Shows what a <see cref="TextField"/> on the same object holds: its text or a hint, and a blinking caret.
/// The three graphics lie in one parent, which cuts off what does not fit.
/// </summary>
public sealed class FieldText : Component, IPointerClick
{
    const float BlinkSeconds = 0.5f;

    TextField _field;
    float _scrolled;
    double _shownAt;

    public Label Text { get; set; }
    /// <summary>Seen while nothing is written.</summary>
    public Label Hint { get; set; }
    public Graphic Caret { get; set; }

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
        Blink();
    }

    protected override void Frame() => Blink();

    void Blink() => Caret.Object.SetActive(_field.IsFocused && (Clock.UnscaledTime - _shownAt) % (2 * BlinkSeconds) < BlinkSeconds);

    public void OnPointerClick(PointerEvent e)
    {
        var rect = Text.Object.Rect;
        if (rect.ToLocalPoint(e.Position, out var p)) _field.Caret = Text.CharacterAt(p.X - rect.Rect.Left);
    }
}
