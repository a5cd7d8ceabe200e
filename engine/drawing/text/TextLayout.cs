namespace Korvo.Engine;

using SkiaSharp;

/// <summary>The area that a text must fit into. A width or height of 0 means no limit.</summary>
/// <param name="Wrap">If true, lines are wrapped at the width; otherwise only at line feeds.</param>
/// <param name="Shrink">If true, a text that does not fit is shrunk, down to 70 %, before it is truncated.</param>
internal readonly record struct TextFrame(
    float Width,
    float Height,
    Align Align = Align.UpperLeft,
    bool Wrap = true,
    bool Shrink = true
);

/// <summary>
/// A text that is arranged in lines and can be drawn any number of times. y points down from the top of the frame.
/// </summary>
internal sealed class TextLayout : IDisposable
{
    /// <summary>A text is not shrunk below this scale, but truncated.</summary>
    const float MinScale = 0.7f;

    /// <summary>How much a text is shrunk in each step until it fits.</summary>
    const float ScaleStep = 0.05f;

    const float CapitalHeight = 0.714f;

    /// <summary>The fraction of a line's height that may extend beyond the frame. It contains no letters.</summary>
    const float Overhang = 0.3f;

    readonly record struct TextPiece(SKTextBlob Blob, SKColor? Color, float Baseline);

    /// <summary>The position of underlined text or of a link.</summary>
    readonly record struct LinkMark(SKRect Box, float Baseline, TextTraits Traits);

    // Shared, because texts are laid out and drawn one after the other.
    static readonly List<ShapedText.Line> Lines = [];
    static readonly SKPaint Fill = new() { IsAntialias = true };
    static readonly SKPaint Stroke = new()
    {
        IsAntialias = true,
        Style = SKPaintStyle.Stroke,
        StrokeJoin = SKStrokeJoin.Round,
    };

    readonly List<TextPiece> _pieces = [];
    readonly List<LinkMark> _marks = [];

    /// <summary>The font size after shrinking.</summary>
    public float Size { get; }
    public int LineCount { get; private set; }

    /// <summary>Whether the text did not fit and ends with an ellipsis.</summary>
    public bool IsTruncated { get; private set; }

    /// <summary>For a truncated text: the number of characters before the ellipsis.</summary>
    public int VisibleCharacterCount { get; private set; }

    /// <summary>Whether a word was wider than the frame and continues in the next line.</summary>
    public bool IsWordBroken { get; private set; }

    /// <summary>The area that the letters cover, without their outline.</summary>
    public SKRect Bounds { get; private set; }

    public TextLayout(ShapedText text, TextStyle style, TextFrame frame)
    {
        Size = ChooseFontSize(text, style, frame);
        float lineHeight = Size * style.LineSpacing;
        int maxLines =
            frame.Height > 0 && frame.Wrap
                ? Math.Max(1, (int)((frame.Height + lineHeight * Overhang) / lineHeight))
                : int.MaxValue;
        LineCount = Math.Min(Lines.Count, maxLines);
        float height = LineCount * lineHeight;
        float top = (frame.Height - height) * frame.Align.GetVerticalFraction();
        var bounds = SKRect.Empty;
        using var builder = new SKTextBlobBuilder();
        for (int i = 0; i < LineCount; i++)
        {
            var line = Lines[i];
            bool isCut =
                i == LineCount - 1 && LineCount < Lines.Count
                || frame.Width > 0 && line.Width * Size > frame.Width + 0.01f;
            if (isCut)
                line = TruncateLine(text, line, frame.Width / Size);
            float x = (frame.Width - line.Width * Size) * frame.Align.GetHorizontalFraction();
            // Centres capital letters vertically in their line.
            float baseline = top + (i + 0.5f) * lineHeight + CapitalHeight / 2 * Size + style.DownwardOffset;
            PlaceGlyphs(text, line, isCut, x, baseline, builder);
            var box = new SKRect(x, baseline - Size * 1.07f, x + line.Width * Size, baseline + Size * 0.3f);
            if (bounds.IsEmpty)
                bounds = box;
            else
                bounds.Union(box);
        }
        Bounds = bounds;
    }

    /// <summary>The size of a text that is not shrunk. If the width is above 0, lines are wrapped there.</summary>
    public static (float Width, float Height) Measure(ShapedText text, TextStyle style, float width = 0)
    {
        text.BreakLines(width > 0 ? width / style.Size : float.MaxValue, Lines);
        return (GetMaxLineWidth() * style.Size, Lines.Count * style.Size * style.LineSpacing);
    }

    float ChooseFontSize(ShapedText text, TextStyle style, TextFrame frame)
    {
        float size = style.Size;
        if (!frame.Wrap || frame.Width <= 0)
        {
            text.BreakLines(float.MaxValue, Lines);
            float widest = GetMaxLineWidth();
            return !frame.Shrink || frame.Width <= 0 || widest * size <= frame.Width
                ? size
                : Math.Max(size * MinScale, frame.Width / widest);
        }
        for (float scale = 1; ; scale -= ScaleStep)
        {
            size = style.Size * scale;
            bool fits = text.BreakLines(frame.Width / size, Lines);
            IsWordBroken = !fits;
            if (frame.Height > 0)
                fits &= Lines.Count * size * style.LineSpacing <= frame.Height + size * style.LineSpacing * Overhang;
            if (fits || !frame.Shrink || scale < MinScale + ScaleStep / 2)
                return size;
        }
    }

    static float GetMaxLineWidth()
    {
        float widest = 0;
        foreach (var line in Lines)
            widest = Math.Max(widest, line.Width);
        return widest;
    }

    ShapedText.Line TruncateLine(ShapedText text, ShapedText.Line line, float maxWidth)
    {
        IsTruncated = true;
        float x = 0;
        int end = line.First;
        for (; end < line.End; end++)
        {
            float next = x + text.Glyphs[end].Advance;
            if (maxWidth > 0 && next + text.Runs[text.Glyphs[end].Run].Face.EllipsisWidth > maxWidth)
                break;
            x = next;
        }
        while (end > line.First && text.Text[text.Glyphs[end - 1].Cluster] is ' ' or ',' or '.')
            x -= text.Glyphs[--end].Advance;
        VisibleCharacterCount = end < text.Glyphs.Count ? text.Glyphs[end].Cluster : text.Text.Length;
        return new ShapedText.Line(
            line.First,
            end,
            x + (end > line.First ? text.Runs[text.Glyphs[end - 1].Run].Face.EllipsisWidth : 0)
        );
    }

    void PlaceGlyphs(
        ShapedText text,
        ShapedText.Line line,
        bool isTruncated,
        float x,
        float baseline,
        SKTextBlobBuilder builder
    )
    {
        var glyphs = text.Glyphs;
        if (text.HasRightToLeft)
        {
            glyphs = GetGlyphsLeftToRight(text, line, isTruncated);
            line = new(0, glyphs.Count, line.Width);
            isTruncated = false;
        }
        for (int i = line.First; i < line.End; )
        {
            int run = glyphs[i].Run;
            int first = i;
            while (i < line.End && glyphs[i].Run == run)
                i++;
            var (face, traits, _) = text.Runs[run];
            bool ellipsis = isTruncated && i == line.End;
            float start = x;
            using (var font = face.CreateFont(Size))
            {
                var buffer = builder.AllocatePositionedRun(font, i - first + (ellipsis ? 1 : 0));
                var ids = buffer.Glyphs;
                var points = buffer.Positions;
                for (int k = 0; k < i - first; k++)
                {
                    var glyph = glyphs[first + k];
                    ids[k] = glyph.Id;
                    points[k] = new SKPoint(x + glyph.X * Size, baseline + glyph.Y * Size);
                    x += glyph.Advance * Size;
                }
                if (ellipsis)
                {
                    ids[^1] = face.EllipsisGlyph;
                    points[^1] = new SKPoint(x, baseline);
                }
            }
            if (traits.Underline || traits.Link != null)
                _marks.Add(
                    new LinkMark(new SKRect(start, baseline - Size, x, baseline + Size * 0.3f), baseline, traits)
                );
            // Adjacent parts of the same colour are drawn together.
            if (i == line.End || text.Runs[glyphs[i].Run].Traits.Color != traits.Color)
                _pieces.Add(new TextPiece(builder.Build(), traits.Color, baseline));
        }
    }

    /// <summary>
    /// The glyphs of a line from left to right. The ellipsis is placed where the reader reaches the end of the line.
    /// </summary>
    static List<Glyph> GetGlyphsLeftToRight(ShapedText text, ShapedText.Line line, bool isTruncated)
    {
        var glyphs = text.Glyphs[line.First..line.End];
        while (glyphs is [.., var last] && text.Text[last.Cluster] is ' ' or '\n')
            glyphs.RemoveAt(glyphs.Count - 1);
        if (isTruncated && glyphs is [.., var end])
            glyphs.Add(
                end with
                {
                    Id = text.Runs[end.Run].Face.EllipsisGlyph,
                    Advance = text.Runs[end.Run].Face.EllipsisWidth,
                    X = 0,
                    Y = 0,
                }
            );
        BidiAlgorithm.ReorderGlyphs(glyphs, text.Runs);
        return glyphs;
    }

    /// <summary>Draws the text, with the upper left corner of the frame at the canvas's origin.</summary>
    /// <param name="color">The colour of text without a colour tag. Its alpha applies to all text.</param>
    public void Draw(SKCanvas canvas, TextStyle style, SKColor color, TextGradient gradient)
    {
        if (style.OutlineWidth > 0)
        {
            // The outline is shifted down a little, so that the letters stand out from the background.
            Stroke.StrokeWidth = style.OutlineWidth * Size / style.Size;
            Stroke.Color = MultiplyAlpha(style.Outline, color.Alpha);
            foreach (var piece in _pieces)
                canvas.DrawText(piece.Blob, 0, Size * 0.045f, Stroke);
        }
        foreach (var piece in _pieces)
        {
            Fill.Color = piece.Color is { } own ? MultiplyAlpha(own, color.Alpha) : color;
            if (gradient != null && piece.Color == null)
            {
                float top = piece.Baseline - CapitalHeight * Size;
                Fill.Color = SKColors.White.WithAlpha(color.Alpha);
                Fill.Shader = gradient.GetShader(new SKRect(Bounds.Left, top, Bounds.Right, piece.Baseline));
            }
            canvas.DrawText(piece.Blob, 0, 0, Fill);
            Fill.Shader = null;
        }
        foreach (var mark in _marks)
        {
            if (!mark.Traits.Underline)
                continue;
            Fill.Color = mark.Traits.Color is { } own ? MultiplyAlpha(own, color.Alpha) : color;
            canvas.DrawRect(mark.Box.Left, mark.Baseline + Size * 0.1f, mark.Box.Width, Size * 0.07f, Fill);
        }
    }

    static SKColor MultiplyAlpha(SKColor color, byte alpha) => color.WithAlpha((byte)(color.Alpha * alpha / 255));

    /// <summary>The address of the link at a point of the frame; null if there is none.</summary>
    public string FindLink(float x, float y)
    {
        foreach (var mark in _marks)
            if (mark.Traits.Link != null && mark.Box.Contains(x, y))
                return mark.Traits.Link;
        return null;
    }

    public void Dispose()
    {
        foreach (var piece in _pieces)
            piece.Blob?.Dispose();
        _pieces.Clear();
    }
}
