namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Finds named objects in all windows, for the tutorial, flying rewards and tooltips. It also calculates positions that
/// keep tooltips on the screen.
/// </summary>
public sealed class TransformsController : IInitializable, IDisposable
{
    const int BottomLeft = 0;
    const int TopLeft = 1;
    const int TopRight = 2;
    const int BottomRight = 3;

    readonly Vector3[] _tempWorldAnchors = new Vector3[4];
    readonly Vector2[] _tempLimitAnchors = new Vector2[4];
    readonly Vector2[] _tempTargetAnchors = new Vector2[4];
    readonly Dictionary<string, BaseWindow> _registeredViews = [];

    public void Initialize() { }

    public void Dispose() => _registeredViews.Clear();

    // ---- named objects ----

    public void ViewCreated(string viewName, BaseWindow windowComponent) =>
        _registeredViews[viewName] = windowComponent;

    public void ViewDestroyed(string viewName) => _registeredViews.Remove(viewName);

    public BaseWindow GetView(string viewName) =>
        viewName == null ? null : _registeredViews.GetValueOrDefault(viewName);

    public RectTransform GetTransform(TransformFindData findData) =>
        GetView(findData?.ViewName)?.GetTransform(findData.ObjectName);

    /// <summary>
    /// Calls back with the object, at once or when the window registers it. Does nothing if the window does not exist.
    /// </summary>
    public void WaitTransform(TransformFindData findData, Action<RectTransform> action) =>
        GetView(findData?.ViewName)?.WaitTransform(findData.ObjectName, action);

    // ---- staying inside a window ----

    void GetViewportAnchors(RectTransform rect, Vector2[] anchors)
    {
        rect.GetWorldCorners(_tempWorldAnchors);
        for (int i = 0; i < anchors.Length; i++)
            anchors[i] = UiSpace.ToUnits(_tempWorldAnchors[i]);
    }

    /// <summary>Returns how far the target must move to be inside the zone.</summary>
    public Vector2 GetCorrectionOffset(RectTransform limitZone, RectTransform targetTransform)
    {
        GetViewportAnchors(limitZone, _tempLimitAnchors);
        GetViewportAnchors(targetTransform, _tempTargetAnchors);

        var pushRightAndUp = Vector2.Max(GetGap(BottomLeft), default);
        float pushLeft = MathF.Min(GetGap(BottomRight).X, 0);
        float pushDown = MathF.Min(GetGap(TopLeft).Y, 0);
        return pushRightAndUp + new Vector2(pushLeft, pushDown);

        Vector2 GetGap(int corner) => _tempLimitAnchors[corner] - _tempTargetAnchors[corner];
    }

    /// <summary>In pixels.</summary>
    public Vector2 GetLengthBetweenPointAndCursor(RectTransform targetTransform, Vector2 mousePosition) =>
        UiSpace.ToScreen(targetTransform.Position) - mousePosition;

    /// <summary>
    /// Returns the distance from a corner of the zone (0: lower left, then clockwise) to the target, in units of the
    /// canvas.
    /// </summary>
    public Vector2 GetLenthBetweenAnchorPointAndPositionPoint(
        RectTransform limitZone,
        int anchorIndex,
        RectTransform targetTransform
    )
    {
        GetViewportAnchors(limitZone, _tempLimitAnchors);
        return UiSpace.ToUnits(targetTransform.Position) - _tempLimitAnchors[anchorIndex];
    }

    [Unused]
    public bool IsTransformContainsMousePosition(RectTransform targetTransform, Vector2 mousePosition)
    {
        targetTransform.GetWorldCorners(_tempWorldAnchors);
        var min = _tempWorldAnchors[BottomLeft];
        var max = _tempWorldAnchors[TopRight];
        var point = UiSpace.ToWorld(mousePosition);
        return point.X >= min.X && point.X <= max.X && point.Y >= min.Y && point.Y <= max.Y;
    }

    /// <summary>
    /// Calculates how far a tooltip must move to stay inside its window. It may also switch the tooltip to the other
    /// side. The caller adds the result to the tooltip's position.
    /// </summary>
    public TransformCorrectionResult GetTransformCorrection(TransformCorrectionData data)
    {
        var limitTransform = data.ParentView.TransformForTooltips.OrNull() ?? data.ParentView.Object.Rect;
        var limit = limitTransform.Rect;
        var target = data.TargetTransform;
        var bounds = target.GetBoundsIn(limitTransform);
        var pivot = bounds.Center + bounds.Size / 2 * (2 * target.Pivot - Vector2.One);
        // Measured only once, because switching sides changes the target's rectangle.
        float left = pivot.X + target.Rect.Left;
        float right = pivot.X + target.Rect.Right;
        float bottom = pivot.Y + target.Rect.Bottom;
        float top = pivot.Y + target.Rect.Top;

        var shift = Vector2.Zero;
        bool isMirroredX = false;
        bool isMirroredY = false;
        if (bottom < limit.Bottom)
        {
            if (data.EnableMirrorY)
                MirrorY();
            else
                shift.Y = MathF.Min(limit.Bottom - bottom, limit.Top - top);
        }
        if (top > limit.Top)
        {
            if (data.EnableMirrorY)
                MirrorY();
            else
                shift.Y = limit.Top - top;
        }
        if (right > limit.Right)
        {
            if (data.EnableMirrorX)
                MirrorX();
            else
                shift.X = -MathF.Min(right - limit.Right, MathF.Abs(limit.Left - left));
        }
        if (left < limit.Left)
        {
            if (data.EnableMirrorX)
                MirrorX();
            else
                shift.X = limit.Left - left;
        }
        var offset = data.Offset * new Vector2(isMirroredX ? -1 : 1, isMirroredY ? -1 : 1);
        return new()
        {
            AnchoredPosition = shift + offset,
            IsMirrored = isMirroredX,
            IsMirroredY = isMirroredY,
        };

        void MirrorX()
        {
            isMirroredX = true;
            target.Pivot = target.Pivot with { X = 1 - target.Pivot.X };
            if (!data.ConsiderTargetSizeX)
                return;
            float before = target.AnchorMin.X;
            target.AnchorMin = target.AnchorMin with { X = 1 - target.AnchorMax.X };
            target.AnchorMax = target.AnchorMax with { X = 1 - before };
        }

        void MirrorY()
        {
            isMirroredY = true;
            target.Pivot = target.Pivot with { Y = 1 - target.Pivot.Y };
            if (!data.ConsiderTargetSizeY)
                return;
            float before = target.AnchorMin.Y;
            target.AnchorMin = target.AnchorMin with { Y = 1 - target.AnchorMax.Y };
            target.AnchorMax = target.AnchorMax with { Y = 1 - before };
        }
    }
}
