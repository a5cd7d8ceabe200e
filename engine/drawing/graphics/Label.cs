namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Shows a text. If it does not fit, it is shrunk, down to 70 %, and then truncated with an ellipsis.
/// <see cref="Markup"/> describes the tags that a text can contain.
/// </summary>
public sealed class Label : StyledGraphic, ILayoutElement
{
    /// <summary>The smallest font size, in reference units, for a text that is scaled with its rectangle.</summary>
    const float MinFontSize = 22;

    string _text = "";
    Align _align = Align.MiddleCenter;
    bool _wrap = true;
    bool _shrink = true;
    bool _keepSpaces;
    bool _tags = true;
    float _fontSize;
    float _fontScale = 1;
    FontAsset _font;
    Color _styleColor = Color.White;
    TextGradient _gradient;

    TextStyle _textStyle = TextStyle.Default;
    ShapedText _shaped;
    TextLayout _layout;
    Vector2 _layoutSize;
    LayoutSize _width;
    LayoutSize _height;

    public string Text
    {
        get => _text;
        set
        {
            value ??= "";
            if (_text == value)
                return;
            _text = value;
            ResetShapedText();
        }
    }

    /// <summary>If true, the text is a running time. Its changes give the player nothing new to read.</summary>
    public bool IsClock { get; set; }

    protected internal override object VisibleContent => IsClock ? null : _text;

    /// <summary>If false, tags are shown as plain text. For texts that other players have written.</summary>
    public bool Tags
    {
        get => _tags;
        set
        {
            if (_tags == value)
                return;
            _tags = value;
            ResetShapedText();
        }
    }

    /// <summary>
    /// The font size in reference units. By default, the size of the style. When read, it includes
    /// <see cref="FontScale"/>.
    /// </summary>
    public float FontSize
    {
        get => _textStyle.Size;
        set
        {
            if (_fontSize == value)
                return;
            _fontSize = value;
            UpdateTextStyle();
        }
    }

    /// <summary>Replaces the style's font, unless null.</summary>
    public FontAsset Font
    {
        get => _font;
        set
        {
            if (_font == value)
                return;
            _font = value;
            ResetShapedText();
        }
    }

    public string FontName => _font?.Name ?? Fonts.GetGameFontName(_textStyle.Width, _textStyle.Weight);

    /// <summary>Multiplies the font size, because some fonts look larger than others.</summary>
    public float FontScale
    {
        get => _fontScale;
        set
        {
            if (_fontScale == value)
                return;
            _fontScale = value;
            UpdateTextStyle();
        }
    }

    public Align Align
    {
        get => _align;
        set => SetField(ref _align, value);
    }

    /// <summary>If true, lines are wrapped at the width of the rectangle.</summary>
    public bool Wrap
    {
        get => _wrap;
        set => SetField(ref _wrap, value);
    }

    /// <summary>If true, a text that does not fit is shrunk before it is truncated.</summary>
    public bool Shrink
    {
        get => _shrink;
        set => SetField(ref _shrink, value);
    }

    /// <summary>For a text that is being edited. See <see cref="TextFrame"/>.</summary>
    public bool KeepSpaces
    {
        get => _keepSpaces;
        set => SetField(ref _keepSpaces, value);
    }

    /// <summary>Replaces the text's single colour. If null, the style's gradient is used, if it has one.</summary>
    public TextGradient Gradient
    {
        get => _gradient;
        set => SetField(ref _gradient, value);
    }

    void SetField<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        ResetLayout();
    }

    void ResetShapedText()
    {
        _shaped = null;
        ResetLayout();
    }

    void ResetLayout()
    {
        _layout?.Dispose();
        _layout = null;
        MarkChanged();
        if (Object != null)
            UiLayout.MarkForLayout(Object.Rect);
    }

    protected override void OnStyleChanged() => UpdateTextStyle();

    /// <summary>Computes the text style from the style and this label's own font size.</summary>
    void UpdateTextStyle()
    {
        var style = ComputedStyle?.Text ?? TextStyle.Default;
        float fontSize = GetFontSize(style);
        if (fontSize != style.Size)
            style = style with { Size = fontSize };
        bool isOtherFont = style.Width != _textStyle.Width || style.Weight != _textStyle.Weight;
        _textStyle = style;
        UpdateColor(style.Color.ToColor());

        if (isOtherFont)
            ResetShapedText();
        else
            ResetLayout();
    }

    float GetFontSize(TextStyle style)
    {
        float size = style.Size;
        if (_fontSize > 0)
            size = _fontSize;
        else if (style.RelativeSize > 0 && Object != null)
            size = Math.Max(MinFontSize, style.RelativeSize * Math.Min(Object.Rect.Width, Object.Rect.Height));
        return size * _fontScale;
    }

    /// <summary>
    /// Takes the colour of the new style, but keeps the current fade. A colour that the game has set is not replaced.
    /// </summary>
    void UpdateColor(Color newStyleColor)
    {
        bool hasStyleColor = Color with { A = 1 } == _styleColor with { A = 1 };
        if (hasStyleColor)
        {
            float fade = _styleColor.A > 0 ? Color.A / _styleColor.A : 1;
            Color = newStyleColor with { A = newStyleColor.A * fade };
        }
        _styleColor = newStyleColor;
    }

    protected override void RectChanged()
    {
        base.RectChanged();
        bool isFontSizeRelative = ComputedStyle?.Text.RelativeSize > 0;
        if (isFontSizeRelative)
            UpdateTextStyle();
    }

    ShapedText Shaped => _shaped ??= new ShapedText(_text, _textStyle.Width, _textStyle.Weight, _tags, _font?.Face);

    TextLayout Layout
    {
        get
        {
            var size = Object.Rect.Size;
            if (_layout != null && _layoutSize == size)
                return _layout;

            _layout?.Dispose();
            _layoutSize = size;
            _layout = new TextLayout(
                Shaped,
                _textStyle,
                new TextFrame(size.X, size.Y, _align, _wrap, _shrink, _keepSpaces)
            );
            return _layout;
        }
    }

    // ---- size ----

    /// <summary>The size at which the text is not wrapped, shrunk or truncated.</summary>
    public Vector2 PreferredSize => MeasureText();

    /// <summary>Whether the text did not fit and ends with an ellipsis.</summary>
    public bool IsTruncated => Layout.IsTruncated;

    /// <summary>For a truncated text: the number of visible characters, and the number of all characters.</summary>
    public (int Shown, int All) CharacterCounts => (Layout.VisibleCharacterCount, Shaped.Text.Length);

    /// <summary>Whether a word did not fit into a line and continues in the next one.</summary>
    public bool IsWordBroken => Layout.IsWordBroken;

    /// <summary>The part of the rectangle that the text covers.</summary>
    public Rect TextBounds
    {
        get
        {
            var box = Object.Rect.LocalRect;
            var text = Layout.Bounds; // Measured from the upper left corner, with y pointing down.
            return new(box.Left + text.Left, box.Top - text.Bottom, text.Width, text.Height);
        }
    }

    /// <summary>The height of the text when it is wrapped at this width.</summary>
    public float GetHeight(float width) => MeasureText(width).Y;

    /// <param name="wrapWidth">The width at which lines are wrapped, or 0 to wrap none.</param>
    Vector2 MeasureText(float wrapWidth = 0)
    {
        var (wide, high) = TextLayout.Measure(Shaped, _textStyle, wrapWidth);
        return new(MathF.Ceiling(wide), MathF.Ceiling(high));
    }

    void ILayoutElement.Measure(int axis)
    {
        if (axis == 0)
            _width = new(PreferredSize.X, Shrinks: true);
        else
            _height = new(_wrap ? GetHeight(Object.Rect.Width) : PreferredSize.Y);
    }

    LayoutSize ILayoutElement.GetSize(int axis) => axis == 0 ? _width : _height;

    /// <summary>
    /// The position of the caret before a character: the distance from the left end of its line, and the line. This
    /// method and the next two ignore any shrinking of the text.
    /// </summary>
    public (float X, int Line) GetCaretPosition(int character)
    {
        var (x, line) = CreateCaretLayout().GetPosition(character);
        return (x * _textStyle.Size, line);
    }

    /// <summary>The character before which the caret is closest to a position in a line.</summary>
    public int GetCharacterIndex(float x, int line) => CreateCaretLayout().FindCharacter(x / _textStyle.Size, line);

    /// <summary>The areas that a part of the text covers, each within one line.</summary>
    public List<(int Line, float Left, float Right)> GetAreas(int from, int to)
    {
        float size = _textStyle.Size;
        var areas = CreateCaretLayout().GetAreas(from, to);
        return areas.ConvertAll(area => (area.Line, area.Left * size, area.Right * size));
    }

    CaretLayout CreateCaretLayout() => new(Shaped, LineWidth);

    /// <summary>In reference units.</summary>
    public float LineHeight => _textStyle.Size * _textStyle.LineSpacing;

    /// <summary>The width at which lines are wrapped, as a multiple of the font size.</summary>
    float LineWidth => _wrap ? Object.Rect.Width / _textStyle.Size : float.MaxValue;

    // ---- links ----

    /// <summary>The addresses of all links, in the order of the text.</summary>
    public IReadOnlyList<string> Links => Shaped.Links;

    /// <summary>The address of the link at a point of the window; null if there is none.</summary>
    public string FindLink(Vector2 screenPoint)
    {
        if (Links.Count == 0 || !Object.Rect.TryGetLocalPoint(screenPoint, out var point))
            return null;

        var box = Object.Rect.LocalRect;
        return Layout.FindLink(point.X - box.Left, box.Top - point.Y);
    }

    // ---- drawing ----

    protected internal override float Outset => _textStyle.OutlineWidth + _textStyle.Size * 0.5f;

    protected internal override void Draw(in PaintContext context)
    {
        if (_text.Length == 0)
            return;
        context.Canvas.Save();
        context.Canvas.Translate(context.Box.Left, context.Box.Top);
        Layout.Draw(context.Canvas, _textStyle, Color.ToSkia(context.Alpha), _gradient ?? _textStyle.Gradient);
        context.Canvas.Restore();
    }

    protected override void Destroyed()
    {
        _layout?.Dispose();
        _layout = null;
    }
}
