namespace Korvo.Engine;

using SkiaSharp;

/// <summary>The area that a text must fit into. A width or height of 0 means no limit.</summary>
/// <param name="Wrap">If true, lines are wrapped at the width; otherwise only at line feeds.</param>
/// <param name="Shrink">If true, a text that does not fit is shrunk, down to 70 %, before it is truncated.</param>
/// <param name="KeepSpaces">
/// If true, spaces at the end of a Hebrew text push it to the right, so that the caret has room on its left.
/// </param>
internal readonly record struct TextFrame(
    float Width,
    float Height,
    Align Align = Align.UpperLeft,
    bool Wrap = true,
    bool Shrink = true,
    bool KeepSpaces = false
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
            bool isTooWide = frame.Width > 0 && line.Width * Size > frame.Width + 0.01f;
            bool isTextCutHere = i == LineCount - 1 && LineCount < Lines.Count;
            bool isTruncated = isTooWide || isTextCutHere;
            if (isTruncated)
                line = TruncateLine(text, line, frame.Width / Size);

            float x = (frame.Width - line.Width * Size) * frame.Align.GetHorizontalFraction();
            // Centres capital letters vertically in their line.
            float baseline = top + (i + 0.5f) * lineHeight + CapitalHeight / 2 * Size + style.DownwardOffset;
            PlaceGlyphs(text, line, frame.KeepSpaces, isTruncated, x, baseline, builder);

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
        if (!frame.Wrap || frame.Width <= 0)
        {
            text.BreakLines(float.MaxValue, Lines);
            float maxLineWidth = GetMaxLineWidth();
            bool fits = frame.Width <= 0 || maxLineWidth * style.Size <= frame.Width;
            return fits || !frame.Shrink ? style.Size : Math.Max(style.Size * MinScale, frame.Width / maxLineWidth);
        }

        for (float scale = 1; ; scale -= ScaleStep)
        {
            float size = style.Size * scale;
            IsWordBroken = !text.BreakLines(frame.Width / size, Lines);

            float height = Lines.Count * size * style.LineSpacing;
            float maxHeight = frame.Height + size * style.LineSpacing * Overhang;
            bool isTooHigh = frame.Height > 0 && height > maxHeight;
            bool fits = !IsWordBroken && !isTooHigh;
            bool canShrink = frame.Shrink && scale >= MinScale + ScaleStep / 2;
            if (fits || !canShrink)
                return size;
        }
    }

    /// <summary>The width of the widest line of the text that was wrapped last.</summary>
    static float GetMaxLineWidth()
    {
        float maxWidth = 0;
        foreach (var line in Lines)
            maxWidth = Math.Max(maxWidth, line.Width);
        return maxWidth;
    }

    ShapedText.Line TruncateLine(ShapedText text, ShapedText.Line line, float maxWidth)
    {
        IsTruncated = true;
        float width = 0;
        int end = line.First;
        while (end < line.End)
        {
            float newWidth = width + text.Glyphs[end].Advance;
            if (maxWidth > 0 && newWidth + GetEllipsisWidth(end) > maxWidth)
                break;
            width = newWidth;
            end++;
        }

        // The ellipsis directly follows a word.
        while (end > line.First && text.Text[text.Glyphs[end - 1].Cluster] is (' ' or ',' or '.'))
        {
            end--;
            width -= text.Glyphs[end].Advance;
        }

        VisibleCharacterCount = end < text.Glyphs.Count ? text.Glyphs[end].Cluster : text.Text.Length;
        if (end > line.First)
            width += GetEllipsisWidth(end - 1);
        return new ShapedText.Line(line.First, end, width);

        float GetEllipsisWidth(int glyph) => text.Runs[text.Glyphs[glyph].Run].Face.EllipsisWidth;
    }

    void PlaceGlyphs(
        ShapedText text,
        ShapedText.Line line,
        bool keepSpaces,
        bool isTruncated,
        float x,
        float baseline,
        SKTextBlobBuilder builder
    )
    {
        var glyphs = text.Glyphs;
        if (text.HasRightToLeft || isTruncated)
        {
            glyphs = text.GetGlyphsLeftToRight(line, keepSpaces, addEllipsis: isTruncated);
            line = new(0, glyphs.Count, line.Width);
        }

        int first = line.First;
        while (first < line.End)
        {
            int run = glyphs[first].Run;
            int end = first + 1;
            while (end < line.End && glyphs[end].Run == run)
                end++;

            var (face, traits, _) = text.Runs[run];
            int count = end - first;
            float left = x;
            using (var font = face.CreateFont(Size))
            {
                var buffer = builder.AllocatePositionedRun(font, count);
                var ids = buffer.Glyphs;
                var points = buffer.Positions;
                for (int i = 0; i < count; i++)
                {
                    var glyph = glyphs[first + i];
                    ids[i] = glyph.Id;
                    points[i] = new SKPoint(x + glyph.X * Size, baseline + glyph.Y * Size);
                    x += glyph.Advance * Size;
                }
            }

            if (traits.Underline || traits.Link != null)
            {
                var box = new SKRect(left, baseline - Size, x, baseline + Size * 0.3f);
                _marks.Add(new LinkMark(box, baseline, traits));
            }
            // Adjacent parts of the same colour are drawn together.
            if (end == line.End || text.Runs[glyphs[end].Run].Traits.Color != traits.Color)
                _pieces.Add(new TextPiece(builder.Build(), traits.Color, baseline));
            first = end;
        }
    }

    /// <summary>Draws the text, with the upper left corner of the frame at the canvas's origin.</summary>
    /// <param name="color">The colour of text without a colour tag. Its alpha applies to all text.</param>
    public void Draw(SKCanvas canvas, TextStyle style, SKColor color, TextGradient gradient)
    {
        if (style.OutlineWidth > 0)
        {
            // The outline is shifted down a little, so that the letters stand out from the background.
            Stroke.StrokeWidth = style.OutlineWidth * Size / style.Size; // Thinner if the text was shrunk.
            Stroke.Color = MultiplyAlpha(style.Outline, color.Alpha);
            foreach (var piece in _pieces)
                canvas.DrawText(piece.Blob, 0, Size * 0.045f, Stroke);
        }

        foreach (var piece in _pieces)
        {
            bool usesGradient = gradient != null && piece.Color == null;
            if (usesGradient)
            {
                float top = piece.Baseline - CapitalHeight * Size;
                Fill.Shader = gradient.GetShader(new SKRect(Bounds.Left, top, Bounds.Right, piece.Baseline));
                Fill.Color = SKColors.White.WithAlpha(color.Alpha); // Only the alpha has an effect on a shader.
            }
            else
                Fill.Color = GetTextColor(piece.Color, color);
            canvas.DrawText(piece.Blob, 0, 0, Fill);
            Fill.Shader = null;
        }

        foreach (var mark in _marks)
        {
            if (!mark.Traits.Underline)
                continue;
            Fill.Color = GetTextColor(mark.Traits.Color, color);
            canvas.DrawRect(mark.Box.Left, mark.Baseline + Size * 0.1f, mark.Box.Width, Size * 0.07f, Fill);
        }
    }

    static SKColor GetTextColor(SKColor? tagColor, SKColor color) =>
        tagColor == null ? color : MultiplyAlpha(tagColor.Value, color.Alpha);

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
