namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Finds the places in all windows by name, for the tutorial, flying rewards and tooltips. It also calculates positions
/// that keep tooltips on the screen.
/// </summary>
public sealed class TransformsController : IInitializable, IDisposable
{
    // The indices of the corners, which some names call anchors.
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

    // ---- places ----

    public void ViewCreated(string viewName, BaseWindow windowComponent) =>
        _registeredViews[viewName] = windowComponent;

    public void ViewDestroyed(string viewName) => _registeredViews.Remove(viewName);

    public BaseWindow GetView(string viewName) =>
        viewName == null ? null : _registeredViews.GetValueOrDefault(viewName);

    public RectTransform GetTransform(TransformFindData findData) =>
        GetView(findData?.ViewName)?.GetTransform(findData.ObjectName);

    /// <summary>
    /// Calls back with the place, at once or when the window registers it. Does nothing if the window does not exist.
    /// </summary>
    public void WaitTransform(TransformFindData findData, Action<RectTransform> action) =>
        GetView(findData?.ViewName)?.WaitTransform(findData.ObjectName, action);

    // ---- staying inside a window ----

    /// <summary>Writes the corners into the array, in units of the canvas.</summary>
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
    /// Calculates the position of a tooltip: the offset from its control, changed so that it stays inside its window. If
    /// the data allows it, a tooltip that does not fit changes to the other side of its control instead. For this, the
    /// method itself changes the tooltip's pivot and, on request, its anchors.
    /// </summary>
    public TransformCorrectionResult GetTransformCorrection(TransformCorrectionData data)
    {
        var limitTransform = data.ParentView.TransformForTooltips.OrNull() ?? data.ParentView.Object.Rect;
        var limit = limitTransform.LocalRect;
        var target = data.TargetTransform;

        // The target's own rectangle is relative to its pivot.
        var bounds = target.GetBoundsIn(limitTransform);
        var pivot = bounds.Center + bounds.Size / 2 * (2 * target.Pivot - Vector2.One);
        float left = pivot.X + target.LocalRect.Left;
        float right = pivot.X + target.LocalRect.Right;
        float bottom = pivot.Y + target.LocalRect.Bottom;
        float top = pivot.Y + target.LocalRect.Top;

        bool isMirroredX = data.EnableMirrorX && (left < limit.Left || right > limit.Right);
        bool isMirroredY = data.EnableMirrorY && (bottom < limit.Bottom || top > limit.Top);

        // If it cannot change sides, at least its upper left corner is moved into the window.
        float moveX = data.EnableMirrorX ? 0 : MathF.Max(limit.Left - left, MathF.Min(limit.Right - right, 0));
        float moveY = data.EnableMirrorY ? 0 : MathF.Min(limit.Top - top, MathF.Max(limit.Bottom - bottom, 0));

        // A tooltip that is larger than the window is mirrored for each side on which it does not fit. That restores its
        // pivot and anchors, but it still counts as mirrored.
        bool isTooWide = left < limit.Left && right > limit.Right;
        bool isTooHigh = bottom < limit.Bottom && top > limit.Top;
        if (isMirroredX && !isTooWide)
            MirrorX(target, movesAnchors: data.ConsiderTargetSizeX);
        if (isMirroredY && !isTooHigh)
            MirrorY(target, movesAnchors: data.ConsiderTargetSizeY);

        var offset = data.Offset * new Vector2(isMirroredX ? -1 : 1, isMirroredY ? -1 : 1);
        return new()
        {
            AnchoredPosition = offset + new Vector2(moveX, moveY),
            IsMirrored = isMirroredX,
            IsMirroredY = isMirroredY,
        };
    }

    static void MirrorX(RectTransform target, bool movesAnchors)
    {
        target.Pivot = target.Pivot with { X = 1 - target.Pivot.X };
        if (!movesAnchors)
            return;
        float before = target.AnchorMin.X;
        target.AnchorMin = target.AnchorMin with { X = 1 - target.AnchorMax.X };
        target.AnchorMax = target.AnchorMax with { X = 1 - before };
    }

    static void MirrorY(RectTransform target, bool movesAnchors)
    {
        target.Pivot = target.Pivot with { Y = 1 - target.Pivot.Y };
        if (!movesAnchors)
            return;
        float before = target.AnchorMin.Y;
        target.AnchorMin = target.AnchorMin with { Y = 1 - target.AnchorMax.Y };
        target.AnchorMax = target.AnchorMax with { Y = 1 - before };
    }
}
