namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class ScrollGridTests : ListFixture
{
    const int Columns = 4;
    const int VisibleRows = 3;
    const int RowHeight = 100;

    void OpenGrid(string settings = "item='Line' items='Rune:Fancy'") =>
        OpenList(
            $"<ScrollGrid cell='100 {RowHeight}' spacing='0' padding='0' rect='center {Columns * 100}x{VisibleRows * RowHeight}' {settings}/>"
        );

    static readonly Vector2 LowerEnd = Vector2.Zero;

    GridCarouselDataView List => GetPart<GridCarouselDataView>("list");
    string Range => $"{Elements[0].Text}-{Elements[^1].Text}";

    [Theory]
    [InlineData(100)]
    [InlineData(10_000)]
    public void A_list_creates_two_elements_per_frame_and_only_those_near_the_view(int count)
    {
        OpenGrid();
        ShowThings(CreateThings(count), frames: 5);
        Assert.Equal(9, ElementCount); // The first element comes alone, with its template.

        // Three rows are visible, and there are two more beyond the edge.
        Fixture.Step(20);
        Assert.Equal("0-19", Range);
        Assert.Equal(20, ElementCount);
        Assert.Equal(count / Columns * RowHeight, ScrollView.Content.Height);

        ScrollView.NormalizedPosition = LowerEnd;
        Fixture.Step();
        Assert.Equal($"{count - 20}-{count - 1}", Range);
        Assert.Equal(20, ElementCount);
    }

    SceneObject[] GetElementsOfRow(int row) => [.. Enumerable.Range(row * Columns, Columns).Select(List.GetElement)];

    [Fact]
    public void A_row_that_scrolls_out_of_view_is_reused_for_the_next()
    {
        OpenGrid();
        ShowThings(CreateThings(100));

        // Rows 4 to 7 are visible. The list keeps one more row above them and two below.
        const int keptRows = 1 + 4 + 2;
        ScrollTo(4.5f * RowHeight);
        Assert.Equal("12-39", Range);
        var row3 = GetElementsOfRow(3);
        Assert.Equal(keptRows * Columns, ElementCount);

        // One row further, the list needs row 10 instead of row 3.
        ScrollTo(5.5f * RowHeight, frames: 1);
        Assert.Equal(row3.ToHashSet(), GetElementsOfRow(10).ToHashSet());
        Assert.Equal(keptRows * Columns, ElementCount);

        // And back.
        ScrollTo(4.5f * RowHeight, frames: 1);
        Assert.Equal("12-39", Range);
        Assert.Equal(row3.ToHashSet(), GetElementsOfRow(3).ToHashSet());
        Assert.Equal(keptRows * Columns, ElementCount);
    }

    [Fact]
    public void Scrolling_reports_the_elements_that_leave_and_enter()
    {
        OpenGrid();
        ShowThings(CreateThings(100));
        ScrollTo(4.5f * RowHeight);
        TakeEvents();

        // Row 3 leaves, and row 10 enters. The list counts as complete just before it reports the last element.
        ScrollTo(5.5f * RowHeight, frames: 1);
        Assert.Equal(
            "remove 12, remove 13, remove 14, remove 15, add 40, add 41, add 42, complete, add 43",
            TakeEvents()
        );

        // And back.
        ScrollTo(4.5f * RowHeight, frames: 1);
        Assert.Equal(
            "remove 43, remove 42, remove 41, remove 40, add 15, add 14, add 13, complete, add 12",
            TakeEvents()
        );
    }

    [Fact]
    public void A_tiny_step_changes_no_elements()
    {
        OpenGrid();
        ShowThings(CreateThings(1000 * Columns));
        ScrollTo(4.9f * RowHeight);
        TakeEvents();

        ScrollTo(5.1f * RowHeight); // 20 of 100,000 units.
        Assert.Equal("", TakeEvents());
        ScrollTo(5.6f * RowHeight);
        Assert.NotEqual("", TakeEvents());
    }

    /// <summary>False if there is no element, or only a destroyed one.</summary>
    bool HasElement(int index) => List.GetElement(index);

    /// <summary>A list ignores tiny steps. In a very long one, a notch of the wheel is a tiny part of the whole.</summary>
    [Fact]
    public void A_very_long_list_shows_no_gaps_while_scrolling_by_wheel()
    {
        const int viewHeight = VisibleRows * RowHeight;
        OpenList(
            $"<ScrollRows item='Line' height='{RowHeight}' spacing='0' padding='0' rect='center 400x{viewHeight}'/>"
        );
        ShowThings(CreateThings(10_000));
        PlayerInput.MovePointer(new Vector2(Device.Width, Device.Height) / 2);
        const int down = -1;
        const int up = 1;
        foreach (int notch in Enumerable.Repeat(down, 12).Concat(Enumerable.Repeat(up, 12)))
        {
            float before = ScrollPosition;
            PlayerInput.Scroll(new(0, notch));
            Fixture.Step(3);
            Assert.Equal(before - notch * ScrollView.WheelStep, ScrollPosition, 1f);

            int firstVisibleRow = (int)ScrollPosition / RowHeight;
            int lastVisibleRow = (int)(ScrollPosition + viewHeight - 1) / RowHeight;
            Assert.True(HasElement(firstVisibleRow), $"A gap in row {firstVisibleRow}");
            Assert.True(HasElement(lastVisibleRow), $"A gap in row {lastVisibleRow}");
        }
    }

    /// <summary>Opens a list of which some elements are still loading.</summary>
    void OpenLoadingList(string list)
    {
        OpenList(
            $"<{list} item='Pickable' cache='Pick'/>",
            ("Pickable.xml", "<Label is='SubDataViewModel Button CacheItemDataView' text='@Name'/>")
        );
        ShowThings(CreateThings(100), frames: 5);
        Assert.False(GetPart<IPrefabSpawner>("list").IsAllLoaded);
    }

    void TapElement(string text) =>
        Window.GetComponentsInChildren<Label>().Single(label => label.Text == text).GetComponent<Button>().Click();

    [Theory, InlineData("ScrollGrid"), InlineData("ScrollRows"), InlineData("ScrollFeed"), InlineData("CenteredGrid")]
    public void Tapping_an_element_selects_its_item(string list)
    {
        OpenLoadingList(list);
        TapElement("2");
        Assert.Equal("2", Fixture.GetService<CacheDataController>().GetData<Thing>("Pick").Name);
    }

    [Theory, InlineData("ScrollGrid"), InlineData("ScrollRows"), InlineData("ScrollFeed"), InlineData("CenteredGrid")]
    public void Destroying_a_list_while_it_loads_leaves_no_elements_and_logs_nothing(string list)
    {
        OpenLoadingList(list);
        TapElement("2"); // A selected element must not be left either.
        Assert.False(GetPart<IPrefabSpawner>("list").IsAllLoaded);
        Assert.NotEmpty(SceneObject.FindActiveComponents<UICarouselPoolMediator>());
        Window.Destroy();
        Fixture.Step(5);
        Assert.Empty(SceneObject.FindActiveComponents<UICarouselPoolMediator>());
        Assert.Empty(Fixture.Log);
    }

    [Fact]
    public void Scrolling_allocates_nothing_once_the_pool_is_full()
    {
        OpenWindow(
            "<ScrollGrid name='list' data='@Test.Things' item='Bare' columns='6' cell='100 100' rect='center 900x600'/>",
            [.. Widgets, ("Bare.xml", "<Box is='SubDataViewModel'/>")]
        );
        Things = CreateThings(2000);
        UpdateWindow(80);
        var scroll = ScrollView;
        long MeasureAllocation(int from, int to)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int y = from; y < to; y += 90)
            {
                scroll.Content.AnchoredPosition = new(0, y);
                Fixture.Step();
            }
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
        MeasureAllocation(0, 10_000); // Fills the pool.
        Assert.Equal(0, MeasureAllocation(10_000, 30_000));
    }

    [Fact]
    public void A_grid_scrolls_by_drag_wheel_and_flick()
    {
        OpenGrid();
        ShowThings(CreateThings(400));

        DragAndStop(new(0, 20), frames: 6);
        Fixture.Step(30);
        float dragged = 6 * 20 - UiInput.DragThreshold;
        Assert.InRange(ScrollPosition, dragged, dragged + 1);

        PlayerInput.Scroll(new(0, -2));
        Fixture.Step();
        float scrolled = dragged + 2 * ScrollView.WheelStep;
        Assert.InRange(ScrollPosition, scrolled, scrolled + 1);

        // Released in motion, the list moves much further than by the drag.
        DragFromCenter(new(0, 20), frames: 6);
        ReleasePointer(300);
        Assert.True(ScrollPosition > 800);
    }

    [Fact]
    public void New_items_do_not_change_the_scroll_position()
    {
        OpenGrid();
        ShowThings(CreateThings(400));
        ScrollTo(850);
        string first = Elements[0].Text;

        ShowThings(CreateThings(300).ConvertAll(thing => new Thing("new" + thing.Name)), frames: 1);
        Assert.Equal(850, ScrollPosition);
        Assert.Equal("new" + first, Elements[0].Text);
    }

    [Fact]
    public void A_list_that_becomes_too_short_for_its_scroll_position_shows_its_end()
    {
        OpenGrid();
        ShowThings(CreateThings(400));
        ScrollTo(850);
        ShowThings(CreateThings(300), frames: 1); // Still long enough.
        Assert.Equal(850, ScrollPosition);

        const int newCount = (VisibleRows + 1) * Columns;
        ShowThings(CreateThings(newCount), frames: 1);
        Assert.Equal(RowHeight, MathF.Round(ScrollPosition)); // Only the first row is above the view.
        Assert.Equal($"0-{newCount - 1}", Range); // The row above the view also has its elements.
    }

    [Fact]
    public void An_item_of_another_type_gets_its_own_template()
    {
        OpenGrid();
        ShowThings(CreateThings(3));
        TakeEvents();
        Assert.Equal("0 rune:r 2", ShowThings(new Thing[] { new("0"), new Rune("r"), new("2") }));

        // All three are added again, from the last to the first, but only the rune has to load. The list counts as
        // complete just before it reports the last of them.
        Assert.Equal("add 2, load 1, add 1, complete, add 0", TakeEvents());
    }

    [Fact]
    public void Data_that_is_no_list_leaves_the_elements_unchanged()
    {
        OpenGrid();
        ShowThings(CreateThings(3));
        Assert.Equal("0 1 2", ShowThings("no list"));
    }

    [Theory]
    [InlineData("items='Thing:Line'")]
    [InlineData("items='Thing:Line OtherThing:NoSuchTemplate'")]
    public void Items_without_a_template_are_skipped(string table)
    {
        OpenGrid(table);
        Assert.Equal(
            "a c",
            ShowThings(new Thing[] { new("a"), new OtherThing("b"), null, new("c"), new OtherThing("d") })
        );
        Assert.True(List.IsAllLoaded);
        Assert.True(ScrollView.AcceptsInput);
    }

    [Fact]
    public void Replacing_the_items_while_the_list_loads_leaves_no_old_elements()
    {
        OpenGrid();
        var things = CreateThings(50);
        ShowThings(things, frames: 5); // Only some of them have loaded by then.
        things.Clear(); // Models do this before they report a change.
        Fixture.Step(3);

        Assert.Equal("rune:x rune:y", ShowThings(new Thing[] { new Rune("x"), new Rune("y") }));
        Assert.Equal("", ShowThings(things)); // This list is empty now.
    }

    [Fact]
    public void Empty_slots_complete_the_last_row_and_fill_the_view()
    {
        // Three rows with four slots each are visible.
        OpenGrid("item='Line' filler='Gap'");
        Assert.Equal("0 1 2 3 4 - - - - - - -", ShowThings(CreateThings(5)));
        Assert.Equal("- - - - - - - - - - - -", ShowThings(CreateThings(0)));

        Assert.DoesNotContain("-", ShowThings(CreateThings(41)));
        ScrollView.NormalizedPosition = LowerEnd;
        Fixture.Step(30);
        Assert.EndsWith("39 40 - - -", VisibleText);

        // Two rows with two slots each.
        ShowThings(CreateThings(1));
        ScrollView.Object.Rect.SizeDelta = new(200, 200);
        Fixture.Step(2);
        Assert.Equal("0 - - -", VisibleText);
        Assert.Equal(200, ScrollView.Content.Height);

        // A row that is half visible also gets its empty places.
        ScrollView.Object.Rect.SizeDelta = new(200, 250);
        Fixture.Step(2);
        Assert.Equal(300, ScrollView.Content.Height);
    }

    // The row of the item becomes the second of the three visible ones, if possible.
    [Theory]
    [InlineData(0, 2, 0, 0.35f)] // The shortest time.
    [InlineData(21, 0, 20, 0.35f)]
    [InlineData(51, 0, 50, 0.5f)] // Each row takes 0.01 seconds.
    [InlineData(249, 3, 247, 0.7f)] // The last item, and the longest time.
    public void ScrollToElement_scrolls_smoothly_to_the_item(int row, int column, int firstVisibleRow, float seconds)
    {
        OpenGrid();
        var things = CreateThings(250 * Columns);
        ShowThings(things);

        int index = row * Columns + column;
        List.ScrollToElement(things[index], index, isInstant: false);
        Fixture.Step(1, seconds - 0.01);
        Assert.True(List.IsScrollingAnimationPlaying);

        Fixture.Step(30, 0.001);
        Assert.Equal(firstVisibleRow * RowHeight, ScrollPosition);
        Assert.True(ScrollView.AcceptsInput);
        Assert.False(List.IsScrollingAnimationPlaying);
        Assert.True(HasElement(index));
    }

    [Fact]
    public void ScrollToElement_waits_until_the_item_is_in_the_list()
    {
        const int row = 10;
        const int index = row * Columns + 1; // The second item of the row.
        OpenGrid();
        var things = CreateThings(100);
        List.ScrollToElement(things[index], index, isInstant: false); // The list is still empty.

        // Equal things are not enough. It must be the same object.
        ShowThings(CreateThings(100));
        Assert.Equal(0, ScrollPosition);

        // A list that had to wait jumps there at once. The row of the item becomes the second visible one.
        ShowThings(things, frames: 0);
        Assert.Equal((row - 1) * RowHeight, ScrollPosition);
    }

    [Fact]
    public void A_grid_does_not_support_ScrollToEnd()
    {
        OpenGrid();
        ShowThings(CreateThings(100));
        Assert.Throws<InvalidCastException>(List.ScrollToEnd); // It needs the layout of a feed.

        // In a feed, the player cannot scroll until ScrollToEnd has finished. Here, it must not lock the list forever.
        Assert.True(ScrollView.AcceptsInput);
    }

    const int ViewWidth = 1000;
    const int ViewHeight = 500;
    const int CellSize = 200;
    const int CellSpacing = 40;
    const int CellPadding = 20;

    /// <summary>The distance of a cell from the corner at which the list begins.</summary>
    static int GetCellDistance(int cellsBefore) => CellPadding + cellsBefore * (CellSize + CellSpacing);

    static int GetContentLength(int cells) => GetCellDistance(cells) - CellSpacing + CellPadding;

    CarouselLayoutGrid OpenGridLayout(string settings, int itemCount)
    {
        OpenWindow(
            $"""
            <Object name='view' rect='center {ViewWidth}x{ViewHeight}'><Object name='grid'>
              <Add is='CarouselLayoutGrid' view='view' cell='{CellSize}' spacing='{CellSpacing}' padding='{CellPadding}' {settings}/>
              <Object name='element'/>
            </Object></Object>
            """
        );
        var grid = GetPart<CarouselLayoutGrid>("grid");
        grid.SetApproximateContentSize(itemCount);
        return grid;
    }

    [Theory]
    // Four cells fit into a row of the view, so the last of ten items has one beside it and two rows before it.
    [InlineData("corner='UpperLeft'", 1, 2, "right", "down")]
    [InlineData("corner='UpperRight'", 1, 2, "left", "down")]
    [InlineData("corner='LowerLeft'", 1, 2, "right", "up")]
    [InlineData("columns='3'", 0, 3, "right", "down")]
    [InlineData("rows='2'", 4, 1, "right", "down")]
    public void Cells_are_placed_from_the_configured_corner(
        string settings,
        int cellsBeside,
        int rowsBefore,
        string horizontalDirection,
        string verticalDirection
    )
    {
        var grid = OpenGridLayout(settings, itemCount: 10);
        var element = GetPart<RectTransform>("element");
        grid.Add(element, 9);

        int x = GetCellDistance(cellsBeside) * (horizontalDirection == "right" ? 1 : -1);
        int y = GetCellDistance(rowsBefore) * (verticalDirection == "up" ? 1 : -1);
        Assert.Equal(new Vector2(x, y), element.AnchoredPosition);
    }

    [Theory]
    [InlineData("corner='UpperLeft'", 3)]
    [InlineData("corner='UpperRight'", 3)]
    [InlineData("columns='3'", 4)]
    public void A_vertical_grid_scrolls_down_to_its_last_row(string settings, int rows)
    {
        var grid = OpenGridLayout(settings, itemCount: 10);
        int length = GetContentLength(rows);
        Assert.Equal(length, grid.Object.Rect.Height);
        Assert.Equal(length - ViewHeight, grid.GetScrollValueForElement(9));
    }

    [Fact]
    public void A_grid_that_begins_at_the_bottom_has_its_last_row_at_the_top()
    {
        var grid = OpenGridLayout("corner='LowerLeft'", itemCount: 10);
        const int lastItem = 9;
        const int top = 0;
        Assert.Equal(top, grid.GetScrollValueForElement(lastItem));

        // Even there, the first row is near enough to the view to keep its elements.
        var upperEnd = new Vector2(0, 1);
        Assert.Equal(0, grid.GetVisibleRange(upperEnd).From);

        // The grid is as high as any other with three rows: four items, four and two.
        Assert.Equal(GetContentLength(cells: 3), grid.Object.Rect.Height);
    }

    [Fact]
    public void A_horizontal_grid_moves_to_the_left_to_show_its_last_column()
    {
        var grid = OpenGridLayout("rows='2'", itemCount: 10);
        int length = GetContentLength(5);
        Assert.Equal(length, grid.Object.Rect.Width);
        Assert.Equal(-(length - ViewWidth), grid.GetScrollValueForElement(9));
    }

    // Scroll positions count from the lower left: (0, 1) is the upper left end.
    [Theory]
    [InlineData("corner='UpperLeft'", 0, 1)]
    [InlineData("corner='UpperRight'", 1, 1)]
    [InlineData("corner='LowerLeft'", 0, 0)]
    [InlineData("columns='3'", 0, 1)]
    [InlineData("rows='2'", 0, 1)]
    public void The_first_items_are_visible_at_the_corner_where_the_grid_begins(string settings, float x, float y)
    {
        const int itemCount = 100;
        var grid = OpenGridLayout(settings, itemCount);
        var begin = new Vector2(x, y);
        var oppositeEnd = Vector2.One - begin;
        Assert.Equal(0, grid.GetVisibleRange(begin).From);
        Assert.Equal(itemCount, grid.GetVisibleRange(oppositeEnd).To);
        Assert.NotEqual(0, grid.GetVisibleRange(oppositeEnd).From);
    }
}
