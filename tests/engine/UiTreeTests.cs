/*
 * Checks the UI tree through its computed results: rectangles, canvas sizes, draw order, raycast
 * hits, inherited group settings and layouts, with one test of colliders in the scene at the end.
 * Each test builds a small tree under the fixture's canvas or on canvases of its own. Results that
 * hang on anchors, groups or sorting are read right after a change, while the layout tests call
 * Step first, since rows and grids place their children during a frame. Bounds are relative to the
 * centre of a rectangle, with Y pointing up.
 */
namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class UiTreeTests : IDisposable
{
    readonly GameFixture _fixture = new();

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void Rectangles_follow_their_anchors()
    {
        var panel = _fixture.CreateUiObject("panel", _fixture.Canvas, 0, 0, 800, 600);
        var child = _fixture.CreateUiObject("child", panel);
        child.Rect.FillParent(left: 10, bottom: 20, right: 30, top: 40);
        Assert.Equal(new Vector2(800 - 10 - 30, 600 - 20 - 40), child.Rect.Size);
        // GetBoundsIn measures from the panel's centre, so the left edge is -400 + 10 and the
        // bottom edge -300 + 20.
        Assert.Equal(new Rect(-400 + 10, -300 + 20, 760, 540), child.Rect.GetBoundsIn(panel.Transform).Rounded());

        // The child is not touched and no frame runs; its width must follow from its anchors, 1000
        // - 40 = 960.
        panel.Rect.SizeDelta = new(1000, 600);
        Assert.Equal(1000 - 10 - 30, child.Rect.Width);
    }

    [Fact]
    public void A_rectangle_stays_in_place_when_it_gets_another_parent()
    {
        var panel = _fixture.CreateUiObject("panel", _fixture.Canvas, 200, 100, 1000, 600);
        var child = _fixture.CreateUiObject("child", panel);
        child.Rect.FillParent(left: 10, bottom: 20, right: 30, top: 40);
        var before = child.Transform.Position;

        // The child is anchored to all sides of its parent, so a change of parent would move it
        // unless its offsets are adapted; 0.001 leaves room for rounding.
        child.Transform.SetParent(_fixture.Canvas.Transform);

        Assert.True(Vector3.Distance(before, child.Transform.Position) < 0.001f);
    }

    /// <summary>
    /// The expected sizes fit a scale that is the smaller of width / 1920 and height / 1080. For
    /// 1024 x 768 these are 0.533 and 0.711, so 768 / 0.533 gives 1440 units of height; for 2000 x
    /// 800 the height decides, and 2000 / 0.741 gives 2700 units of width.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 1920, 1080)]
    [InlineData(2560, 1440, 1920, 1080)]
    [InlineData(1024, 768, 1920, 1440)]
    [InlineData(2000, 800, 2700, 1080)]
    public void A_canvas_covers_the_window_and_is_never_smaller_than_the_reference_size(
        int width,
        int height,
        float unitsWide,
        float unitsHigh
    )
    {
        Device.ReportSize(width, height);
        Assert.Equal(unitsWide, _fixture.Canvas.Rect.Width, precision: 1);
        Assert.Equal(unitsHigh, _fixture.Canvas.Rect.Height, precision: 1);

        // Contains takes pixels of the window.
        Assert.True(_fixture.Canvas.Rect.Contains(new(1, 1)));
        Assert.True(_fixture.Canvas.Rect.Contains(new(width - 1, height - 1)));
    }

    [Fact]
    public void A_window_that_first_opens_in_portrait_follows_when_the_screen_is_turned()
    {
        Device.ReportSize(720, 1280);
        var window = _fixture.CreateUiObject("window", _fixture.Canvas);
        window.Rect.FillParent();
        // The window stays inactive during the first frame, so its placement first comes into
        // effect in portrait. The panel's own size of 400 x 300 must still be kept for the turn to
        // landscape.
        window.SetActive(false);
        window.AddComponent<Room>().Needed = new(500, 500);
        var panel = _fixture.CreateUiObject("panel", window, width: 400, height: 300);
        panel.AddComponent<PortraitPlacement>().PortraitPlace = RectPlacement.Parse("center 300x400");
        _fixture.Step();

        window.SetActive(true);
        _fixture.Step();
        Assert.Equal(new Vector2(300, 400), panel.Rect.Size);

        Device.ReportSize(1280, 720);
        _fixture.Step();
        Assert.Equal(new Vector2(400, 300), panel.Rect.Size);
    }

    [Fact]
    public void GetBoundsIn_works_inside_a_window_scaled_to_zero()
    {
        var window = _fixture.CreateUiObject("window", _fixture.Canvas);
        var list = _fixture.CreateUiObject("list", window, 30, 20, 100, 40);
        // A default vector makes the scale zero on all axes. Such a transform cannot be inverted,
        // so a way through world space and back would lose the size.
        window.Transform.LocalScale = default;

        // The position of the list is its centre.
        Assert.Equal(new Rect(30 - 100 / 2, 20 - 40 / 2, 100, 40), list.Rect.GetBoundsIn(window.Transform));
    }

    [Fact]
    public void Canvas_order_decides_what_is_drawn_on_top_and_hit_first()
    {
        LayerNames.DeclareSortingLayers("Low", "High");
        // Without a parent, each canvas is a root of its own. The Surface gives it something to
        // draw and hit, under the name of the canvas object.
        Canvas CreateCanvas(string name, string sorting, int order, SceneObject parent = null)
        {
            var canvas = _fixture.CreateUiObject(name, parent).AddComponent<Canvas>();
            canvas.SortingLayer = LayerNames.GetSortingLayer(sorting);
            canvas.Order = order;
            canvas.Object.AddComponent<Surface>();
            return canvas;
        }
        // Created in an order that differs from the drawing order, which goes by sorting layer
        // first and then by Order.
        CreateCanvas("popup", "High", 0);
        CreateCanvas("second", "Low", 5);
        var firstCanvas = CreateCanvas("first", "Low", 1);
        var liftedCanvas = CreateCanvas("lifted", "High", 9, parent: firstCanvas.Object);

        // A canvas inside another one is drawn with it, unless it overrides the sorting.
        Assert.Equal(["first", "lifted", "second", "popup"], GetDrawnNames());

        // Now its own layer and order count: High 9 comes after High 0, so it moves to the top.
        liftedCanvas.OverrideSorting = true;
        Assert.Equal(["first", "second", "popup", "lifted"], GetDrawnNames());
        var hits = new List<UiHit>();
        UiInput.RaycastAll(GameFixture.GetCenter(liftedCanvas.Object), hits);
        Assert.Equal(["lifted", "popup", "second", "first"], hits.Select(h => h.Object.Name));

        static IEnumerable<string> GetDrawnNames() => Canvas.GraphicsInDrawOrder.Select(g => g.Name);
    }

    [Fact]
    public void The_order_of_a_canvas_also_applies_to_the_objects_inside_it()
    {
        AddCanvasWithPicture("upper", order: 2);
        AddCanvasWithPicture("lower", order: 1);

        Assert.Equal(["lower", "upper"], Canvas.GraphicsInDrawOrder.Select(g => g.Name));

        void AddCanvasWithPicture(string name, int order)
        {
            var canvas = _fixture.CreateUiObject("canvas", null).AddComponent<Canvas>();
            canvas.Order = order;
            _fixture.CreateUiObject(name, canvas.Object).AddComponent<Surface>();
        }
    }

    [Fact]
    public void The_opacities_of_nested_canvas_groups_are_multiplied()
    {
        var outer = _fixture.CreateUiObject("outer", _fixture.Canvas).AddComponent<CanvasGroup>();
        var inner = _fixture.CreateUiObject("inner", outer.Object).AddComponent<CanvasGroup>();
        _fixture.CreateUiObject("picture", inner.Object).AddComponent<Surface>();

        outer.Alpha = 0.5f;
        inner.Alpha = 0.4f;

        var picture = Assert.Single(Canvas.GraphicsInDrawOrder);
        Assert.Equal(0.5f * 0.4f, picture.Inherited.Alpha);
    }

    [Fact]
    public void Canvas_groups_can_disable_the_buttons_below_them()
    {
        var group = _fixture.CreateUiObject("group", _fixture.Canvas).AddComponent<CanvasGroup>();
        // The group between them allows clicks, but this does not undo the settings of the outer group.
        var innerGroup = _fixture.CreateUiObject("inner", group.Object).AddComponent<CanvasGroup>();
        var button = _fixture.CreateUiObject("button", innerGroup.Object);
        button.AddComponent<Surface>();
        int clicks = 0;
        button.AddComponent<Button>().Clicked += () => clicks++;

        // A half-transparent button can be clicked like any other.
        group.Alpha = 0.5f;
        innerGroup.Alpha = 0.5f;

        // Each setting is switched off alone, so either must be enough to stop the click while the
        // other one is on.
        group.Interactable = false;
        _fixture.Click(button);
        Assert.Equal(0, clicks);

        group.Interactable = true;
        group.BlocksRaycasts = false;
        _fixture.Click(button);
        Assert.Equal(0, clicks);

        group.BlocksRaycasts = true;
        _fixture.Click(button);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Buttons_notice_when_the_group_that_disables_them_is_turned_off()
    {
        var group = _fixture.CreateUiObject("group", _fixture.Canvas).AddComponent<CanvasGroup>();
        var button = _fixture.CreateUiObject("button", group.Object).AddComponent<Button>();
        group.Interactable = false;

        // Interactable stays false all the time. Turning the component off suspends that setting,
        // and the button's state follows without a frame.
        group.Enabled = false;
        Assert.Equal(ControlState.Normal, button.State);

        group.Enabled = true;
        Assert.Equal(ControlState.Disabled, button.State);
    }

    [Fact]
    public void Nothing_inside_a_tooltip_is_clipped_by_the_list_around_the_tooltip()
    {
        var list = _fixture.CreateUiObject("list", _fixture.Canvas).AddComponent<RectMask>();
        var tooltip = AddCanvas("tooltip", list.Object);
        // Cuts the chain of masks here: the list's mask no longer reaches what is inside, but a
        // mask within the tooltip still clips its own children and has no outer one.
        tooltip.IgnoresMasks = true;
        var picture = AddCanvas("picture", tooltip.Object).Object.AddComponent<Surface>();
        var innerMask = _fixture.CreateUiObject("inner", tooltip.Object).AddComponent<RectMask>();
        var clippedPicture = _fixture.CreateUiObject("clipped", innerMask.Object).AddComponent<Surface>();

        // The clipped picture is drawn with the tooltip's canvas, before the nested canvas that
        // holds the other one, though it was created later.
        Assert.Equal([clippedPicture, picture], Canvas.GraphicsInDrawOrder);
        Assert.Null(picture.Inherited.Mask);
        Assert.Equal(innerMask, clippedPicture.Inherited.Mask);
        Assert.Null(innerMask.Outer);

        Canvas AddCanvas(string name, SceneObject parent)
        {
            var canvas = _fixture.CreateUiObject(name, parent).AddComponent<Canvas>();
            canvas.OverrideSorting = true;
            return canvas;
        }
    }

    [Fact]
    public void A_flexible_child_gets_the_width_that_the_others_in_its_row_leave()
    {
        var row = _fixture.CreateUiObject("row", _fixture.Canvas, 0, 0, 1000, 100);
        var layout = row.AddComponent<Row>();
        layout.Spacing = new(10, 0);
        layout.Padding = new(20, 0, 20, 0);
        layout.Fill = true; // Each child is as high as the row.
        var icon = _fixture.CreateUiObject("icon", row, 0, 0, 50, 50);
        var text = _fixture.CreateUiObject("text", row, 0, 0, 50, 50);
        text.AddComponent<LayoutElement>().FlexibleWidth = 1;
        // While inactive it takes neither width nor spacing. Once active, it costs the text 100
        // for itself and 10 for one more gap, so 900 becomes 790.
        var badge = _fixture.CreateUiObject("badge", row, width: 100);
        badge.SetActive(false);
        _fixture.Step();

        float textWidth = 1000 - 20 - 50 - 10 - 20;
        Assert.Equal(new Rect(-500 + 20, -50, 50, 100), icon.Rect.GetBoundsIn(row.Transform).Rounded());
        Assert.Equal(
            new Rect(-500 + 20 + 50 + 10, -50, textWidth, 100),
            text.Rect.GetBoundsIn(row.Transform).Rounded()
        );

        badge.SetActive(true);
        _fixture.Step();
        Assert.Equal(textWidth - 10 - 100, text.Rect.Width);
    }

    [Fact]
    public void A_grid_starts_a_new_row_where_its_width_ends()
    {
        var grid = _fixture.CreateUiObject("grid", _fixture.Canvas, 0, 0, 330, 400);
        // Three cells with two gaps need 320 of the 330 units; a fourth would need 430.
        grid.AddComponent<Grid>().Spacing = new(10, 10);
        for (int i = 0; i < 5; i++)
            _fixture.CreateUiObject("cell", grid);
        _fixture.Step();

        // Three cells of 100 units fit into a row, so the fifth is the second one in the second row.
        var fifth = grid.Transform.Children[4].Object.Rect.GetBoundsIn(grid.Transform).Rounded();
        Assert.Equal(new Vector2(100), fifth.Size);
        Assert.Equal(-330 / 2 + 100 + 10, fifth.Left);
        Assert.Equal(400 / 2 - 100 - 10, fifth.Top);
    }

    /// <summary>Three columns or rows are wanted, but there is only room for two cells beside each other.</summary>
    [Theory]
    [InlineData(GridConstraint.FixedColumnCount, 1)] // The third cell starts the second row.
    [InlineData(GridConstraint.FixedRowCount, 2)]
    public void A_grid_that_wraps_has_fewer_columns_but_not_fewer_rows(GridConstraint constraint, int rowOfThirdCell)
    {
        var panel = _fixture.CreateUiObject("panel", _fixture.Canvas, 0, 0, 210, 400);
        var grid = _fixture.CreateUiObject("grid", panel, 0, 0, 210, 400).AddComponent<Grid>();
        grid.Spacing = new(10, 10);
        grid.Constraint = constraint;
        // Two cells and a gap fill the 210 exactly. Three wanted columns shrink to two, which puts
        // the third cell into row 1; three wanted rows stay, so three cells make one column with
        // the third in row 2.
        grid.ConstraintCount = 3;
        grid.Wraps = true;
        for (int i = 0; i < 3; i++)
            _fixture.CreateUiObject("cell", grid.Object);
        _fixture.Step();

        float Top(int cell) => grid.Transform.Children[cell].Object.Rect.GetBoundsIn(grid.Transform).Top;
        Assert.Equal(rowOfThirdCell * (100 + 10), Top(0) - Top(2), 0.01f);
    }

    [Fact]
    public void A_centred_row_with_a_text_that_is_too_long_stays_inside_its_rectangle()
    {
        var row = _fixture.CreateUiObject("row", _fixture.Canvas, 0, 0, 300, 100);
        row.AddComponent<Row>().Align = Align.MiddleCenter;
        // A flexible neighbour, for which the text leaves no width.
        _fixture.CreateUiObject("line", row).AddComponent<LayoutElement>().FlexibleWidth = 1;
        // At its natural width, the centred text would stick out on both sides. It must shrink to
        // the row's 300, from -150 to 150, while the line gets no width.
        var text = _fixture.CreateUiObject("text", row);
        text.AddComponent<Label>().Text = new('w', 100);
        _fixture.Step();

        var bounds = text.Rect.GetBoundsIn(row.Transform).Rounded();
        Assert.Equal((-300 / 2, 300 / 2), (bounds.Left, bounds.Right));
    }

    [Fact]
    public void A_frame_without_layout_changes_allocates_nothing()
    {
        var column = _fixture.CreateUiObject("column", _fixture.Canvas, 0, 0, 400, 900);
        column.AddComponent<Column>();
        for (int i = 0; i < 200; i++)
            _fixture.CreateUiObject("line", column).AddComponent<Surface>();
        // These frames do the first layout and other work of the start, so the measured ones find
        // nothing changed.
        _fixture.Step(50);
        long before = GC.GetAllocatedBytesForCurrentThread();
        _fixture.Step(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void A_raycast_hits_the_nearest_collider_in_the_requested_layers()
    {
        // A cube of side 1 scaled by 2 has its near face at 10 - 1 = 9, and the ball, with radius
        // 0.5, is first met at 5 - 0.5 = 4.5.
        var box = new SceneObject("box").AddComponent<BoxCollider>();
        box.Transform.Position = new(0, 0, 10);
        box.Transform.LocalScale = new(2);
        var ball = new SceneObject("ball") { Layer = LayerNames.GetLayer("Ground") }.AddComponent<SphereCollider>();
        ball.Transform.Position = new(0, 0, 5);
        var ray = new Ray(default, Vector3.UnitZ);
        Assert.True(Physics.Raycast(ray, 100, out var hit));
        Assert.Equal(ball, hit.Collider);
        Assert.Equal(4.5f, hit.Distance);
        Assert.True(Physics.Raycast(ray, 100, out hit, LayerNames.GetMask("Default")));
        Assert.Equal(box, hit.Collider);
        Assert.Equal(9f, hit.Distance);
        Assert.Equal(-Vector3.UnitZ, hit.Normal);
        // The near face is 9 away, beyond a reach of 8; the next ray passes at X 3, outside the
        // box, which ends at 1.
        Assert.False(Physics.Raycast(ray, 8, out _, LayerNames.GetMask("Default")));
        Assert.False(Physics.Raycast(new Ray(new(3, 0, 0), Vector3.UnitZ), 100, out _));

        var capsule = new SceneObject("capsule").AddComponent<CapsuleCollider>();
        capsule.Transform.Position = new(9, 0, 0);
        // Half the height of 4 lies above the centre, so a ray from Y 5 meets the top at 2, after
        // 3 units.
        capsule.Height = 4;
        Assert.True(Physics.Raycast(new Ray(new(9, 5, 0), -Vector3.UnitY), 100, out hit));
        Assert.Equal(3f, hit.Distance);
        Assert.False(Physics.Raycast(new Ray(capsule.Transform.Position, Vector3.UnitY), 100, out _)); // From inside.
    }
}

/// <summary>
/// Rounds to two decimals, so that rectangles from float arithmetic can be compared for equality
/// with whole numbers.
/// </summary>
static class RectRounding
{
    public static Rect Rounded(this Rect r) =>
        new(MathF.Round(r.X, 2), MathF.Round(r.Y, 2), MathF.Round(r.Width, 2), MathF.Round(r.Height, 2));
}
