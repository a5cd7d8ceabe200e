namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Paints the layers of a style into a rectangle. y points down.</summary>
internal static class BoxPainter
{
    static readonly SKPaint Paint = new() { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };
    static readonly SKRoundRect SharedRoundRect = new();
    static readonly SKPoint[] SharedRadii = new SKPoint[4];

    /// <param name="scale">Pixels per unit, to select the size of images.</param>
    /// <param name="tip">Where the tail of a speech bubble points.</param>
    /// <param name="alpha">
    /// Fades each fill and line separately, so that lower layers show through. Images are not faded, because the caller
    /// fades a style with images as a whole.
    /// </param>
    public static void Draw(
        SKCanvas canvas,
        SKRect box,
        ComputedStyle style,
        float scale,
        SKPoint tip = default,
        float alpha = 1
    )
    {
        foreach (var layer in style.Layers)
        {
            if (layer.IsClipped)
            {
                canvas.Save();
                ClipToShape(canvas, box, style, tip);
            }
            switch (layer.Kind)
            {
                case LayerKind.Fill or LayerKind.Line:
                    DrawShape(canvas, box, style, layer, tip, alpha);
                    break;
                case LayerKind.Picture:
                    DrawPicture(canvas, box, layer, scale);
                    break;
                case LayerKind.Corners:
                    DrawCorners(canvas, box, layer, scale);
                    break;
                case LayerKind.Tile:
                    DrawTiles(canvas, box, style, layer, tip, scale);
                    break;
            }
            if (layer.IsClipped)
                canvas.Restore();
        }
    }

    /// <summary>Clips everything that is drawn from now on to the shape of the box.</summary>
    public static void ClipToShape(SKCanvas canvas, SKRect box, ComputedStyle style, SKPoint tip = default)
    {
        if (style.Shape == BoxShape.Round)
            canvas.ClipRoundRect(GetRoundRect(box, style, layer: null, layerRect: box), antialias: true);
        else
        {
            using var path = CreatePath(box, style, tip);
            canvas.ClipPath(path, antialias: true);
        }
    }

    static void DrawShape(SKCanvas canvas, SKRect box, ComputedStyle style, StyleLayer layer, SKPoint tip, float alpha)
    {
        float side = Math.Min(box.Width, box.Height);
        float blur = layer.Blur.ToUnits(side);
        var r = layer.ApplyMargins(box);
        if (r.Width <= 0 || r.Height <= 0)
            return;

        Paint.Style = layer.Kind == LayerKind.Line ? SKPaintStyle.Stroke : SKPaintStyle.Fill;
        Paint.StrokeWidth = layer.LineWidth.ToUnits(side);
        bool isGradient = layer.Colors.Length > 1;
        var color = isGradient ? SKColors.White : layer.Colors[0];
        Paint.Color = color.ToColor().ToSkia(alpha); // Multiplies the colour's own alpha by this one.
        Paint.Shader = isGradient ? layer.GetGradientShader(r) : null;
        Paint.MaskFilter = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null;

        DrawLayerShape(canvas, box, style, layer, r, tip);

        Paint.Shader = null; // Not disposed, because the layer caches it.
        if (blur > 0)
        {
            Paint.MaskFilter.Dispose();
            Paint.MaskFilter = null;
        }
    }

    /// <summary>Draws the shape of a layer with <see cref="Paint"/>.</summary>
    static void DrawLayerShape(
        SKCanvas canvas,
        SKRect box,
        ComputedStyle style,
        StyleLayer layer,
        SKRect layerRect,
        SKPoint tip
    )
    {
        bool isRound = style.Shape == BoxShape.Round || layer.Radius != null;
        if (isRound)
            canvas.DrawRoundRect(GetRoundRect(box, style, layer, layerRect), Paint);
        else
        {
            using var path = CreatePath(layerRect, style, tip);
            canvas.DrawPath(path, Paint);
        }
    }

    /// <summary>Returns the shape of a layer. The result is only valid until the next call.</summary>
    /// <param name="layer">Null for the box itself.</param>
    /// <param name="layerRect">The box without the margins of the layer.</param>
    static SKRoundRect GetRoundRect(SKRect box, ComputedStyle style, StyleLayer layer, SKRect layerRect)
    {
        float side = Math.Min(box.Width, box.Height);
        float maxRadius = Math.Min(layerRect.Width, layerRect.Height) / 2;
        for (int i = 0; i < 4; i++) // Clockwise from the upper left corner.
        {
            bool hasOwnRadius = layer?.Radius != null;
            float radius = (hasOwnRadius ? layer.Radius.Value : style.Corners[i]).ToUnits(side);
            if (!hasOwnRadius && radius > 0)
            {
                // The radius changes with the margins of the layer, so that they have the same width around the corner.
                float marginX = IsLeft(i) ? layerRect.Left - box.Left : box.Right - layerRect.Right;
                float marginY = IsUpper(i) ? layerRect.Top - box.Top : box.Bottom - layerRect.Bottom;
                radius -= Math.Min(marginX, marginY);
            }
            radius = Math.Clamp(radius, 0, maxRadius);
            SharedRadii[i] = new(radius, radius);
        }
        SharedRoundRect.SetRectRadii(layerRect, SharedRadii);
        return SharedRoundRect;
    }

    // Corners are counted clockwise from the upper left.
    static bool IsLeft(int corner) => corner is 0 or 3;

    static bool IsUpper(int corner) => corner < 2;

    static SKPath CreatePath(SKRect rect, ComputedStyle style, SKPoint tip)
    {
        // These shapes have the same size at all corners.
        float cornerSize = style.Corners[0].ToUnits(Math.Min(rect.Width, rect.Height));
        return style.Shape == BoxShape.Pointed
            ? CreatePointedPath(rect, cornerSize)
            : CreateBubblePath(rect, cornerSize, tip);
    }

    static SKPath CreatePointedPath(SKRect rect, float pointLength)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(rect.Left, rect.MidY);
        builder.LineTo(rect.Left + pointLength, rect.Top);
        builder.LineTo(rect.Right - pointLength, rect.Top);
        builder.LineTo(rect.Right, rect.MidY);
        builder.LineTo(rect.Right - pointLength, rect.Bottom);
        builder.LineTo(rect.Left + pointLength, rect.Bottom);
        builder.Close();
        return builder.Detach();
    }

    /// <summary>Creates a speech bubble. If the tip is inside the rectangle, it has no tail.</summary>
    static SKPath CreateBubblePath(SKRect rect, float radius, SKPoint tip)
    {
        const float overlap = 3;
        using var builder = new SKPathBuilder();
        builder.AddRoundRect(rect, radius, radius);
        var body = builder.Detach();
        if (rect.Contains(tip.X, tip.Y))
            return body;

        // The tail starts at the upper or lower edge, as close to the tip as the corners allow.
        float halfWidth = radius * 0.8f;
        float room = Math.Max(0, rect.Width / 2 - radius - halfWidth);
        float x = Math.Clamp(tip.X, rect.MidX - room, rect.MidX + room);
        float y = tip.Y > rect.MidY ? rect.Bottom - overlap : rect.Top + overlap;
        using var tailBuilder = new SKPathBuilder();
        tailBuilder.MoveTo(x - halfWidth, y);
        tailBuilder.LineTo(tip);
        tailBuilder.LineTo(x + halfWidth, y);
        tailBuilder.Close();
        using var tail = tailBuilder.Detach();

        using (body)
            return body.Op(tail, SKPathOp.Union);
    }

    // ---- images ----

    static void DrawPicture(SKCanvas canvas, SKRect box, StyleLayer layer, float scale)
    {
        var sprite = UiTheme.GetPicture(layer.Picture);
        if (sprite == null)
            return;

        var r = layer.ApplyMargins(box);
        float height = layer.PictureSize.ToUnits(Math.Min(box.Width, box.Height));
        float width = height * sprite.Size.X / sprite.Size.Y;
        float centerX = r.Left + r.Width * layer.PicturePosition.X;
        float centerY = r.Top + r.Height * layer.PicturePosition.Y;
        var target = SKRect.Create(centerX - width / 2, centerY - height / 2, width, height);
        DrawSprite(canvas, sprite, target, scale);
    }

    static void DrawCorners(SKCanvas canvas, SKRect box, StyleLayer layer, float scale)
    {
        var sprite = UiTheme.GetPicture(layer.Picture);
        if (sprite == null)
            return;

        var r = layer.ApplyMargins(box);
        float size = layer.PictureSize.ToUnits(Math.Min(box.Width, box.Height));
        for (int i = 0; i < 4; i++)
        {
            // With "at-top" or "at-bottom", only the corners at that edge are drawn.
            bool isAtOtherEdge = IsUpper(i) ? layer.PicturePosition.Y == 1 : layer.PicturePosition.Y == 0;
            if (isAtOtherEdge)
                continue;

            canvas.Save();
            canvas.Translate(IsLeft(i) ? r.Left : r.Right, IsUpper(i) ? r.Top : r.Bottom);
            canvas.RotateDegrees(90 * i);
            DrawSprite(canvas, sprite, SKRect.Create(0, 0, size, size), scale);
            canvas.Restore();
        }
    }

    static void DrawTiles(SKCanvas canvas, SKRect box, ComputedStyle style, StyleLayer layer, SKPoint tip, float scale)
    {
        var sprite = UiTheme.GetPicture(layer.Picture);
        if (sprite == null)
            return;

        var r = layer.ApplyMargins(box);
        float tileSize = layer.PictureSize.ToUnits(Math.Min(box.Width, box.Height));
        int tilePixels = Math.Max(1, (int)MathF.Ceiling(tileSize * scale));

        // The cache has rectangles as keys. This one only stores four values on which the shader depends.
        var key = new SKRect(r.Left, r.Top, tileSize, tilePixels);
        var shader = layer.Shaders.Find(key);
        if (shader == null)
        {
            var tile = sprite.GetImage(tilePixels, tilePixels);
            float unitsPerPixel = tileSize / tilePixels;
            var place = SKMatrix.CreateScaleTranslation(unitsPerPixel, unitsPerPixel, r.Left, r.Top);
            shader = tile.ToShader(
                SKShaderTileMode.Repeat,
                SKShaderTileMode.Repeat,
                ImagePainter.MipmapSampling,
                place
            );
            layer.Shaders.Add(key, shader);
        }

        Paint.Style = SKPaintStyle.Fill;
        Paint.Color = SKColors.White;
        Paint.Shader = shader;
        DrawLayerShape(canvas, box, style, layer, r, tip);
        Paint.Shader = null;
    }

    static void DrawSprite(SKCanvas canvas, Sprite sprite, SKRect target, float scale)
    {
        Paint.Color = SKColors.White;
        var image = sprite.GetImage(
            ImagePainter.ToPixels(target.Width, scale),
            ImagePainter.ToPixels(target.Height, scale)
        );
        ImagePainter.Draw(canvas, image, target, scale, Paint);
    }
}
