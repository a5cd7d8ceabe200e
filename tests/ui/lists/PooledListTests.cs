/*
 * Opens small windows whose markup holds one list or tab bar bound to data, and checks how the
 * lists pool, load, lay out and report their elements. A typical test opens its window first, then
 * assigns data one or more times, and compares the visible text, the recorded events and the
 * number of elements that exist, hidden ones included. The data is mostly replaced a second time,
 * because reuse shows only when elements are left from before. Events add up until they are taken,
 * so a test that checks a later change has to take the earlier ones first.
 */
namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// xUnit does not run classes of the same collection in parallel, so these tests do not overlap
/// with the others that use the client.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class PooledListTests : ListFixture
{
    /// <summary>
    /// Looks the part up at each access, so it needs an open window with a PooledList. The tests
    /// with other kinds of lists ask for an interface or another type instead.
    /// </summary>
    PoolPrefabsDataView List => GetPart<PoolPrefabsDataView>("list");

    [Fact]
    public void The_list_reports_which_elements_it_loads_adds_and_removes()
    {
        OpenList("<PooledList is='Column' item='Line'/>");
        Assert.Equal("0 1 2", ShowThings(CreateThings(3)));
        Assert.Equal("load 0, add 0, load 1, add 1, load 2, add 2, complete", TakeEvents());

        // Without element 1, the last one moves up to its place, and is then removed from there.
        Assert.Equal("0", ShowThings(CreateThings(1)));
        Assert.Equal("remove 1, remove 1, complete", TakeEvents());

        // A removed element returns at once, without loading. The list then reports twice that it is complete.
        Assert.Equal("0 1", ShowThings(CreateThings(2), frames: 1));
        Assert.Equal("add 1, complete, complete", TakeEvents());
        // Still three, though only two are shown: the element of thing 2 stays hidden in the pool.
        Assert.Equal(3, ElementCount);
    }

    [Fact]
    public void A_thing_of_another_type_loads_its_own_template_and_the_others_reuse_their_elements()
    {
        OpenList("<PooledList is='Column' item='Line' items='Rune:Fancy'/>");
        ShowThings(CreateThings(3));
        ShowThings(CreateThings(2)); // The third element is hidden now.
        // Discards the events of the setup, so that the check below sees only those of the last
        // change.
        TakeEvents();

        // Both are added again, but only the rune has to load.
        Assert.Equal("rune:r b", ShowThings(new Thing[] { new Rune("r"), new("b") }));
        // Index 0 loads because no rune has been shown before. Index 1 takes one of the three
        // plain elements.
        Assert.Equal("load 0, add 0, add 1, complete", TakeEvents());
        Assert.Equal(3 + 1, ElementCount); // The first three and the rune.
    }

    [Fact]
    public void A_pooled_list_also_shows_a_dictionary_a_single_thing_or_nothing()
    {
        OpenList("<PooledList is='Column' item='Line'/>");
        // The key is 5, but the only value is still shown: keys are neither positions nor part of
        // the text.
        Assert.Equal("v", ShowThings(new Dictionary<int, Thing> { [5] = new("v") }));
        Assert.Equal("alone", ShowThings(new Thing("alone")));
        Assert.Equal("", ShowThings(null));
        Assert.Equal(1, ElementCount); // All used the same element. It is hidden now.
    }

    /// <summary>
    /// The items to skip stand between others and at the end, and one is null, so neither a gap nor
    /// the last place may stop the list.
    /// </summary>
    static readonly Thing[] ThingsWithAndWithoutTemplate =
    [
        new("a"),
        new OtherThing("b"),
        null,
        new("c"),
        new OtherThing("d"),
    ];

    /// <summary>
    /// A type can lack a template in two ways: the table has no entry for it, or the entry names a
    /// template that does not exist. Both must give the same result.
    /// </summary>
    [Theory]
    [InlineData("PooledList is='Column' items='Thing:Line'")]
    [InlineData("PooledList is='Column' items='Thing:Line OtherThing:NoSuchTemplate'")]
    [InlineData("Carousel items='Thing:Line'")]
    [InlineData("Carousel items='Thing:Line OtherThing:NoSuchTemplate'")]
    public void Items_without_a_template_are_skipped(string list)
    {
        OpenList($"<{list}/>");
        Assert.Equal("a c", ShowThings(ThingsWithAndWithoutTemplate));
        Assert.Equal("a c", ShowThings(ThingsWithAndWithoutTemplate)); // With the elements that exist now.
    }

    [Theory]
    [InlineData("Thing:Line")]
    [InlineData("Thing:Line OtherThing:NoSuchTemplate")]
    public void A_pooled_list_does_not_wait_for_items_without_a_template(string templates)
    {
        OpenList($"<PooledList is='Column' items='{templates}'/>");
        ShowThings(ThingsWithAndWithoutTemplate);
        // Only two of the five items ever get an element. A list that waited for all five would
        // never count as loaded.
        Assert.True(List.IsAllLoaded);
        ShowThings(ThingsWithAndWithoutTemplate); // With the elements that exist now.
        Assert.True(List.IsAllLoaded);
    }

    [Fact]
    public void An_element_that_loads_too_late_returns_to_its_pool()
    {
        OpenList("<PooledList is='Column' item='Line' items='Rune:Fancy'/>");
        ShowThings(new Rune("r"));

        // The list loads one element after the other. The first is not ready yet when the list changes again.
        ShowThings(CreateThings(5), frames: 0);
        Assert.Equal("rune:r", ShowThings(new Rune("r")));
        // Only the first of the five things had begun to load, so the sum is 1 + 1 and not 1 + 5.
        Assert.Equal(2, ElementCount); // The rune, and the late element, which is hidden.
    }

    [Theory]
    [InlineData("List")]
    [InlineData("PooledList")]
    [InlineData("ScrollGrid cell='100 100' spacing='0' padding='0' rect='center 400x300'")]
    public void Elements_are_registered_under_the_names_of_their_current_items(string list)
    {
        OpenList(
            $"<{list} item='Named' spawner='bag'/>",
            ("Named.xml", "<Label is='SubDataViewModel TransformDataView' text='@Name' data='@Name'/>")
        );
        // Mirrors the registrations. The handlers are attached before the first things are shown,
        // so they miss none.
        var registered = new Dictionary<string, RectTransform>();
        var spawner = GetPart<IPrefabSpawner>("list");
        spawner.RegisterTransform += (name, element) => registered[name] = element;
        spawner.UnregisterTransform += name => registered.Remove(name);
        // The steps fill the list, reorder the same names, keep only "b" beside a new name, and
        // replace everything. Reordering also tests the order of events: if a name were
        // unregistered after its new registration, it would be missing here.
        foreach (string items in new[] { "a b c", "b c a", "b d", "e f" })
        {
            string[] names = items.Split(' ');
            ShowThings(names.Select(name => new Thing(name)).ToList());

            // The list adds the name of its spawner.
            Assert.Equal(names.Select(name => "bag_" + name).Order(), registered.Keys.Order());
            // The right names could still point to the wrong elements, so the text of each is
            // compared too.
            Assert.All(names, name => Assert.Equal(name, registered["bag_" + name].Object.GetComponent<Label>().Text));
        }
    }

    /// <summary>
    /// Four cells in a row are 4 * 100 + 3 * 10 = 430 wide. The padding adds 1 + 3 to the width and
    /// 2 + 4 to the height, which gives 434 and 56. With three cells per column there are two
    /// columns: 2 * 100 + 10 = 210 wide and 3 * 50 + 2 * 10 = 170 high.
    /// </summary>
    [Theory]
    [InlineData("List", "", "0,0 110,0 220,0 330,0", 430, 50)]
    [InlineData("PooledList", "corner='LowerRight' padding='1 2 3 4'", "1,-2 111,-2 221,-2 331,-2", 434, 56)]
    [InlineData(
        "List",
        "isVertical='yes' gridMode='yes' elementsInRowOrColumn='3'",
        "0,0 0,-60 0,-120 110,0",
        210,
        170
    )]
    [InlineData(
        "List",
        "isVertical='yes' gridMode='yes' elementsInRowOrColumn='3' corner='UpperRight'",
        "110,0 110,-60 110,-120 0,0",
        210,
        170
    )]
    public void TemplateDataLayout_places_elements_correctly_after_the_list_was_replaced(
        string list,
        string settings,
        string places,
        float width,
        float height
    )
    {
        OpenList(
            $"<{list} is='TemplateDataLayout' list='this' item='Line' cell='100 50' spacing='10' controlChildSize='yes' controlContainerSize='yes' "
                + $"{settings}/>"
        );
        // Replaces nine things before any frame has passed, so the layout must keep no places or
        // size from them.
        ShowThings(CreateThings(9), frames: 0);
        ShowThings(CreateThings(4));
        var rect = GetPart<RectTransform>("list");
        // Adding 0 turns a negative zero into a plain one, which would otherwise be printed as
        // "-0". A leftover fifth child would also make the text differ.
        Assert.Equal(
            places,
            string.Join(
                ' ',
                rect.Children.Cast<RectTransform>()
                    .Select(e => $"{e.AnchoredPosition.X + 0},{e.AnchoredPosition.Y + 0}")
            )
        );
        Assert.Equal(new Vector2(width, height), rect.Size);
    }

    public object Chosen;

    [Fact]
    public void Tapping_a_tab_highlights_it_and_draws_it_on_top()
    {
        var things = CreateThings(3);
        Chosen = things[1];

        // A tapped tab only stores its thing as "Pick", and then raises "Picked". The model decides what is chosen.
        OpenList(
            "<Tabs item='Plain' chosen='@Test.Chosen' cache='Pick' then='Picked'/>",
            ("Plain.xml", "<Label is='SubDataViewModel Button CacheItemDataView' text='@Name'/>")
        );
        // Plays the part of the model. Without this handler, a tap would leave the chosen thing as
        // it was.
        Fixture
            .GetService<UIMessenger>()
            .Subscribe("Picked", _ => Chosen = Fixture.GetService<CacheDataController>().GetData<Thing>("Pick"));
        string GetTabsFromBackToFront() =>
            string.Join(
                ' ',
                Window.GetComponentsInChildren<Label>().Select(tab => tab.IsChosen ? $"[{tab.Text}]" : tab.Text)
            );

        // Each tab covers a part of the next one, so the last tab is at the back.
        ShowThings(things);
        // The chosen tab comes last, which is in front. The others stay in descending order behind
        // it.
        Assert.Equal("2 0 [1]", GetTabsFromBackToFront());

        Window.GetComponentsInChildren<Button>().Single(tab => tab.GetComponent<Label>().Text == "2").Click();
        UpdateWindow();
        Assert.Equal("1 0 [2]", GetTabsFromBackToFront());
    }

    [Theory]
    [InlineData("is='CarouselLayout'")]
    [InlineData("is='CarouselLayoutGrid' view='list' columns='1' cell='100'")]
    public void A_carousel_reuses_its_elements_and_reports_each_end_once(string layout)
    {
        // Set before the window opens, because this test writes its own markup and shows the
        // things without a later update.
        Things = CreateThings(10);
        OpenWindow(
            $"""
            <Object name='list' is='HitArea PrefabsCollection CarouselDataView' data='@Test.Things' items='Thing:Line'
                    collection='this' parent='content' poolSize='4' rect='center 200x200'>
              <Add is='ScrollView' content='content' endless='yes'/>
              <Object name='content' rect='top 0 0 *x200'><Add {layout}/></Object>
            </Object>
            """,
            ("Line.xml", "<Label is='SubDataViewModel' text='@Name' rect='center 100x100'/>")
        );
        // Attached only after the window has opened, so reports from opening it do not count.
        var ends = new List<string>();
        GetPart<CarouselDataView>("list").OnScrollToEnd += () => ends.Add("end");
        GetPart<CarouselDataView>("list").OnScrollToStart += () => ends.Add("start");
        Assert.Equal("0 1 2 3", VisibleText);

        // Pulls by 60 * 20 = 1200 units, more than the ten elements of 100 are high. The pointer
        // goes on moving after the end is reached, which must not report it again.
        DragFromCenter(new(0, 20), frames: 60);
        Assert.Equal("6 7 8 9", VisibleText);
        Assert.Equal(4, ElementCount);
        ReleasePointer(1);

        DragFromCenter(new(0, -20), frames: 60);
        Assert.Equal("0 1 2 3", VisibleText);
        Assert.Equal(0, ScrollPosition);
        Assert.Equal(["end", "start"], ends);
        Fixture.Step(20);
        ReleasePointer(1);

        // Four steps of the wheel scroll by almost five rows.
        PlayerInput.MovePointer(new Vector2(Device.Width, Device.Height) / 2);
        PlayerInput.Scroll(new(0, -4));
        Fixture.Step(200);
        // Checks only the rows that are certain. The fourth element may lie on either side of
        // them, depending on where the wheel stops.
        Assert.Contains("5 6 7", VisibleText);
    }
}
