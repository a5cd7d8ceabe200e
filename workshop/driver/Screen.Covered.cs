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

            bool isInList = button.GetComponentInParent<RectMask>() != null;
            float lengthOutside = GetLengthOutsideWindow(button);
            if (!isInList && lengthOutside > MaxOverlap)
                yield return new(GetHierarchyPath(button), null, $"extends {lengthOutside:0} pixels beyond the window");
        }

        for (int i = 0; i < front.Length; i++)
            if (
                front[i] is Label { Text: not "" } label
                && FindCoveringObject(label, graphicsAbove: front[(i + 1)..]) is { } cover
            )
                yield return new(
                    GetHierarchyPath(label.Object),
                    label.Text,
                    $"is partly covered by {GetHierarchyPath(cover)}"
                );
    }

    static float GetLengthOutsideWindow(SceneObject o)
    {
        var hidden = GetScreenRect(o).Size - GetVisibleRect(o).Size;
        return MathF.Max(hidden.X, hidden.Y);
    }

    /// <summary>
    /// Finds an element that covers a part of the button. Null if the button is completely visible or hidden.
    /// </summary>
    static SceneObject FindCoveringObject(SceneObject button)
    {
        var area = GetVisibleRect(button);
        var hits = new List<UiHit>();
        SceneObject cover = null;
        bool isPartlyVisible = false;
        foreach (float x in CoverageSamples)
        foreach (float y in CoverageSamples)
        {
            UiInput.RaycastAll(area.Min + area.Size * new Vector2(x, y), hits);
            int buttonIndex = hits.FindIndex(hit => GetAncestors(hit.Object).Contains(button));
            if (buttonIndex == 0)
                isPartlyVisible = true;
            if (buttonIndex <= 0)
                continue;

            // An element that lies completely within a button belongs to it, such as a smaller button.
            bool belongsToButton = area.Union(GetVisibleRect(hits[0].Object)) == area;
            if (!belongsToButton && ScrollTogether(hits[buttonIndex].Graphic, hits[0].Graphic))
                cover = hits[0].Object;
        }
        return isPartlyVisible ? cover : null;
    }

    /// <summary>
    /// Finds a box that covers a part of the text. Null if the text is completely visible or hidden.
    /// </summary>
    static SceneObject FindCoveringObject(Label label, Graphic[] graphicsAbove)
    {
        // For a notification badge, uses the area of the whole badge, not only of its "!".
        var badge = label.Object.GetComponentInParent<NotificationBadgeDataView>();
        var area = badge != null ? GetVisibleRect(badge.Object) : GetTextRect(label);
        SceneObject cover = null;
        foreach (var graphic in graphicsAbove)
        {
            // A box is filled, unlike a text or a picture.
            bool isOpaque = graphic is Box && graphic.Inherited.Alpha * graphic.Color.A >= 0.9f;
            if (!isOpaque || !ScrollTogether(label, graphic))
                continue;

            var overlap = GetVisibleRect(graphic.Object).Intersect(area);
            bool isCompletelyHidden = overlap == area;
            if (isCompletelyHidden)
                return null;
            if (overlap.Size.X > MaxOverlap && overlap.Size.Y > MaxOverlap)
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
