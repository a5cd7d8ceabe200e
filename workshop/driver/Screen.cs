namespace Korvo.Workshop;

using System.Numerics;
using System.Text.RegularExpressions;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>Reads the screen: what a player sees at this moment, and what he can tap.</summary>
public static partial class Screen
{
    const float MinVisibleAlpha = 0.05f;

    /// <summary>The least hidden height of a list. With less, it looks cut off instead of scrollable.</summary>
    const float MinHiddenHeight = 54;
    const float MinHiddenWidth = 8;

    /// <summary>The points of an object where a tap is tried, as fractions of its size.</summary>
    static readonly Vector2[] TapSpots =
    [
        new(0.5f, 0.5f),
        new(0.5f, 0.15f),
        new(0.5f, 0.85f),
        new(0.15f, 0.5f),
        new(0.85f, 0.5f),
        new(0.02f, 0.02f),
    ];

    static NavigationGraph _graph;

    public static Rect Window => new(0, 0, Device.Width, Device.Height);

    /// <summary>
    /// The navigation graph that decides what is shown. There is only one at a time. It is cached, because callers that
    /// wait read it in every frame.
    /// </summary>
    public static NavGraph Graph
    {
        get
        {
            if (!_graph)
                _graph = SceneObject.FindActiveComponents<NavigationGraph>().LastOrDefault();
            return _graph?.Graph;
        }
    }

    public static string CurrentNode => Graph?.Current.Name;

    /// <summary>The names of the visible windows, in alphabetical order.</summary>
    public static string[] Windows => [.. View.All.Where(view => view.IsVisible).Select(view => view.ViewName).Order()];

    /// <summary>All texts on the screen, including those that are covered.</summary>
    public static string[] Texts =>
        [.. GraphicsInWindow.OfType<Label>().Select(GetPlainText).Where(text => text != "")];

    /// <summary>The objects that react to a tap and are not covered.</summary>
    public static SceneObject[] ClickTargets =>
        [
            .. GraphicsInWindow
                .Select(graphic => FindClickHandler(graphic.Object))
                .Distinct()
                .Where(o => o && FindClickPoint(o) != null),
        ];

    static IEnumerable<Graphic> GraphicsInWindow =>
        Canvas.GraphicsInDrawOrder.Where(g =>
            g.IsActiveAndEnabled
            && g.Inherited.Alpha * g.RenderAlpha >= MinVisibleAlpha
            && !GetVisibleRect(g.Object).IsEmpty
        );

    // ---- finding ----

    /// <summary>
    /// Finds visible objects by their text, their name, or the name of their picture. Case does not matter.
    /// "list/sword" finds a sword inside the list. Objects that a tap can reach come first, the others in drawing
    /// order.
    /// </summary>
    /// <param name="name">In the language of the game, or in English.</param>
    public static SceneObject[] FindObjects(string name)
    {
        string[] translations = TextIndex.GetTranslations(name);
        var seen = GraphicsInWindow.SelectMany(graphic => GetAncestors(graphic.Object)).Distinct().ToArray();
        var found = seen.Where(o => MatchesName(o, translations));
        if (!found.Any() && name.Split('/', 2) is [var outer, var inner])
        {
            string[] around = TextIndex.GetTranslations(outer);
            found = FindObjects(inner).Where(o => GetAncestors(o).Skip(1).Any(above => MatchesName(above, around)));
        }

        // The parts of a button count as one object.
        var distinct = found.DistinctBy(o => FindClickHandler(o) ?? o);
        return [.. distinct.OrderByDescending(o => FindClickPoint(o) != null)];
    }

    /// <summary>
    /// Like <see cref="FindObjects"/>, but only finds elements that belong to a certain model, such as a hero, a recipe
    /// or a building.
    /// </summary>
    public static SceneObject[] FindElementsOf(Predicate<object> isModel, string name) =>
        [
            .. FindObjects(name)
                .Where(o =>
                    GetAncestors(o)
                        .Any(above => above.GetComponent<SubDataViewModel>()?.Object is { } thing && isModel(thing))
                ),
        ];

    static bool MatchesName(SceneObject o, string[] translations) =>
        new[] { o.Name, FindLabelText(o), FindPictureName(o), FindHouseName(o) }
            .Intersect(translations, StringComparer.OrdinalIgnoreCase)
            .Any();

    /// <summary>The name of the house to which a tag belongs. Many tags show the name only under the pointer.</summary>
    static string FindHouseName(SceneObject o) =>
        o.Name == "tag" && o.GetComponentInParent<SubDataViewModel>()?.Object is CityHouse house ? house.Name : null;

    /// <summary>The name that a person would use for an object in order to tap it.</summary>
    public static string GetDisplayName(SceneObject target)
    {
        if (FindHouseName(target) is { } house)
            return house;

        var parts = target
            .GetComponentsInChildren<Graphic>(includeInactive: false)
            .Select(graphic => graphic.Object)
            .ToArray();
        string[] texts = [.. parts.Select(FindLabelText).Where(text => !string.IsNullOrEmpty(text))];
        // Amounts and times, such as "2h", say less than a picture.
        string words = texts.FirstOrDefault(text => text.Count(char.IsLetter) > 2);
        string picture = parts.Select(FindPictureName).FirstOrDefault(picture => picture != null);
        return words ?? picture ?? texts.FirstOrDefault() ?? target.Name;
    }

    static string FindLabelText(SceneObject o) => o.GetComponent<Label>() is { } label ? GetPlainText(label) : null;

    static string FindPictureName(SceneObject o) => o.GetComponent<Image>()?.Sprite?.Name;

    static string GetPlainText(Label label) =>
        label.Tags ? RemoveTags(label.Text) : label.Text.ReplaceLineEndings(" ").Trim();

    /// <summary>Converts a text to what the player reads, without tags and in one line.</summary>
    internal static string RemoveTags(string text) => TagPattern.Replace(text, "").ReplaceLineEndings(" ").Trim();

    [GeneratedRegex("</?[a-z]+[^>]*>")]
    private static partial Regex TagPattern { get; }

    // ---- positions, in pixels from the lower left corner ----

    /// <summary>
    /// A point where a tap reaches the object, or the button that contains it; null if there is none.
    /// </summary>
    public static Vector2? FindClickPoint(SceneObject o)
    {
        var area = GetVisibleRect(o);
        var button = FindClickHandler(o);
        var hits = new List<UiHit>();
        foreach (var point in TapSpots.Select(spot => area.Min + area.Size * spot))
        {
            UiInput.RaycastAll(point, hits);
            if (hits.Count == 0)
                continue;

            var hit = hits[0].Object;
            bool hitsTarget = GetAncestors(hit).Contains(button ?? o);
            bool hitsInnerButton = FindClickHandler(hit) != button;
            if (hitsTarget && !hitsInnerButton)
                return point;
        }
        return null;
    }

    /// <summary>
    /// The button that a tap at this point presses, if any. The tutorial's frame is ignored, because it passes taps on.
    /// </summary>
    public static Button GetButtonAt(Vector2 point)
    {
        var hits = new List<UiHit>();
        UiInput.RaycastAll(point, hits);
        hits.RemoveAll(hit => hit.Object.GetComponentInParent<TutorialObject>() != null);
        return hits.Count == 0 ? null : FindClickHandler(hits[0].Object)?.GetComponent<Button>();
    }

    /// <summary>The part of an object that is inside the window and not hidden by a scrolled list.</summary>
    public static Rect GetVisibleRect(SceneObject o) => GetVisibleRect(o, GetScreenRect(o));

    static Rect GetVisibleRect(SceneObject o, Rect rect)
    {
        var area = rect.Intersect(Window);
        for (var mask = o.GetComponentInParent<RectMask>(); mask != null; mask = mask.Outer)
            if (mask.Enabled)
                area = area.Intersect(ToScreen(mask.Object.Rect, mask.Clip));
        return area;
    }

    static Rect GetScreenRect(SceneObject o) => ToScreen(o.Rect, o.Rect.LocalRect);

    static Rect ToScreen(RectTransform space, Rect local)
    {
        Vector2 a = UiSpace.ToScreen(space.ToWorld(new(local.Min, 0)));
        Vector2 b = UiSpace.ToScreen(space.ToWorld(new(local.Max, 0)));
        return Rect.FromMinMax(Vector2.Min(a, b), Vector2.Max(a, b));
    }

    static SceneObject FindClickHandler(SceneObject o) =>
        GetAncestors(o)
            .FirstOrDefault(above =>
                above.Components.Any(c => c is IPointerClick or IPointerDown && c.IsActiveAndEnabled)
            );

    static IEnumerable<SceneObject> GetAncestors(SceneObject o)
    {
        for (var at = o.Transform; at is RectTransform; at = at.Parent)
            yield return at.Object;
    }

    // ---- descriptions and flaws ----

    public static string Describe()
    {
        static string DescribeTarget(SceneObject o) =>
            GetDisplayName(o) + (o.GetComponent<Selectable>() is { IsInteractable: false } ? " (off)" : "");
        static string JoinNames(IEnumerable<string> names) =>
            string.Join(" | ", names.CountBy(n => n).Select(n => n.Value > 1 ? $"{n.Key} ×{n.Value}" : n.Key));
        return $"""
            At:      {CurrentNode}{(DialogWindow.IsAnyShowed ? ", under a message box" : "")}
            Windows: {JoinNames(Windows)}
            Texts:   {JoinNames(Texts)}
            To tap:  {JoinNames(ClickTargets.Select(DescribeTarget))}
            """;
    }

    static Graphic[] VisibleGraphics =>
        [
            .. Canvas.GraphicsInDrawOrder.Where(g =>
                g.IsActiveAndEnabled && g.Inherited.Alpha * g.RenderAlpha >= MinVisibleAlpha
            ),
        ];

    /// <summary>
    /// Finds everything that a player should never see: keys instead of texts, missing pictures, grids that scroll to
    /// nothing, and texts that are cut off, broken inside a word, outside their box or the window, or on top of each
    /// other.
    /// </summary>
    public static IEnumerable<Flaw> FindFlaws()
    {
        var graphics = VisibleGraphics;
        foreach (var graphic in graphics)
            if (FindProblem(graphic) is { } fault)
                yield return new(GetHierarchyPath(graphic.Object), (graphic as Label)?.Text, fault);
        foreach (var flaw in FindOverlappingTexts(graphics))
            yield return flaw;
        foreach (
            var scroll in SceneObject.FindActiveComponents<ScrollView>().Where(scroll => scroll.IsActiveAndEnabled)
        )
            if (ScrollsToEmptyCells(scroll))
                yield return new(GetHierarchyPath(scroll.Object), null, "scrolls, but only to empty cells");
            else if (GetCutOffLength(scroll) is > 0.5f and var cut)
                yield return new(GetHierarchyPath(scroll.Object), null, $"hides its last {cut:0} units");
    }

    /// <summary>How much of a list is hidden, if that is too little for the player to notice that it scrolls.</summary>
    static float GetCutOffLength(ScrollView scroll)
    {
        var hidden = scroll.Content.Size - scroll.VisibleRect.Size;
        return Math.Max(
            scroll.Horizontal && hidden.X < MinHiddenWidth ? hidden.X : 0,
            scroll.Vertical && hidden.Y < MinHiddenHeight ? hidden.Y : 0
        );
    }

    /// <summary>Whether a grid can be scrolled although all its elements are already visible.</summary>
    static bool ScrollsToEmptyCells(ScrollView scroll)
    {
        // Some grids fill their free space with empty cells, which are called dummies.
        bool hasEmptyCells = scroll.GetComponent<PrefabsCollection>() is { IsCollectionHaveDummyPrefab: true };
        if (!hasEmptyCells)
            return false;

        const float tolerance = 1;
        var view = GetScreenRect(scroll.Object).Grow(tolerance);
        var elements = scroll
            .Content.Children.Select(cell => cell.Object)
            .Where(cell => cell.ActiveSelf && cell.GetComponent<SubDataViewModel>());
        return !IsInView(scroll.Content.Object) && elements.All(IsInView);

        bool IsInView(SceneObject o) => GetScreenRect(o).Intersect(view) == GetScreenRect(o);
    }

    /// <summary>
    /// Finds texts of one window that overlap, with nothing between them. Texts that are fading are ignored.
    /// </summary>
    static IEnumerable<Flaw> FindOverlappingTexts(Graphic[] graphics)
    {
        var texts = graphics
            .Index()
            .Where(graphic => graphic.Item is Label { Text: not "", Inherited.Alpha: > 0.9f, Color.A: > 0.9f })
            .Select(graphic => (graphic.Index, Label: (Label)graphic.Item, Area: GetTextRect((Label)graphic.Item)))
            .Where(text => !text.Area.IsEmpty);
        var textsByWindow = texts
            .GroupBy(text => text.Label.Object.GetComponentInParent<View>())
            .Where(window => window.Key);

        foreach (var window in textsByWindow)
        foreach (var upper in window)
        foreach (var lower in window.TakeWhile(text => text.Index < upper.Index))
        {
            var overlap = upper.Area.Intersect(lower.Area);
            if (overlap.IsEmpty)
                continue;

            var graphicsBetween = graphics[(lower.Index + 1)..upper.Index];
            bool isLowerHidden = graphicsBetween.Any(graphic => Covers(graphic, overlap));
            if (!isLowerHidden)
                yield return new(
                    GetHierarchyPath(upper.Label.Object),
                    upper.Label.Text,
                    $"overlaps \"{GetPlainText(lower.Label)}\""
                );
        }
    }

    static bool Covers(Graphic graphic, Rect area) =>
        graphic is Box && GetVisibleRect(graphic.Object).Intersect(area) == area;

    /// <summary>The area that the letters of a text cover on the screen, except where a list hides them.</summary>
    static Rect GetTextRect(Label label)
    {
        var bounds = label.TextBounds;
        // Without the empty space around the letters, which may touch other elements.
        float spaceX = Math.Min(0.1f * label.FontSize, bounds.Width / 2);
        float spaceY = Math.Min(0.4f * label.FontSize, bounds.Height / 2);
        var space = new Vector2(spaceX, spaceY);
        var letters = Rect.FromMinMax(bounds.Min + space, bounds.Max - space);
        return GetVisibleRect(label.Object, ToScreen(label.Object.Rect, letters));
    }

    /// <summary>How far a text extends beyond the left or right edge of its box.</summary>
    static float GetTextOverflow(Label label)
    {
        // Only looks for a box in the window of the text, and in its list if there is one.
        var box = GetAncestors(label.Object)
            .Skip(1)
            .TakeWhile(o => o.GetComponent<View>() == null && o.GetComponent<RectMask>() == null)
            .FirstOrDefault(o => o.Graphic is Box);
        if (box == null)
            return 0;

        var letters = GetTextRect(label);
        var boxRect = GetScreenRect(box);
        // A text below or beside a small box may be wider than the box.
        bool isTextInBox = boxRect.Contains(letters.Center);
        return isTextInBox ? Math.Max(boxRect.Left - letters.Left, letters.Right - boxRect.Right) : 0;
    }

    static string GetHierarchyPath(SceneObject o) =>
        string.Join('/', GetAncestors(o).Select(above => above.Name).Where(name => name != "").Reverse());

    static string FindProblem(Graphic graphic) =>
        graphic switch
        {
            Image { Sprite.Name: UiTheme.MissingPicture } => "the picture is missing",
            Label { Text: "" } => null,
            Label label when KeyPattern.IsMatch(label.Text) => "is a key instead of a text",
            Label { IsTruncated: true, CharacterCounts: var (shown, all) } =>
                $"is cut off after {shown} of {all} characters",
            Label { IsWordBroken: true } => "has a word that is too long for its line",
            // A text in a list may be outside until the player scrolls to it.
            Label { Inherited.Mask: null } label when !IsInWindow(label) => "is outside the window",
            Label label when GetTextOverflow(label) is > 2 and var over => $"extends {over:0} pixels beyond its box",
            _ => null,
        };

    /// <summary>Whether all letters are inside the window. The space above and below them may be outside.</summary>
    static bool IsInWindow(Label label) =>
        Window.Union(ToScreen(label.Object.Rect, label.TextBounds.Grow(-0.3f * label.FontSize))) == Window;

    /// <summary>Matches the mark of a missing text, and words that are joined like a key or an id.</summary>
    [GeneratedRegex(@"  null\b|^[a-z][a-z0-9]+([._][a-z0-9]+)+$")]
    private static partial Regex KeyPattern { get; }
}
