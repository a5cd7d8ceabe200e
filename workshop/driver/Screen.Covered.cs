namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

// Finds elements that cover texts or buttons.
public static partial class Screen
{
    /// <summary>The points of a button that are tested, as fractions of its width and height.</summary>
    static readonly float[] CoverageSamples = [0.1f, 0.3f, 0.5f, 0.7f, 0.9f];

    /// <summary>How many pixels of a text may lie under another element, such as the edge of a picture.</summary>
    const float MaxOverlap = 2;

    /// <summary>
    /// Finds texts and buttons that are partly covered, and buttons that are partly outside the window. Elements that
    /// are completely hidden are fine, for example below a popup. Hints and opened lists may cover others.
    /// </summary>
    public static IEnumerable<Flaw> FindCoveredElements()
    {
        var graphics = VisibleGraphics;
        // One pixel smaller than the window, because in a scaled window an overlay can end slightly before the edge.
        var all = Window.Grow(-1);
        int overlayIndex = Array.FindLastIndex(
            graphics,
            g => g.RaycastTarget && GetVisibleRect(g.Object).Intersect(all) == all
        );
        var front = graphics[(overlayIndex + 1)..];
        // Bubbles over houses and people are left out, because a bubble moves with its house or person.
        var buttons = front
            .Select(g => FindClickHandler(g.Object))
            .Distinct()
            .Where(o => o?.GetComponent<Selectable>() != null && o.GetComponentInParent<CrowdedBubble>() == null);
        foreach (var button in buttons)
        {
            if (FindCoveringObject(button) is { } cover)
                yield return new(GetHierarchyPath(button), null, $"is partly covered by {GetHierarchyPath(cover)}");
            if (
                button.GetComponentInParent<RectMask>() == null
                && GetLengthOutsideWindow(button) is > MaxOverlap and var beyond
            )
                yield return new(GetHierarchyPath(button), null, $"extends {beyond:0} pixels beyond the window");
        }
        foreach (var (index, label) in front.Index().Where(g => g.Item is Label { Text: not "" }))
            if (FindCoveringObject((Label)label, front[(index + 1)..]) is { } cover)
                yield return new(
                    GetHierarchyPath(label.Object),
                    ((Label)label).Text,
                    $"is partly covered by {GetHierarchyPath(cover)}"
                );
    }

    static float GetLengthOutsideWindow(SceneObject o)
    {
        var hidden = GetScreenRect(o).Size - GetVisibleRect(o).Size;
        return MathF.Max(hidden.X, hidden.Y);
    }

    static SceneObject FindCoveringObject(SceneObject button)
    {
        var area = GetVisibleRect(button);
        var hits = new List<UiHit>();
        SceneObject cover = null;
        bool isFree = false;
        foreach (float x in CoverageSamples)
        foreach (float y in CoverageSamples)
        {
            UiInput.RaycastAll(area.Min + area.Size * new Vector2(x, y), hits);
            int own = hits.FindIndex(hit => GetAncestors(hit.Object).Contains(button));
            isFree |= own == 0;
            // An element that lies completely within a button belongs to it, such as a smaller button.
            if (
                own > 0
                && area.Union(GetVisibleRect(hits[0].Object)) != area
                && ScrollTogether(hits[own].Graphic, hits[0].Graphic)
            )
                cover = hits[0].Object;
        }
        return isFree ? cover : null;
    }

    static SceneObject FindCoveringObject(Label label, Graphic[] graphicsAbove)
    {
        // For a notification badge, uses the area of the whole badge, not only of its "!".
        var ink = label.Object.GetComponentInParent<NotificationBadgeDataView>() is { } sign
            ? GetVisibleRect(sign.Object)
            : GetTextRect(label);
        SceneObject cover = null;
        foreach (var graphic in graphicsAbove)
        {
            if (
                graphic is not Box
                || graphic.Inherited.Alpha * graphic.Color.A < 0.9f
                || !ScrollTogether(label, graphic)
            )
                continue;
            var both = GetVisibleRect(graphic.Object).Intersect(ink);
            if (both == ink)
                return null;
            if (both.Size.X > MaxOverlap && both.Size.Y > MaxOverlap)
                cover ??= graphic.Object;
        }
        return cover;
    }

    /// <summary>
    /// Whether two elements always move together. Otherwise one may cover the other: lists scroll below a fixed
    /// element, toasts disappear, and the tutorial's hand must be somewhere.
    /// </summary>
    static bool ScrollTogether(Graphic below, Graphic above) =>
        AreBothInsideOrOutside(GlobalCanvas.Instance.OrNull()?.Object, below, above)
        && AreBothInsideOrOutside(below.Object.GetComponentInParent<ScrollView>()?.Content.Object, below, above);

    static bool AreBothInsideOrOutside(SceneObject container, Graphic below, Graphic above) =>
        GetAncestors(below.Object).Contains(container) == GetAncestors(above.Object).Contains(container);
}
