namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

[Collection(nameof(OneClient))]
public sealed class ScrollGridTests : ListStage
{
    /// <summary>Opens a grid with four columns and three visible rows. Each row is 100 units high.</summary>
    void OpenGrid(string settings = "item='Line' items='Rune:Fancy'") =>
        OpenList($"<ScrollGrid cell='100 100' spacing='0' padding='0' rect='center 400x300' {settings}/>");

    GridCarouselDataView List => Part<GridCarouselDataView>("list");
    string Range => $"{Elements[0].Text}-{Elements[^1].Text}";

    [Theory]
    [InlineData(100)]
    [InlineData(10_000)]
    public void Only_what_is_near_the_view_is_made_and_two_elements_a_frame(int count)
    {
        OpenGrid();
        Show(Numbered(count), 5);
        Assert.Equal(9, Made); // The first element comes alone, with its template.
        Stage.Step(20);
        Assert.Equal("0-19", Range);
        Assert.Equal(20, Made);
        Assert.Equal(count * 25, Scroll.Content.Height);
        Scroll.NormalizedPosition = default;
        Stage.Step();
        Assert.Equal($"{count - 20}-{count - 1}", Range);
        Assert.Equal(20, Made);
    }

    [Fact]
    public void A_line_that_leaves_serves_the_one_that_comes()
    {
        OpenGrid();
        Show(Numbered(100));
        ScrollTo(450);
        Told();
        ScrollTo(550, 1);
        Assert.Equal("-12 -13 -14 -15 +40 +41 +42 ! +43", Told());
        ScrollTo(450, 1);
        Assert.Equal("-43 -42 -41 -40 +15 +14 +13 ! +12", Told());
        Assert.Equal("12-39", Range);
        Assert.Equal(28, Made);
    }

    [Fact]
    public void A_very_long_ladder_shows_no_gap_at_any_notch_of_the_wheel()
    {
        OpenList("<ScrollRows item='Line' height='100' spacing='0' padding='0' rect='center 400x300'/>");
        Show(Numbered(10_000));
        Device.MovePointer(new Vector2(Device.Width, Device.Height) / 2);
        foreach (int way in new[] { -1, 1 })
            for (int notch = 0; notch < 12; notch++)
            {
                Device.Scroll(new(0, way));
                Stage.Step(3);
                Assert.True(
                    List.GetElement((int)Scrolled / 100) && List.GetElement((int)(Scrolled + 299) / 100),
                    $"A gap at {Scrolled}"
                );
            }
    }

    [Theory]
    [InlineData("<ScrollGrid item='Pickable' cache='Pick'/>")]
    [InlineData("<ScrollRows item='Pickable' cache='Pick'/>")]
    [InlineData("<ScrollFeed item='Pickable' cache='Pick'/>")]
    [InlineData("<CenteredGrid item='Pickable' cache='Pick'/>")]
    public void A_tap_picks_the_thing_and_a_list_that_ends_while_it_fills_leaves_no_error(string list)
    {
        OpenList(list, ("Pickable.xml", "<Label is='SubDataViewModel Button CacheItemDataView' text='@Name'/>"));
        Show(Numbered(100), 5);
        Window.GetComponentsInChildren<Label>().Single(label => label.Text == "2").GetComponent<Button>().Click();
        Assert.Equal("2", Stage.Get<CacheDataController>().GetData<Thing>("Pick").Name);
        Assert.False(Part<IPrefabSpawner>("list").IsAllLoaded);
        Window.Destroy();
        Stage.Step(5);
        Assert.Empty(Stage.Log);
        Assert.Empty(SceneObject.FindActiveComponents<UICarouselPoolMediator>());
    }

    [Fact]
    public void Scrolling_allocates_nothing_once_the_pool_is_full()
    {
        Open(
            "<ScrollGrid name='list' data='@Test.Things' item='Bare' columns='6' cell='100 100' rect='center 900x600'/>",
            [.. Widgets, ("Bare.xml", "<Box is='SubDataViewModel'/>")]
        );
        Things = Numbered(2000);
        Update(80);
        var scroll = Scroll;
        long Allocated(int from, int to)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int y = from; y < to; y += 90)
            {
                scroll.Content.AnchoredPosition = new(0, y);
                Stage.Step();
            }
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
        Allocated(0, 10_000);
        Assert.Equal(0, Allocated(10_000, 30_000));
    }

    [Fact]
    public void It_is_rolled_pulled_and_thrown_and_keeps_its_place_when_the_data_change()
    {
        OpenGrid();
        Show(Numbered(400));
        Pull(new(0, 20), 6);
        Stage.Step(20);
        LetGo(30);
        Assert.InRange(Scrolled, 110, 111); // Held still before the release, so it does not move on.
        Device.Scroll(new(0, -2));
        Stage.Step();
        Assert.InRange(Scrolled, 350, 351);
        Pull(new(0, 20), 6);
        LetGo(300);
        float place = Scrolled;
        Assert.True(place > 800);

        string first = Elements[0].Text;
        Show(Numbered(300).ConvertAll(thing => new Thing("new" + thing.Name)), 1);
        Assert.Equal(place, Scrolled);
        Assert.Equal("new" + first, Elements[0].Text);
        Show(Numbered(16), 1);
        Assert.Equal(100, MathF.Round(Scrolled));
        Assert.Equal("0-15", Range);
    }

    [Fact]
    public void A_thing_of_another_kind_gets_its_own_template()
    {
        OpenGrid();
        Show(Numbered(3));
        Told();
        Assert.Equal("0 *r* 2", Show(new Thing[] { new("0"), new Rune("r"), new("2") }));
        Assert.Equal("+2 ?1 +1 ! +0", Told());
        Assert.Equal("0 *r* 2", Show("no list"));
    }

    [Theory]
    [InlineData("items='Thing:Line'")]
    [InlineData("items='Thing:Line Stray:NoSuchTemplate'")]
    public void What_nothing_can_show_is_skipped(string table)
    {
        OpenGrid(table);
        Assert.Equal("a c", Show(new Thing[] { new("a"), new Stray("b"), null, new("c"), new Stray("d") }));
        Assert.True(List.IsAllLoaded);
        Assert.True(Scroll.Input);
    }

    [Fact]
    public void A_list_that_changes_while_it_fills_leaves_nothing_behind()
    {
        OpenGrid();
        var things = Numbered(50);
        Show(things, 5);
        things.Clear(); // Models do this before they report a change.
        Stage.Step(3);
        Assert.Equal("*x* *y*", Show(new Thing[] { new Rune("x"), new Rune("y") }));
        Assert.Equal("", Show(things));
    }

    [Fact]
    public void Empty_places_complete_the_last_line_and_fill_the_view()
    {
        OpenGrid("item='Line' filler='Gap'");
        Assert.Equal("0 1 2 3 4 - - - - - - -", Show(Numbered(5)));
        Assert.Equal("- - - - - - - - - - - -", Show(Numbered(0)));
        Assert.DoesNotContain("-", Show(Numbered(41)));
        Scroll.NormalizedPosition = default;
        Stage.Step(30);
        Assert.EndsWith("39 40 - - -", Shown);
        Show(Numbered(1));
        Scroll.Object.Rect.SizeDelta = new(200, 200);
        Stage.Step(2);
        Assert.Equal("0 - - -", Shown);
        Assert.Equal(200, Scroll.Content.Height);
        // A row that is half visible also gets its empty places.
        Scroll.Object.Rect.SizeDelta = new(200, 250);
        Stage.Step(2);
        Assert.Equal(300, Scroll.Content.Height);
    }

    [Theory]
    [InlineData(2, 0, 0.35f)]
    [InlineData(84, 2000, 0.35f)]
    [InlineData(204, 5000, 0.5f)]
    [InlineData(999, 24_700, 0.7f)]
    public void It_glides_to_a_thing(int index, float place, float seconds)
    {
        OpenGrid();
        var things = Numbered(1000);
        Show(things);
        List.ScrollToElement(things[index], index, false);
        Stage.Step(1, seconds - 0.01);
        Assert.True(List.IsScrollingAnimationPlaying);
        Stage.Step(30, 0.001);
        Assert.Equal(place, Scrolled);
        Assert.True(Scroll.Input);
        Assert.False(List.IsScrollingAnimationPlaying);
        Assert.NotNull(List.GetElement(index));
    }

    [Fact]
    public void A_thing_that_is_not_there_yet_is_jumped_to_when_it_comes()
    {
        OpenGrid();
        var things = Numbered(100);
        List.ScrollToElement(things[41], 41, false);
        Show(Numbered(100));
        Assert.Equal(0, Scrolled);
        Show(things, 0);
        Assert.Equal(900, Scrolled);
        Assert.Throws<InvalidCastException>(List.ScrollToEnd);
        Assert.True(Scroll.Input);
    }

    [Theory]
    [InlineData("corner='UpperLeft'", 260, -500, 720, 0, 220)]
    [InlineData("corner='UpperRight'", -260, -500, 720, 0, 220)]
    [InlineData("corner='LowerLeft'", 260, 500, 720, 0, 0)]
    [InlineData("columns='3'", 20, -740, 960, 0, 460)]
    [InlineData("rows='2'", 980, -260, 1200, 0, -200)]
    public void Cells_are_counted_from_the_corner(
        string settings,
        float x,
        float y,
        float length,
        int from,
        float centred
    )
    {
        Open(
            $"""
            <Object name='view' rect='center 1000x500'><Object name='grid'>
              <Add is='CarouselLayoutGrid' view='view' cell='200' spacing='40' padding='20' {settings}/><Object name='element'/>
            </Object></Object>
            """
        );
        var grid = Part<CarouselLayoutGrid>("grid");
        var element = Part<RectTransform>("element");
        grid.SetApproximateContentSize(10);
        grid.Add(element, 9);
        Assert.Equal(new Vector2(x, y), element.AnchoredPosition);
        Assert.Equal(length, grid.Object.Rect.Size[grid.IsVertical ? 1 : 0]);
        Assert.Equal(from, grid.GetVisibleRange(new(0, 1)).From);
        Assert.Equal(centred, grid.GetScrollValueForElement(9));
    }
}
