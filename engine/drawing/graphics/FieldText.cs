namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Shows the text or the hint of a <see cref="TextField"/> on the same object, its selection and a blinking caret. The
/// pointer can place the caret and select text. All these graphics have the same parent, which clips them.
/// </summary>
public sealed class FieldText : Component, IPointerDown, IDrag
{
    const float BlinkSeconds = 0.5f;
    const float DoubleClickSeconds = 0.4f;

    /// <summary>The rectangles behind the selected text. The first one comes from the template.</summary>
    readonly List<RectTransform> _selections = [];
    TextField _field;
    Vector2 _scrolled;

    /// <summary>When the caret started to blink. It is visible at first.</summary>
    double _caretShownAt;

    /// <summary>The last press of the pointer, and how many presses in quick succession it belongs to.</summary>
    (double Time, int Character, int Count) _lastPress;

    public Label Text { get; set; }

    /// <summary>Shown while the field is empty.</summary>
    public Label Hint { get; set; }
    public Graphic Caret { get; set; }
    public Graphic Selection { get; set; }

    /// <summary>If true, a long text continues in the next line.</summary>
    public bool Wraps { get; set; }

    protected override void Started()
    {
        _field = GetComponent<TextField>();
        Text.Shrink = false;
        Text.KeepSpaces = true;
        Text.Tags = false;
        Text.Wrap = Wraps;

        var rect = Text.Object.Rect;
        // A single line is centred vertically; several lines start at the top.
        if (Wraps)
        {
            Text.Align = Align.UpperLeft;
            rect.AnchorMin = Vector2.UnitY;
            rect.AnchorMax = Vector2.UnitY;
            rect.Pivot = Vector2.UnitY;
        }
        else
        {
            rect.AnchorMin = Vector2.Zero;
            rect.AnchorMax = Vector2.UnitY;
            rect.Pivot = new(0, 0.5f);
        }

        AnchorToStart(Caret.Object.Rect);
        if (Selection)
        {
            AnchorToStart(Selection.Object.Rect);
            _selections.Add(Selection.Object.Rect);
        }

        _field.AppearanceChanged += UpdateTextAndCaret;
        _field.LineStepped += MoveCaretVertically;
        UpdateTextAndCaret();

        void AnchorToStart(RectTransform part)
        {
            part.AnchorMax = new(0, Wraps ? 1 : 0.5f);
            part.AnchorMin = part.AnchorMax;
        }
    }

    protected override void Destroyed()
    {
        if (_field == null)
            return;
        _field.AppearanceChanged -= UpdateTextAndCaret;
        _field.LineStepped -= MoveCaretVertically;
    }

    protected override void RectChanged()
    {
        if (_field != null)
            UpdateTextAndCaret();
    }

    void UpdateTextAndCaret()
    {
        _caretShownAt = Clock.UnscaledTime;
        Text.Text = _field.Text;
        Hint.OrNull()?.Object.SetActive(_field.Text.Length == 0);

        var visibleSize = (Text.Transform.Parent as RectTransform)?.Size ?? default;
        var rect = Text.Object.Rect;
        var caret = Caret.Object.Rect;
        if (Wraps)
        {
            var size = new Vector2(visibleSize.X, Text.GetHeight(visibleSize.X));
            rect.SizeDelta = size;
            float caretTop = Text.GetCaretPosition(_field.Caret).Line * Text.LineHeight;
            _scrolled.Y = GetScrollOffset(_scrolled.Y, caretTop, Text.LineHeight, size.Y, visibleSize.Y);
            rect.AnchoredPosition = new(0, _scrolled.Y);
        }
        else
        {
            float width = Text.PreferredSize.X + caret.Width;
            float caretLeft = Text.GetCaretPosition(_field.Caret).X;
            _scrolled.X = GetScrollOffset(_scrolled.X, caretLeft, caret.Width, width, visibleSize.X);
            rect.SizeDelta = new(Math.Max(width, visibleSize.X), 0);
            rect.AnchoredPosition = new(-_scrolled.X, 0);
        }

        var (x, line) = Text.GetCaretPosition(_field.Caret);
        // Spaces at the end of a line may extend beyond the field, but the caret stays inside.
        float visibleX = Math.Min(x - _scrolled.X, visibleSize.X - caret.Width);
        caret.AnchoredPosition = new(visibleX + caret.Width / 2, GetLineCenter(line));
        UpdateSelection();
        UpdateCaretVisibility();
    }

    /// <summary>Scrolls so that the caret is visible, and no space is left empty after the text.</summary>
    static float GetScrollOffset(float offset, float caret, float caretLength, float textLength, float visibleLength)
    {
        float minOffset = caret + caretLength - visibleLength; // Shows the end of the caret.
        minOffset = Math.Min(minOffset, caret); // If the caret does not fit, its start is shown.
        offset = Math.Clamp(offset, minOffset, caret);

        float maxOffset = Math.Max(0, textLength - visibleLength);
        return Math.Clamp(offset, 0, maxOffset);
    }

    float GetLineCenter(int line) => Wraps ? _scrolled.Y - (line + 0.5f) * Text.LineHeight : 0;

    void UpdateSelection()
    {
        if (!Selection)
            return;

        var areas = Text.GetAreas(_field.Selection.From, _field.Selection.To);
        while (_selections.Count < areas.Count)
            _selections.Add(CreateSelectionRect());

        for (int i = 0; i < _selections.Count; i++)
        {
            var rect = _selections[i];
            rect.Object.SetActive(i < areas.Count);
            if (i >= areas.Count)
                continue;

            var (line, left, right) = areas[i];
            rect.SizeDelta = rect.SizeDelta with { X = right - left };
            rect.AnchoredPosition = new(float.Lerp(left, right, rect.Pivot.X) - _scrolled.X, GetLineCenter(line));
        }
    }

    RectTransform CreateSelectionRect()
    {
        var template = Selection.Object.Rect;
        var rect = new SceneObject(Selection.Name, Selection.Transform.Parent, isUi: true).Rect;
        rect.AnchorMin = template.AnchorMin;
        rect.AnchorMax = template.AnchorMax;
        rect.Pivot = template.Pivot;
        rect.SizeDelta = template.SizeDelta;
        rect.Object.AddComponent<Box>().Style = (Selection as StyledGraphic)?.Style;
        rect.SiblingIndex = template.SiblingIndex;
        return rect;
    }

    protected override void Frame() => UpdateCaretVisibility();

    void UpdateCaretVisibility()
    {
        bool isVisiblePhase = (Clock.UnscaledTime - _caretShownAt) % (2 * BlinkSeconds) < BlinkSeconds;
        Caret.Object.SetActive(_field.IsFocused && isVisiblePhase);
    }

    void MoveCaretVertically(int step)
    {
        if (!Wraps)
            return;
        var (x, line) = Text.GetCaretPosition(_field.Caret);
        MoveCaret(Text.GetCharacterIndex(x, line + step));
    }

    /// <summary>Moves the caret. With Shift, the selection is extended to its new position.</summary>
    void MoveCaret(int character)
    {
        bool extendsSelection = UiInput.Modifiers.HasFlag(Modifiers.Shift);
        _field.Select(extendsSelection ? _field.Anchor : character, character);
    }

    /// <summary>
    /// The first press places the caret, the second selects the word, and the third selects everything.
    /// </summary>
    public void OnPointerDown(PointerEvent e)
    {
        if (_field is not { IsInteractable: true })
            return;
        _field.Focus();

        int character = GetCharacterIndex(e);
        bool isRepeated =
            character == _lastPress.Character && Clock.UnscaledTime - _lastPress.Time < DoubleClickSeconds;
        int count = isRepeated ? _lastPress.Count + 1 : 1;
        _lastPress = (Clock.UnscaledTime, character, count);

        if (count == 1)
            MoveCaret(character);
        else if (count == 2)
            _field.SelectWord(character);
        else
            _field.Select(0, _field.Text.Length);
    }

    public void OnDrag(PointerEvent e)
    {
        if (_field is { IsFocused: true })
            _field.Select(_field.Anchor, GetCharacterIndex(e));
    }

    int GetCharacterIndex(PointerEvent e)
    {
        var rect = Text.Object.Rect;
        if (!rect.TryGetLocalPoint(e.Position, out var point))
            return 0;

        int line = Wraps ? (int)MathF.Floor((rect.LocalRect.Top - point.Y) / Text.LineHeight) : 0;
        return Text.GetCharacterIndex(point.X - rect.LocalRect.Left, line);
    }
}
