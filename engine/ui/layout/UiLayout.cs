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
        if (rect.IsQueued)
            return;
        rect.IsQueued = true;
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
        if (root.IsLayoutMarked || root == rect && !HasLayoutController(rect))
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
        for (int round = 0; round < MaxRounds && (_resizedRects.Count > 0 || _layoutRoots.Count > 0); round++)
        {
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
                rect.NotifyIfResized();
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
        Measure(root, 0);
        ApplyLayout(root, 0);
        Measure(root, 1);
        ApplyLayout(root, 1);
    }

    static void Measure(RectTransform rect, int axis)
    {
        for (int i = 0; i < rect.ChildCount; i++)
            if (rect.Children[i] is RectTransform { Object.ActiveInHierarchy: true } child)
                Measure(child, axis);
        for (int i = 0; i < rect.Object.Components.Count; i++)
            if (rect.Object.Components[i] is ILayoutElement e && rect.Object.Components[i].Enabled)
                e.Measure(axis);
    }

    static void ApplyLayout(RectTransform rect, int axis)
    {
        // A ContentFitter must resize the rectangle before a layout group places the children in it.
        for (int pass = 0; pass < 2; pass++)
        for (int i = 0; i < rect.Object.Components.Count; i++)
        {
            var c = rect.Object.Components[i];
            bool isItsTurn = c is LayoutGroup ? pass == 1 : pass == 0;
            if (c is not ILayoutController controller || !c.Enabled || !isItsTurn)
                continue;
            if (axis == 0)
                controller.SetLayoutHorizontal();
            else
                controller.SetLayoutVertical();
        }
        for (int i = 0; i < rect.ChildCount; i++)
            if (rect.Children[i] is RectTransform { Object.ActiveInHierarchy: true } child)
                ApplyLayout(child, axis);
    }

    /// <summary>
    /// Returns the size that a rectangle requests. A <see cref="LayoutElement"/> takes precedence over the largest size
    /// of the other components. Without any request, the current size is used, or 0 if the rectangle is flexible.
    /// </summary>
    public static LayoutSize GetWantedSize(RectTransform rect, int axis, float minFlexible = 0)
    {
        float preferred = -1;
        float minLength = 0;
        float flexible = minFlexible;
        bool shrinks = false;
        LayoutSize elementSize = new(-1, -1);
        var components = rect.Object.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is not ILayoutElement e || !components[i].Enabled)
                continue;
            var size = e.GetSize(axis);
            if (e is LayoutElement element)
            {
                elementSize = size;
                minLength = axis == 0 ? element.MinWidth : element.MinHeight;
                continue;
            }
            preferred = Math.Max(preferred, size.Preferred);
            flexible = Math.Max(flexible, size.Flexible);
            shrinks |= size.Shrinks;
        }
        if (elementSize.Preferred >= 0)
            preferred = elementSize.Preferred;
        if (elementSize.Flexible >= 0)
            flexible = elementSize.Flexible;
        if (preferred < 0 && flexible > 0)
            preferred = 0;
        else if (preferred < 0)
            preferred = axis == 0 ? rect.Width : rect.Height;
        return new(Math.Max(preferred, minLength), flexible, shrinks);
    }

    internal static void Reset()
    {
        _resizedRects.Clear();
        _layoutRoots.Clear();
    }
}
