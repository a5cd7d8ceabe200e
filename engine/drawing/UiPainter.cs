namespace Korvo.Engine;

using System.Runtime.InteropServices;
using SkiaSharp;

/// <summary>
/// Keeps an image of the whole interface up to date. Graphics that have changed mark their areas as dirty, and only
/// what touches a dirty area is drawn again.
/// </summary>
internal sealed class UiPainter
{
    /// <summary>How a graphic was drawn last.</summary>
    sealed class DrawnState
    {
        /// <summary>
        /// The visible area in pixels, without the parts that masks cut off. Empty if the graphic is not visible.
        /// </summary>
        public SKRectI Area;

        /// <summary>The position in the drawing order, or -1 if the graphic is not drawn.</summary>
        public int DrawIndex = -1;
        public bool IsStillDrawn;
    }

    readonly List<Graphic> _drawOrder = [];
    readonly DirtyRegion _dirty = new();
    readonly CoveredArea _coveredArea = new();
    readonly Action<Graphic> _onGraphicChanged;
    int _width;
    int _height;

    public UiPainter() => _onGraphicChanged = OnGraphicChanged;

    /// <summary>The areas of the image that are not empty.</summary>
    public IReadOnlyList<SKRectI> CoveredAreas => _coveredArea.Rectangles;

    /// <summary>Makes the next <see cref="UpdateChangedAreas"/> draw everything again.</summary>
    public void InvalidateAll() => _width = 0;

    /// <summary>
    /// Collects the areas that must be drawn again, and updates <see cref="CoveredAreas"/>. False if the image is up to
    /// date.
    /// </summary>
    public bool UpdateChangedAreas(int width, int height)
    {
        bool redrawsAll = width != _width || height != _height; // Also true after InvalidateAll.
        _width = width;
        _height = height;
        _dirty.Clear();
        if (redrawsAll)
            _dirty.Add(new SKRectI(0, 0, width, height));

        UpdateOrder(Canvas.GraphicsInDrawOrder);
        foreach (var graphic in _drawOrder)
            (graphic as RawImage)?.CheckForChanges(); // Other graphics report their changes themselves.
        Graphic.ProcessChanges(_onGraphicChanged); // Updates the areas of the changed graphics.
        if (redrawsAll)
        {
            // With another size, all graphics cover other pixels.
            foreach (var graphic in _drawOrder)
                GetDrawnState(graphic).Area = GetDrawnArea(graphic);
        }
        if (_dirty.IsEmpty)
            return false;

        _coveredArea.Clear(width, height);
        foreach (var graphic in _drawOrder)
            _coveredArea.Add(GetDrawnState(graphic).Area);
        _coveredArea.BuildRectangles();
        return true;
    }

    /// <summary>
    /// Draws the areas that <see cref="UpdateChangedAreas"/> has collected. The canvas must still show the previous frame.
    /// </summary>
    /// <param name="gpu">The context of a canvas on the graphics card; null for a canvas in main memory.</param>
    public void Draw(SKCanvas canvas, GRContext gpu = null)
    {
        for (int i = 0; i < _dirty.Areas.Count; i++)
            Redraw(canvas, gpu, _dirty.Areas[i]);
    }

    /// <summary>Marks the areas of graphics that have appeared, disappeared or moved in the drawing order.</summary>
    void UpdateOrder(List<Graphic> order)
    {
        if (CollectionsMarshal.AsSpan(order).SequenceEqual(CollectionsMarshal.AsSpan(_drawOrder)))
            return;

        // Marks graphics that are new, or that now cover one that was in front of them.
        int highestOldIndex = -1;
        for (int i = 0; i < order.Count; i++)
        {
            var state = GetDrawnState(order[i]);
            state.IsStillDrawn = true;
            bool isNew = state.DrawIndex < 0;
            bool wasBehindAnother = state.DrawIndex < highestOldIndex;
            if (isNew)
                state.Area = GetDrawnArea(order[i]);
            if (isNew || wasBehindAnother)
                _dirty.Add(state.Area);
            else
                highestOldIndex = state.DrawIndex;
        }

        // Marks graphics that have disappeared.
        foreach (var graphic in _drawOrder)
        {
            var state = GetDrawnState(graphic);
            if (state.IsStillDrawn)
                continue;
            _dirty.Add(state.Area);
            state.Area = SKRectI.Empty;
            state.DrawIndex = -1;
        }

        _drawOrder.Clear();
        _drawOrder.AddRange(order);
        for (int i = 0; i < _drawOrder.Count; i++)
        {
            var state = GetDrawnState(_drawOrder[i]);
            state.DrawIndex = i;
            state.IsStillDrawn = false;
        }
    }

    static DrawnState GetDrawnState(Graphic graphic) => (DrawnState)(graphic.PainterState ??= new DrawnState());

    void OnGraphicChanged(Graphic graphic)
    {
        var state = GetDrawnState(graphic);
        _dirty.Add(state.Area);
        bool isDrawn = state.DrawIndex >= 0;
        if (!isDrawn)
            return;

        state.Area = GetDrawnArea(graphic);
        _dirty.Add(state.Area);
    }

    void Redraw(SKCanvas canvas, GRContext gpu, SKRectI area)
    {
        canvas.Save();
        canvas.ClipRect(area);
        canvas.Clear(SKColors.Transparent);
        foreach (var graphic in _drawOrder)
        {
            var state = GetDrawnState(graphic);
            if (!state.Area.IntersectsWith(area))
                continue;

            int saveCount = canvas.Save();
            if (graphic.Inherited.Mask != null)
                canvas.ClipRect(GetClipArea(graphic));
            canvas.Concat(GetPixelMatrix(graphic.Transform));

            var box = graphic.Object.Rect.LocalRect.ToSkia();
            try
            {
                graphic.Draw(new PaintContext(canvas, box, UiSpace.Scale, GetAlpha(graphic), gpu));
            }
            catch (Exception e)
            {
                Faults.Report(e, $"Drawing \"{graphic.Name}\" failed");
            }
            canvas.RestoreToCount(saveCount); // The graphic may have failed before it could restore the canvas.
        }
        canvas.Restore();
    }

    static float GetAlpha(Graphic graphic) => graphic.Inherited.Alpha * graphic.RenderAlpha;

    /// <summary>The matrix from an object's own space, with y pointing down, to pixels.</summary>
    SKMatrix GetPixelMatrix(Transform transform)
    {
        var m = transform.LocalToWorld;
        float pixelsPerUnit = _height / UiSpace.WorldHeight;
        return new SKMatrix
        {
            ScaleX = m.M11 * pixelsPerUnit,
            SkewX = -m.M21 * pixelsPerUnit,
            TransX = m.M41 * pixelsPerUnit + _width / 2f,
            SkewY = -m.M12 * pixelsPerUnit,
            ScaleY = m.M22 * pixelsPerUnit,
            TransY = _height / 2f - m.M42 * pixelsPerUnit,
            Persp2 = 1,
        };
    }

    SKRectI GetDrawnArea(Graphic graphic)
    {
        if (graphic.DrawsNothing || GetAlpha(graphic) <= 0)
            return SKRectI.Empty;

        var r = graphic.Object.Rect.LocalRect;
        float outset = graphic.Outset;
        var box = new SKRect(r.Left - outset, -r.Top - outset, r.Right + outset, -r.Bottom + outset);
        var bounds = GetPixelMatrix(graphic.Transform).MapRect(box);

        // One more pixel on each side, because images are moved to whole pixels.
        var area = new SKRectI(
            (int)MathF.Floor(bounds.Left) - 1,
            (int)MathF.Floor(bounds.Top) - 1,
            (int)MathF.Ceiling(bounds.Right) + 1,
            (int)MathF.Ceiling(bounds.Bottom) + 1
        );
        area = Intersect(area, new SKRectI(0, 0, _width, _height));
        return graphic.Inherited.Mask == null ? area : Intersect(area, GetClipArea(graphic));
    }

    /// <summary>The area that the masks above a graphic leave visible.</summary>
    SKRectI GetClipArea(Graphic graphic)
    {
        var clip = new SKRectI(0, 0, _width, _height);
        for (var mask = graphic.Inherited.Mask; mask != null; mask = mask.Outer)
        {
            if (!mask.IsActiveAndEnabled)
                continue;

            var bounds = GetPixelMatrix(mask.Transform).MapRect(mask.Clip.ToSkia());
            clip = Intersect(clip, SKRectI.Round(bounds));
        }
        return clip;
    }

    static SKRectI Intersect(SKRectI a, SKRectI b)
    {
        // If the rectangles only touch, Skia returns one that has a position but no area.
        var both = SKRectI.Intersect(a, b);
        return both.Width > 0 && both.Height > 0 ? both : SKRectI.Empty;
    }
}
