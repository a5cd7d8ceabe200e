namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class ScrollGridTests : ListFixture
{
    /// <summary>Opens a grid with four columns and three visible rows. Each row is 100 units high.</summary>
    void OpenGrid(string settings = "item='Line' items='Rune:Fancy'") =>
        OpenList($"<ScrollGrid cell='100 100' spacing='0' padding='0' rect='center 400x300' {settings}/>");

    static readonly Vector2 LowerEnd = Vector2.Zero;

    GridCarouselDataView List => GetPart<GridCarouselDataView>("list");
    string Range => $"{Elements[0].Text}-{Elements[^1].Text}";

    [Theory]
    [InlineData(100)]
    [InlineData(10_000)]
    public void Only_elements_near_the_view_are_created_two_per_frame(int count)
    {
        OpenGrid();
        ShowThings(CreateThings(count), frames: 5);
        Assert.Equal(9, ElementCount); // The first element comes alone, with its template.

        // Three rows are visible, and there are two more beyond the edge.
        Fixture.Step(20);
        Assert.Equal("0-19", Range);
        Assert.Equal(20, ElementCount);
        Assert.Equal(count / 4 * 100, ScrollView.Content.Height);

        ScrollView.NormalizedPosition = LowerEnd;
        Fixture.Step();
        Assert.Equal($"{count - 20}-{count - 1}", Range);
        Assert.Equal(20, ElementCount);
    }

    [Fact]
    public void A_row_that_scrolls_out_of_view_is_reused_for_the_next()
    {
        OpenGrid();
        ShowThings(CreateThings(100));
        ScrollTo(450);
        Assert.Equal("12-39", Range); // The visible rows (16-31), one above them and two below.
        TakeEvents();

        // One row further. The list counts as complete just before it reports the last element.
        ScrollTo(550, frames: 1);
        Assert.Equal("-12 -13 -14 -15 +40 +41 +42 complete +43", TakeEvents());

        // And back.
        ScrollTo(450, frames: 1);
        Assert.Equal("-43 -42 -41 -40 +15 +14 +13 complete +12", TakeEvents());
        Assert.Equal("12-39", Range);
        Assert.Equal(28, ElementCount); // Only those from 12 to 39. None is left over.
    }

    [Fact]
    public void A_very_long_list_shows_no_gaps_while_scrolling_by_wheel()
    {
        OpenList("<ScrollRows item='Line' height='100' spacing='0' padding='0' rect='center 400x300'/>");
        ShowThings(CreateThings(10_000));
        Device.MovePointer(new Vector2(Device.Width, Device.Height) / 2);
        foreach (int way in new[] { -1, 1 })
            for (int notch = 0; notch < 12; notch++)
            {
                Device.Scroll(new(0, way));
                Fixture.Step(3);
                int firstVisibleRow = (int)ScrollPosition / 100;
                int lastVisibleRow = (int)(ScrollPosition + 299) / 100;
                Assert.True(
                    List.GetElement(firstVisibleRow) && List.GetElement(lastVisibleRow),
                    $"A gap at {ScrollPosition}"
                );
            }
    }

    /// <summary>Opens a list whose first elements are loaded, and taps the third one.</summary>
    void TapElementOfLoadingList(string list)
    {
        OpenList(
            $"<{list} item='Pickable' cache='Pick'/>",
            ("Pickable.xml", "<Label is='SubDataViewModel Button CacheItemDataView' text='@Name'/>")
        );
        ShowThings(CreateThings(100), frames: 5);
        Window.GetComponentsInChildren<Label>().Single(label => label.Text == "2").GetComponent<Button>().Click();
    }

    [Theory, InlineData("ScrollGrid"), InlineData("ScrollRows"), InlineData("ScrollFeed"), InlineData("CenteredGrid")]
    public void Tapping_an_element_selects_its_item(string list)
    {
        TapElementOfLoadingList(list);
        Assert.Equal("2", Fixture.GetService<CacheDataController>().GetData<Thing>("Pick").Name);
    }

    [Theory, InlineData("ScrollGrid"), InlineData("ScrollRows"), InlineData("ScrollFeed"), InlineData("CenteredGrid")]
    public void Destroying_a_list_while_it_loads_leaves_no_elements_and_logs_nothing(string list)
    {
        TapElementOfLoadingList(list);
        Assert.False(GetPart<IPrefabSpawner>("list").IsAllLoaded);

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

        // The pointer rests before the release, so the list does not move on.
        DragFromCenter(new(0, 20), frames: 6);
        Fixture.Step(20);
        ReleasePointer(30);
        float dragged = 6 * 20 - UiInput.DragThreshold;
        Assert.InRange(ScrollPosition, dragged, dragged + 1);

        Device.Scroll(new(0, -2));
        Fixture.Step();
        float scrolled = dragged + 2 * ScrollView.WheelStep;
        Assert.InRange(ScrollPosition, scrolled, scrolled + 1);

        // Released in motion, the list moves much further than by the drag.
        DragFromCenter(new(0, 20), frames: 6);
        ReleasePointer(300);
        Assert.True(ScrollPosition > 800);
    }

    [Fact]
    public void New_items_keep_the_position_unless_they_end_before_it()
    {
        OpenGrid();
        ShowThings(CreateThings(400));
        ScrollTo(850);
        string first = Elements[0].Text;

        ShowThings(CreateThings(300).ConvertAll(thing => new Thing("new" + thing.Name)), frames: 1);
        Assert.Equal(850, ScrollPosition);
        Assert.Equal("new" + first, Elements[0].Text);

        // Of four rows, the last three are visible.
        ShowThings(CreateThings(16), frames: 1);
        Assert.Equal(100, MathF.Round(ScrollPosition));
        Assert.Equal("0-15", Range);
    }

    [Fact]
    public void An_item_of_another_type_gets_its_own_template()
    {
        OpenGrid();
        ShowThings(CreateThings(3));
        TakeEvents();

        // Only the rune has to load, because it has another template.
        Assert.Equal("0 rune:r 2", ShowThings(new Thing[] { new("0"), new Rune("r"), new("2") }));
        Assert.Equal("+2 load:1 +1 complete +0", TakeEvents()); // Elements are replaced from the last to the first.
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
    [InlineData("items='Thing:Line UnlistedThing:NoSuchTemplate'")]
    public void Items_without_a_template_are_skipped(string table)
    {
        OpenGrid(table);
        Assert.Equal(
            "a c",
            ShowThings(new Thing[] { new("a"), new UnlistedThing("b"), null, new("c"), new UnlistedThing("d") })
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

    // The row of the item, with four in each, becomes the second of the three visible ones. This takes 0.1 seconds for
    // each 1000 units, but at least 0.35 and at most 0.7.
    [Theory]
    [InlineData(2, 0, 0.35f)]
    [InlineData(84, 2000, 0.35f)]
    [InlineData(204, 5000, 0.5f)]
    [InlineData(999, 24_700, 0.7f)] // The end of the list.
    public void ScrollToElement_scrolls_smoothly_to_the_item(int index, float position, float seconds)
    {
        OpenGrid();
        var things = CreateThings(1000);
        ShowThings(things);
        List.ScrollToElement(things[index], index, isInstant: false);
        Fixture.Step(1, seconds - 0.01);
        Assert.True(List.IsScrollingAnimationPlaying);

        Fixture.Step(30, 0.001);
        Assert.Equal(position, ScrollPosition);
        Assert.True(ScrollView.AcceptsInput);
        Assert.False(List.IsScrollingAnimationPlaying);
        Assert.NotNull(List.GetElement(index));
    }

    [Fact]
    public void ScrollToElement_waits_until_the_item_is_in_the_list_and_then_jumps_to_it()
    {
        OpenGrid();
        var things = CreateThings(100);
        List.ScrollToElement(things[41], 41, isInstant: false); // The list is still empty.

        // Equal things are not enough. It must be the same object.
        ShowThings(CreateThings(100));
        Assert.Equal(0, ScrollPosition);

        // With four items in each row, this one is in the eleventh. It becomes the second of the three visible rows.
        ShowThings(things, frames: 0);
        Assert.Equal((11 - 2) * 100, ScrollPosition);
    }

    [Fact]
    public void ScrollToEnd_fails_because_only_a_feed_supports_it_but_the_player_can_still_scroll()
    {
        OpenGrid();
        ShowThings(CreateThings(100));
        Assert.Throws<InvalidCastException>(List.ScrollToEnd);
        Assert.True(ScrollView.AcceptsInput);
    }

    // The view is 1000x500. The cells are 240 apart and 20 from the edges, so four of them fit into a row, and the last
    // of the ten items is the second one in the third row. Its scroll position is 220, where the view ends with the
    // content.
    [Theory]
    [InlineData("corner='UpperLeft'", 260, -500, 720, 220)]
    [InlineData("corner='UpperRight'", -260, -500, 720, 220)]
    [InlineData("corner='LowerLeft'", 260, 500, 720, 0)] // The list begins at the bottom, so its last row is at the top.
    [InlineData("columns='3'", 20, -740, 960, 460)] // The first one in the fourth row.
    [InlineData("rows='2'", 980, -260, 1200, -200)] // The list is horizontal, so its content moves to the left.
    public void Cells_are_placed_from_the_configured_corner_and_can_be_scrolled_to(
        string settings,
        float x,
        float y,
        float contentLength,
        float scrollPositionForItem
    )
    {
        OpenWindow(
            $"""
            <Object name='view' rect='center 1000x500'><Object name='grid'>
              <Add is='CarouselLayoutGrid' view='view' cell='200' spacing='40' padding='20' {settings}/><Object name='element'/>
            </Object></Object>
            """
        );
        var grid = GetPart<CarouselLayoutGrid>("grid");
        var element = GetPart<RectTransform>("element");
        grid.SetApproximateContentSize(10);
        grid.Add(element, 9);

        Assert.Equal(new Vector2(x, y), element.AnchoredPosition);
        Assert.Equal(contentLength, grid.Object.Rect.Size[grid.IsVertical ? 1 : 0]);
        Assert.Equal(scrollPositionForItem, grid.GetScrollValueForElement(9));

        var upperLeftEnd = new Vector2(0, 1);
        Assert.Equal(0, grid.GetVisibleRange(upperLeftEnd).From);
    }
}
