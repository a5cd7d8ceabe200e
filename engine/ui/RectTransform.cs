namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// A rectangle with a position and size relative to its parent. The two anchors are points in the parent, from 0 to 1.
/// The size is the distance between them plus <see cref="SizeDelta"/>, and <see cref="AnchoredPosition"/> is the offset
/// from the anchors to the pivot.
/// </summary>
public sealed class RectTransform : Transform
{
    Vector2 _anchorMin = new(0.5f);
    Vector2 _anchorMax = new(0.5f);
    Vector2 _pivot = new(0.5f);
    Vector2 _anchoredPosition;
    Vector2 _sizeDelta = new(100);
    Vector2 _size;
    Vector2 _reportedSize;
    bool _isValid;

    // Set by UiLayout while it remembers this rectangle for the next layout: because its size may have changed, or because
    // its layout must be computed.
    internal bool IsSizeMarked;
    internal bool IsLayoutMarked;

    public RectTransform() => UiLayout.MarkSizeChanged(this);

    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => SetField(ref _anchorMin, value);
    }
    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => SetField(ref _anchorMax, value);
    }
    public Vector2 Pivot
    {
        get => _pivot;
        set => SetField(ref _pivot, value);
    }
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set => SetField(ref _anchoredPosition, value);
    }
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => SetField(ref _sizeDelta, value);
    }

    void SetField(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        MarkRectChanged();
    }

    public Vector2 Size
    {
        get
        {
            ResolvePlacement();
            return _size;
        }
    }
    public float Width => Size.X;
    public float Height => Size.Y;

    /// <summary>The rectangle in local space, where the pivot is at (0, 0).</summary>
    public Rect LocalRect
    {
        get
        {
            ResolvePlacement();
            return new(-_pivot.X * _size.X, -_pivot.Y * _size.Y, _size.X, _size.Y);
        }
    }

    /// <summary>
    /// The offset from the lower left anchor to the lower left corner. <see cref="OffsetMax"/> is the same for the
    /// upper right.
    /// </summary>
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set => SetOffsets(value, OffsetMax);
    }

    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set => SetOffsets(OffsetMin, value);
    }

    void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        AnchoredPosition = min + _sizeDelta * _pivot;
    }

    /// <summary>Sets the size, independent of the anchors.</summary>
    public void SetSize(Vector2 size) => SizeDelta = size - ParentSize * (_anchorMax - _anchorMin);

    /// <summary>
    /// Moves the rectangle to where the camera shows a point of the 3D world. Movements of less than half a pixel are
    /// ignored, because each one redraws the rectangle.
    /// </summary>
    public void MoveOverWorldPoint(Vector3 worldPoint, Camera camera)
    {
        var screenPoint = camera.WorldToScreen(worldPoint).AsVector2();
        var interfacePoint = UiSpace.ToWorld(screenPoint);
        float distanceInPixels = Vector3.Distance(interfacePoint, Position) * Device.Height / UiSpace.WorldHeight;
        if (distanceInPixels > 0.5f)
            Position = interfacePoint;
    }

    /// <summary>Fills the parent, except for the given margins.</summary>
    public void FillParent(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        SetOffsets(new(left, bottom), new(-right, -top));
    }

    Vector2 ParentSize => (Parent as RectTransform)?.Size ?? default;

    private protected override void ResolvePlacement()
    {
        if (_isValid)
            return;
        _isValid = true;

        var parentRect = (Parent as RectTransform)?.LocalRect ?? default;
        _size = parentRect.Size * (_anchorMax - _anchorMin) + _sizeDelta;

        // The offset is measured from the point between the anchors that corresponds to the pivot.
        var anchor = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
        var position = parentRect.Min + parentRect.Size * anchor + _anchoredPosition;
        _localPosition = new(position, _localPosition.Z);
    }

    private protected override void SetLocalPosition(Vector3 value)
    {
        var moved = value - LocalPosition;
        _localPosition = value;
        _anchoredPosition += new Vector2(moved.X, moved.Y);
        MarkTransformChanged();
    }

    private protected override void OnParentChanged() => MarkRectChanged();

    /// <summary>Invalidates the size and position. They are computed again when they are next read.</summary>
    internal void MarkRectChanged()
    {
        MarkSizeChanged();
        MarkTransformChanged();
    }

    void MarkSizeChanged()
    {
        // If this rectangle is still invalid, so are all below it, because reading one of them would have updated this
        // one.
        if (!_isValid && IsSizeMarked)
            return;
        _isValid = false;
        UiLayout.MarkSizeChanged(this);
        foreach (var child in Children)
            (child as RectTransform)?.MarkSizeChanged();
    }

    /// <summary>Notifies the components if the size has changed since the last call.</summary>
    internal void NotifyIfResized()
    {
        IsSizeMarked = false;
        if (!IsAlive || Size == _reportedSize)
            return;

        _reportedSize = Size;
        for (int i = 0; i < Object.Components.Count; i++)
        {
            var c = Object.Components[i];
            if (c.IsCreated)
                Hook.RectChanged.Invoke(c);
        }
    }

    internal override void MarkForLayout() => UiLayout.MarkForLayout(this);

    // ---- corners: lower left, upper left, upper right, lower right ----

    public void GetLocalCorners(Span<Vector3> corners)
    {
        var r = LocalRect;
        corners[0] = new(r.Left, r.Bottom, 0);
        corners[1] = new(r.Left, r.Top, 0);
        corners[2] = new(r.Right, r.Top, 0);
        corners[3] = new(r.Right, r.Bottom, 0);
    }

    public void GetWorldCorners(Span<Vector3> corners)
    {
        GetLocalCorners(corners);
        var world = LocalToWorld;
        for (int i = 0; i < 4; i++)
            corners[i] = Vector3.Transform(corners[i], world);
    }

    /// <summary>The axis-aligned bounds of this rectangle in another object's space.</summary>
    public Rect GetBoundsIn(Transform space)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        GetLocalCorners(corners);
        var matrix = GetMatrixTo(space);
        Vector2 min = new(float.MaxValue);
        Vector2 max = new(float.MinValue);
        foreach (var corner in corners)
        {
            var p = Vector3.Transform(corner, matrix);
            min = Vector2.Min(min, new(p.X, p.Y));
            max = Vector2.Max(max, new(p.X, p.Y));
        }
        return Rect.FromMinMax(min, max);
    }

    /// <summary>Whether the rectangle contains a point, given in pixels of the window.</summary>
    public bool Contains(Vector2 screenPoint) => TryGetLocalPoint(screenPoint, out var p) && LocalRect.Contains(p);

    /// <summary>Converts window pixels to local space. Returns false if the object has a scale of 0.</summary>
    public bool TryGetLocalPoint(Vector2 screenPoint, out Vector2 point)
    {
        point = ToLocal(UiSpace.ToWorld(screenPoint)).AsVector2();

        // With a scale of 0, the whole matrix is 0.
        return WorldToLocal.M44 != 0;
    }
}
