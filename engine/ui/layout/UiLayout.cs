namespace Korvo.Engine;

/// <summary>Runs the layout passes of the interface, but only for the parts that have changed.</summary>
public static class UiLayout
{
    /// <summary>The maximum number of passes per frame, in case several layouts keep changing each other.</summary>
    const int MaxRounds = 8;

    static List<RectTransform> _resizedRects = [];
    static List<RectTransform> _resizedRectsInProgress = [];
    static List<RectTransform> _layoutRoots = [];
    static List<RectTransform> _layoutRootsInProgress = [];

    internal static void MarkSizeChanged(RectTransform rect)
    {
        if (rect.IsSizeMarked)
            return;
        rect.IsSizeMarked = true;
        _resizedRects.Add(rect);
    }

    /// <summary>
    /// Schedules a layout pass for the outermost layout around this rectangle, before the next frame is drawn. Inactive
    /// rectangles are ignored, because they are laid out when they appear.
    /// </summary>
    public static void MarkForLayout(RectTransform rect)
    {
        if (rect is not { IsAlive: true, Object.ActiveInHierarchy: true })
            return;

        var root = rect;
        while (root.Parent is RectTransform parent && HasLayoutGroup(parent))
            root = parent;
        if (root.IsLayoutMarked)
            return;

        // A rectangle without a layout around it only needs a pass if it has a layout itself.
        if (root == rect && !HasLayoutController(rect))
            return;

        root.IsLayoutMarked = true;
        _layoutRoots.Add(root);
    }

    static bool HasLayoutGroup(RectTransform rect)
    {
        foreach (var c in rect.Object.Components)
            if (c is LayoutGroup { Enabled: true })
                return true;
        return false;
    }

    static bool HasLayoutController(RectTransform rect)
    {
        foreach (var c in rect.Object.Components)
            if (c is ILayoutController && c.Enabled)
                return true;
        return false;
    }

    internal static void UpdateLayout()
    {
        for (int round = 0; round < MaxRounds; round++)
        {
            if (_resizedRects.Count == 0 && _layoutRoots.Count == 0)
                return;

            // Both lists are swapped before they are processed, because a layout can mark other rectangles.
            (_layoutRootsInProgress, _layoutRoots) = (_layoutRoots, _layoutRootsInProgress);
            foreach (var root in _layoutRootsInProgress)
            {
                root.IsLayoutMarked = false;
                if (root.IsAlive && root.Object.ActiveInHierarchy)
                    LayOutTree(root);
            }
            _layoutRootsInProgress.Clear();

            (_resizedRectsInProgress, _resizedRects) = (_resizedRects, _resizedRectsInProgress);
            foreach (var rect in _resizedRectsInProgress)
                rect.NotifyIfResized(); // also resets IsSizeMarked
            _resizedRectsInProgress.Clear();
        }
    }

    /// <summary>Lays out a rectangle and everything below it at once, for callers that need the sizes now.</summary>
    public static void RebuildNow(RectTransform rect)
    {
        if (!rect || !rect.Object.ActiveInHierarchy)
            return;
        LayOutTree(rect);
    }

    static void LayOutTree(RectTransform root)
    {
        // Widths first, because the height of a text depends on its width.
        Measure(root, axis: 0);
        ApplyLayout(root, axis: 0);
        Measure(root, axis: 1);
        ApplyLayout(root, axis: 1);
    }

    static void Measure(RectTransform rect, int axis)
    {
        // Children first, because a layout group adds up their sizes.
        for (int i = 0; i < rect.ChildCount; i++)
        {
            if (rect.Children[i] is RectTransform { Object.ActiveInHierarchy: true } child)
                Measure(child, axis);
        }
        for (int i = 0; i < rect.Object.Components.Count; i++)
        {
            var c = rect.Object.Components[i];
            if (c is ILayoutElement element && c.Enabled)
                element.Measure(axis);
        }
    }

    static void ApplyLayout(RectTransform rect, int axis)
    {
        // A ContentFitter must resize the rectangle before a layout group places the children in it.
        ApplyOwnLayout(rect, axis, isGroupPass: false);
        ApplyOwnLayout(rect, axis, isGroupPass: true);

        for (int i = 0; i < rect.ChildCount; i++)
        {
            if (rect.Children[i] is RectTransform { Object.ActiveInHierarchy: true } child)
                ApplyLayout(child, axis);
        }
    }

    /// <summary>Runs either the layout groups of this rectangle, or its other layout controllers.</summary>
    static void ApplyOwnLayout(RectTransform rect, int axis, bool isGroupPass)
    {
        for (int i = 0; i < rect.Object.Components.Count; i++)
        {
            var c = rect.Object.Components[i];
            bool isGroup = c is LayoutGroup;
            if (c is not ILayoutController controller || !c.Enabled || isGroup != isGroupPass)
                continue;

            if (axis == 0)
                controller.SetLayoutHorizontal();
            else
                controller.SetLayoutVertical();
        }
    }

    /// <summary>
    /// Returns the size that a rectangle requests. A <see cref="LayoutElement"/> takes precedence over the largest size
    /// of the other components. Without any request, the current size is used, or 0 if the rectangle is flexible.
    /// </summary>
    /// <param name="minFlexible">
    /// 1 if the layout also stretches elements that do not request it. A <see cref="LayoutElement"/> can forbid this.
    /// </param>
    public static LayoutSize GetWantedSize(RectTransform rect, int axis, float minFlexible = 0)
    {
        float preferred = -1;
        float minLength = 0;
        float flexible = minFlexible;
        bool shrinks = false;
        LayoutSize overrides = new(-1, -1);
        var components = rect.Object.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is not ILayoutElement component || !components[i].Enabled)
                continue;

            var size = component.GetSize(axis);
            if (component is LayoutElement element)
            {
                overrides = size;
                minLength = axis == 0 ? element.MinWidth : element.MinHeight;
                continue;
            }
            preferred = Math.Max(preferred, size.Preferred);
            flexible = Math.Max(flexible, size.Flexible);
            shrinks |= size.Shrinks;
        }

        if (overrides.Preferred >= 0)
            preferred = overrides.Preferred;
        if (overrides.Flexible >= 0)
            flexible = overrides.Flexible;
        if (preferred < 0)
            preferred = flexible > 0 ? 0 : rect.Size[axis];
        return new(Math.Max(preferred, minLength), flexible, shrinks);
    }

    internal static void Reset()
    {
        _resizedRects.Clear();
        _layoutRoots.Clear();
    }
}
