namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

// What lies over something that a player wants to read or to touch.
public static partial class Screen
{
    /// <summary>Where in a button somebody may touch it, in parts of its size.</summary>
    static readonly float[] Grid = [0.1f, 0.3f, 0.5f, 0.7f, 0.9f];

    /// <summary>Of a text, so much may lie under the edge of a picture, in pixels.</summary>
    const float Touching = 2;

    /// <summary>
    /// Buttons and texts of a window at rest that are hidden in part by something that is no part of them, and buttons that
    /// stand half outside. What is hidden wholly, as below a popup, nobody misses; a hint or a list that has been unfolded
    /// may lie over others.
    /// </summary>
    public static IEnumerable<Flaw> FindCovered()
    {
        var graphics = VisibleGraphics;
        // In a window that is shown smaller, a veil may end a hair before the edge.
        var all = Window.Grow(-1);
        int veil = Array.FindLastIndex(
            graphics,
            g => g.RaycastTarget && GetVisibleRect(g.Object).Intersect(all) == all
        );
        var front = graphics[(veil + 1)..];
        // What hangs on the houses and people of the town moves with them.
        var buttons = front
            .Select(g => FindClickHandler(g.Object))
            .Distinct()
            .Where(o => o?.Get<Selectable>() != null && o.GetUp<CrowdedBubble>() == null);
        foreach (var button in buttons)
        {
            if (FindCover(button) is { } cover)
                yield return new(GetPath(button), null, $"lies partly under {GetPath(cover)}");
            if (button.GetUp<RectMask>() == null && GetOverhang(button) is > Touching and var beyond)
                yield return new(GetPath(button), null, $"stands {beyond:0} pixels outside the window");
        }
        foreach (var (index, label) in front.Index().Where(g => g.Item is Label { Text: not "" }))
            if (FindCover((Label)label, front[(index + 1)..]) is { } cover)
                yield return new(GetPath(label.Object), ((Label)label).Text, $"lies partly under {GetPath(cover)}");
    }

    /// <summary>How far a thing reaches over an edge of the window.</summary>
    static float GetOverhang(SceneObject o)
    {
        var hidden = GetRect(o).Size - GetVisibleRect(o).Size;
        return MathF.Max(hidden.X, hidden.Y);
    }

    static SceneObject FindCover(SceneObject button)
    {
        var area = GetVisibleRect(button);
        var hits = new List<UiHit>();
        SceneObject cover = null;
        bool isFree = false;
        foreach (float x in Grid)
        foreach (float y in Grid)
        {
            UiInput.RaycastAll(area.Min + area.Size * new Vector2(x, y), hits);
            int own = hits.FindIndex(hit => GetAncestors(hit.Object).Contains(button));
            isFree |= own == 0;
            // What lies wholly on a button belongs there, such as a smaller button.
            if (
                own > 0
                && area.Union(GetVisibleRect(hits[0].Object)) != area
                && IsFixed(hits[own].Graphic, hits[0].Graphic)
            )
                cover = hits[0].Object;
        }
        return isFree ? cover : null;
    }

    static SceneObject FindCover(Label label, Graphic[] above)
    {
        // Of a sign, what stands around its "!" belongs to it.
        var ink = label.Object.GetUp<NotificationBadgeDataView>() is { } sign
            ? GetVisibleRect(sign.Object)
            : GetInkRect(label);
        SceneObject cover = null;
        foreach (var graphic in above)
        {
            if (graphic is not Box || graphic.Inherited.Alpha * graphic.Color.A < 0.9f || !IsFixed(label, graphic))
                continue;
            var both = GetVisibleRect(graphic.Object).Intersect(ink);
            if (both == ink)
                return null;
            if (both.Size.X > Touching && both.Size.Y > Touching)
                cover ??= graphic.Object;
        }
        return cover;
    }

    /// <summary>
    /// What scrolls may go on below something that does not scroll with it. A toast passes by, and a lesson's hand must
    /// lie somewhere.
    /// </summary>
    static bool IsFixed(Graphic below, Graphic above) =>
        AreBothInside(GlobalCanvas.Instance.OrNull()?.Object, below, above)
        && AreBothInside(below.Object.GetUp<ScrollView>()?.Content.Object, below, above);

    /// <summary>Whether both lie in it, or neither.</summary>
    static bool AreBothInside(SceneObject place, Graphic below, Graphic above) =>
        GetAncestors(below.Object).Contains(place) == GetAncestors(above.Object).Contains(place);
}
