namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Shows a text. What does not fit is made smaller, down to 70 %, and then cut with an ellipsis.
/// For the tags that it understands see <see cref="Markup"/>.
/// </summary>
public sealed class Label : StyledGraphic, ILayoutElement
{
    /// <summary>Nothing that grows and shrinks with its box gets smaller than can be read.</summary>
    const float LeastSize = 22;

    string _text = "";
    Align _align = Align.MiddleCenter;
    bool _wrap = true;
    bool _shrink = true;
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
            Reshape();
        }
    }

    /// <summary>It counts the seconds by itself, so another text is no news to whoever looks at it.</summary>
    public bool IsClock { get; set; }

    protected internal override object Says => IsClock ? null : _text;

    /// <summary>Off for texts that other players wrote: whatever looks like a tag is shown as it is.</summary>
    public bool Tags
    {
        get => _tags;
        set
        {
            if (_tags == value)
                return;
            _tags = value;
            Reshape();
        }
    }

    /// <summary>In reference units; that of the style unless it is set.</summary>
    public float FontSize
    {
        get => _textStyle.Size;
        set
        {
            if (_fontSize == value)
                return;
            _fontSize = value;
            Restyled();
        }
    }

    /// <summary>In place of the font of the style; null for that one.</summary>
    public FontAsset Font
    {
        get => _font;
        set
        {
            if (_font == value)
                return;
            _font = value;
            Reshape();
        }
    }

    public string FontName => _font?.Name ?? Fonts.NameOf(_textStyle.Width, _textStyle.Weight);

    /// <summary>Multiplies the size, wherever that comes from: some fonts are larger than others.</summary>
    public float FontScale
    {
        get => _fontScale;
        set
        {
            if (_fontScale == value)
                return;
            _fontScale = value;
            Restyled();
        }
    }

    public Align Align
    {
        get => _align;
        set => Set(ref _align, value);
    }

    /// <summary>Break lines at the width of the rectangle.</summary>
    public bool Wrap
    {
        get => _wrap;
        set => Set(ref _wrap, value);
    }

    /// <summary>Make a text that does not fit smaller before it is cut.</summary>
    public bool Shrink
    {
        get => _shrink;
        set => Set(ref _shrink, value);
    }

    /// <summary>In place of the one colour; null for that of the style.</summary>
    public TextGradient Gradient
    {
        get => _gradient;
        set => Set(ref _gradient, value);
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Relayout();
    }

    void Reshape()
    {
        _shaped = null;
        Relayout();
    }

    void Relayout()
    {
        _layout?.Dispose();
        _layout = null;
        MarkChanged();
        if (Object != null)
            UiLayout.MarkForLayout(Object.Rect);
    }

    protected override void Restyled()
    {
        var style = Look?.Text ?? TextStyle.Default;
        if (_fontSize > 0)
            style = style with { Size = _fontSize };
        else if (style.SizePart > 0 && Object != null)
            style = style with
            {
                Size = Math.Max(LeastSize, style.SizePart * Math.Min(Object.Rect.Width, Object.Rect.Height)),
            };
        if (_fontScale != 1)
            style = style with { Size = style.Size * _fontScale };
        bool isOtherFont = style.Width != _textStyle.Width || style.Weight != _textStyle.Weight;
        _textStyle = style;
        // A colour that the game has set stays; the style's own changes with the style, and stays as far faded as it
        // was.
        var color = style.Color.ToColor();
        if (Color with { A = 1 } == _styleColor with { A = 1 })
            Color = color with { A = color.A * (_styleColor.A > 0 ? Color.A / _styleColor.A : 1) };
        _styleColor = color;
        if (isOtherFont)
            Reshape();
        else
            Relayout();
    }

    protected override void RectChanged()
    {
        base.RectChanged();
        if (Look?.Text.SizePart > 0)
            Restyled();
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
            return _layout = new TextLayout(Shaped, _textStyle, new TextFrame(size.X, size.Y, _align, _wrap, _shrink));
        }
    }

    // ---- size ----

    /// <summary>The size at which nothing has to be wrapped, shrunk or cut.</summary>
    public Vector2 PreferredSize => Measure();

    /// <summary>An ellipsis stands for the end of the text.</summary>
    public bool IsCut => Layout.IsCut;

    /// <summary>Of a text that is cut: how many characters are seen, and how many there are.</summary>
    public (int Shown, int All) Characters => (Layout.Shown, Shaped.Text.Length);

    /// <summary>A word did not fit into its line, and goes on in the next.</summary>
    public bool IsWordBroken => Layout.IsWordBroken;

    /// <summary>The part of its rectangle that the letters cover.</summary>
    public Rect Letters =>
        new(
            Object.Rect.Rect.Left + Layout.Bounds.Left,
            Object.Rect.Rect.Top - Layout.Bounds.Bottom,
            Layout.Bounds.Width,
            Layout.Bounds.Height
        );

    /// <summary>The height that the text needs at a width.</summary>
    public float HeightAt(float width) => Measure(width).Y;

    Vector2 Measure(float width = 0)
    {
        var (wide, high) = TextLayout.Measure(Shaped, _textStyle, width);
        return new(MathF.Ceiling(wide), MathF.Ceiling(high));
    }

    void ILayoutElement.Measure(int axis)
    {
        if (axis == 0)
            _width = new(PreferredSize.X, Shrinks: true);
        else
            _height = new(_wrap ? HeightAt(Object.Rect.Width) : PreferredSize.Y);
    }

    LayoutSize ILayoutElement.Size(int axis) => axis == 0 ? _width : _height;

    /// <summary>
    /// In which line a caret stands before a character, and how far into it. Like the next, for a text that is not
    /// shrunk.
    /// </summary>
    public (float X, int Line) CaretAt(int character)
    {
        var (x, line) = Shaped.PlaceOf(character, LineWidth);
        return (x * _textStyle.Size, line);
    }

    /// <summary>Before which character a caret would stand at a distance from the beginning of a line.</summary>
    public int CharacterAt(float x, int line) => Shaped.CharacterAt(x / _textStyle.Size, line, LineWidth);

    public float LineHeight => _textStyle.Size * _textStyle.LineSpacing;
    float LineWidth => _wrap ? Object.Rect.Width / _textStyle.Size : float.MaxValue;

    // ---- links ----

    /// <summary>The addresses of all links in the text, in their order.</summary>
    public IReadOnlyList<string> Links => Shaped.Links;

    /// <summary>The address of the link under a point of the window, or null.</summary>
    public string LinkAt(Vector2 screen)
    {
        if (Links.Count == 0 || !Object.Rect.ToLocalPoint(screen, out var p))
            return null;
        var box = Object.Rect.Rect;
        return Layout.LinkAt(p.X - box.Left, box.Top - p.Y);
    }

    // ---- drawing ----

    protected internal override float Outset => _textStyle.OutlineWidth + _textStyle.Size * 0.5f;

    protected internal override void Draw(in PaintContext to)
    {
        if (_text.Length == 0)
            return;
        to.Canvas.Save();
        to.Canvas.Translate(to.Box.Left, to.Box.Top);
        Layout.Draw(to.Canvas, _textStyle, Color.ToSkia(to.Alpha), _gradient ?? _textStyle.Gradient);
        to.Canvas.Restore();
    }

    protected override void Destroyed()
    {
        _layout?.Dispose();
        _layout = null;
    }
}
