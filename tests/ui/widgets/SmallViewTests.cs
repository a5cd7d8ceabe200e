namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Social;
using Korvo.UI;

/// <summary>
/// xUnit does not run classes of the same collection in parallel, so no other class of this
/// collection steps its client while these tests do.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class SmallViewTests : BoundWindowFixture
{
    public object Value;

    /// <summary>
    /// Looks only at direct children and keeps their order, so an expected string like "o o p"
    /// checks order and visibility at once. Hidden children are left out, although they still
    /// exist.
    /// </summary>
    string GetActiveNames(string parent) =>
        string.Join(' ', GetPart<Transform>(parent).Children.Where(c => c.Object.ActiveSelf).Select(c => c.Name));

    /// <summary>
    /// With 0 frames, the caller sees the window before anything that loads over several frames has
    /// arrived.
    /// </summary>
    void Show(object value, int frames = 6)
    {
        Value = value;
        UpdateWindow(frames);
    }

    /// <summary>
    /// Splits at single spaces, so "a b" gives two empty objects named a and b, in this order.
    /// </summary>
    static string CreateObjects(string names) =>
        string.Concat(names.Split(' ').Select(name => $"<Object name='{name}'/>"));

    [Fact]
    public void Free_slots_follow_the_latest_count_and_the_plus_stays_last()
    {
        // Both templates are empty objects. The created children are recognised by the template
        // names, o for a free slot and p for the plus.
        OpenWindow(
            "<FreeSlots name='row' data='@Test.Value' empty='o' plus='p'/>",
            [.. Widgets, ("o.xml", "<Object/>"), ("p.xml", "<Object/>")]
        );
        // Returns the visible children after the row has received the new data.
        string After(int count, bool plus, int frames = 6)
        {
            Show(new FreeSlotsData(count, plus), frames);
            return GetActiveNames("row");
        }

        Assert.Equal("", After(3, plus: true, frames: 0)); // The slots are still loading.
        // The request for 3 slots was still loading when this one came. Only the latest count may
        // have an effect, so a late result of the first must not add slots.
        Assert.Equal("o p", After(1, plus: true));
        Assert.Equal("o o o o p", After(4, plus: true));
        Assert.Equal("o o", After(2, plus: false));
        Assert.Equal("p", After(0, plus: true));

        // From here on the plus stays hidden, even though the next data asks for it.
        GetPart<EmptySlotsWidget>("row").HidePlusWidgetVisible();
        Assert.Equal("o", After(1, plus: true));
        // Four slots are the most that were shown at once, and the plus is the fifth child. The
        // count of 1 has only deactivated the other three slots.
        Assert.Equal(4 + 1, GetPart<Transform>("row").ChildCount); // Slots are hidden, not destroyed.
    }

    /// <summary>
    /// Seven cells of 100 in a square of 300 make rows of 3, 3 and 1. The last cell is centred at
    /// 100,200 instead of starting its row at 0,200. With a vertical start axis, the same happens
    /// to the last column, at 200,100. Nine fixed columns would need a width of 900, so with
    /// wraps='yes' they break after three as well.
    /// </summary>
    [Theory]
    [InlineData("constraint='FixedColumnCount' constraintCount='3'", "0,0 100,0 200,0 0,100 100,100 200,100 100,200")]
    [InlineData(
        "constraint='FixedColumnCount' constraintCount='9' wraps='yes'",
        "0,0 100,0 200,0 0,100 100,100 200,100 100,200"
    )]
    [InlineData("", "0,0 100,0 200,0 0,100 100,100 200,100 100,200")]
    [InlineData("startAxis='Vertical'", "0,0 0,100 0,200 100,0 100,100 100,200 200,100")]
    public void The_last_row_of_a_centred_grid_is_centred(string settings, string places)
    {
        OpenWindow(
            $"<Object rect='center 300x300'><CenteredGridLayout name='grid' cellSize='100' align='middle-center' {settings}>"
                + $"{CreateObjects("a b c d e f g")}</CenteredGridLayout></Object>"
        );
        // Each place is the left and top edge of a cell, with Y negated because it points upwards
        // in the UI. Adding 0 and subtracting from 0 both turn a negative zero into a plain one,
        // which would otherwise be printed as "-0" and break the comparison of strings.
        Assert.Equal(
            places,
            string.Join(
                ' ',
                GetPart<Transform>("grid")
                    .Children.Cast<RectTransform>()
                    .Select(c => $"{c.OffsetMin.X + 0},{0 - c.OffsetMax.Y}")
            )
        );
    }

    /// <summary>
    /// The first size whose elementsCount is not below the number of workers applies: 4 workers
    /// still fit the first size, 5 need the second, and 12 exceed even the last.
    /// </summary>
    [Theory]
    [InlineData(4, 200)]
    [InlineData(5, 150)]
    [InlineData(12, 100)] // The last size also applies to more workers than it says.
    public void More_workers_get_smaller_cells(int count, float side)
    {
        Value = Enumerable.Repeat("worker", count).ToList();

        // Each size is for up to this number of workers.
        OpenWindow(
            """
            <PooledList name='list' is='Grid GridScalerComponent' data='@Test.Value' item='Worker' list='this' grid='this'><Set field='sizes'>
              <Item elementsCount='4' cellSize='200' timerTextSize='20'/>
              <Item elementsCount='8' cellSize='150' timerTextSize='15'/>
              <Item elementsCount='10' cellSize='100' timerTextSize='10'/>
            </Set></PooledList>
            """,
            [
                .. Widgets,
                (
                    "Worker.xml",
                    "<Label is='WorkerAvatarSizeComponent' size='1x1' timer='this' level='this' clock='this'/>"
                ),
            ]
        );
        // The list needs some frames to create its elements and to scale them.
        Fixture.Step(15);
        // The template has a single label, so the number of labels is that of the workers.
        var workers = Window.GetComponentsInChildren<Label>().ToList();
        Assert.Equal(count, workers.Count);
        Assert.All(
            workers,
            worker =>
            {
                Assert.Equal(side, worker.Object.Rect.Width);
                // In each of the sizes above, the text size is a tenth of the cell size, such as
                // 15 for 150. A new size in the markup has to keep this ratio.
                Assert.Equal(side / 10, worker.FontSize);
            }
        );
    }

    /// <summary>Opens a window with an object of 10x10 and an element that follows its size.</summary>
    void OpenWithTarget(string follower) => OpenWindow($"<Object name='target' rect='center 10x10'/>{follower}");

    /// <summary>
    /// The target is anchored to a point in the centre, so its SizeDelta is its size. The height
    /// stays 10, on which the size check below relies. The step lets the followers notice the
    /// change.
    /// </summary>
    void SetTargetWidth(float width)
    {
        GetPart<RectTransform>("target").SizeDelta = new(width, 10);
        Fixture.Step();
    }

    /// <summary>
    /// The limits apply after the paddings. A target of 350 gives 350 + 10 + 10 = 370, which is cut
    /// to 300; limiting first would give 320. Likewise 50 + 20 = 70 is raised to 100.
    /// </summary>
    [Theory]
    [InlineData(50, 100)] // The minimum.
    [InlineData(200, 200 + 10 + 10)]
    [InlineData(350, 300)] // The maximum.
    public void An_element_is_as_wide_as_its_target_and_the_paddings_within_limits(float targetWidth, float width)
    {
        OpenWithTarget(
            """
            <Object name='follower' rect='center 10x70' is='SizeSynchronizerComponent' sizes='this' like='target' controllXAxis='yes' paddingsX='10 10'
                    useMinXSize='yes' minXSize='100' useMaxXSize='yes' maxXSize='300'/>
            """
        );
        SetTargetWidth(targetWidth);
        // Only the X axis is controlled, so the height keeps its own 70.
        Assert.Equal(new Vector2(width, 70), GetPart<RectTransform>("follower").Size);
    }

    /// <summary>
    /// The least size is inclusive: a target of exactly 200x10 already shows the element.
    /// </summary>
    [Theory]
    [InlineData(50, false)]
    [InlineData(200, true)]
    [InlineData(350, true)]
    public void An_element_is_shown_only_while_its_target_is_large_enough(float targetWidth, bool isShown)
    {
        OpenWithTarget(
            "<Object is='SizeCheckerComponent' watches='target' least='200 10' shows='extra'><Object name='extra'/></Object>"
        );
        Assert.True(Window.FindDescendant("extra").ActiveSelf); // It only reacts when the size changes.
        SetTargetWidth(targetWidth);
        Assert.Equal(isShown, Window.FindDescendant("extra").ActiveSelf);

        // The next size can change it back.
        SetTargetWidth(isShown ? 50 : 200);
        Assert.Equal(!isShown, Window.FindDescendant("extra").ActiveSelf);
    }

    /// <summary>
    /// The page has no children, so the width it gets here does not come from its content.
    /// </summary>
    [Theory, InlineData(50), InlineData(200), InlineData(350)]
    public void A_page_is_as_wide_as_its_view(float width)
    {
        OpenWithTarget(
            "<Column name='page' is='ContentFitter LayoutElement ActivityContentComponent' horizontal='yes' view='target' element='this'/>"
        );
        SetTargetWidth(width);
        Assert.Equal(width, GetPart<RectTransform>("page").Width);
    }

    /// <summary>
    /// The view is 100 wide and the pages 500, so the list can slide by 400. Two steps of 100 end
    /// at 200 / 400 = 0.5, while a single step would end at 0.25. The second tap therefore has to
    /// count from the page that the first one is heading for, not from where the list is at that
    /// moment.
    /// </summary>
    [Fact]
    public void A_second_tap_on_a_step_button_leads_to_the_page_after_the_next()
    {
        OpenWindow(
            """
            <Object name='view' is='HitArea RectMask' rect='center 100x100'>
              <Add is='ScrollView' content='pages' sideways='yes'/>
              <Object name='pages' rect='left 0 0 500x*' pivot='0 0.5'/>
            </Object>
            <Object name='steps' is='ScrollSteps' scroll='view' before='before' after='after' step='1'>
              <Object name='before'/>
              <Object name='after'/>
            </Object>
            """
        );
        GetPart<ScrollSteps>("steps").Next();
        Fixture.Step(5);
        GetPart<ScrollSteps>("steps").Next(); // While the list is still sliding.
        // Enough frames for the slide to come to rest, so that the end position is measured.
        Fixture.Step(60);
        Assert.Equal(0.5f, GetPart<ScrollView>("view").NormalizedPosition.X, tolerance: 0.001f);
    }

    /// <summary>The configuration of the tabs in the tests below.</summary>
    static readonly DynamicConfig Tabs = new()
    {
        CategoryTemplate = [new() { ID = "a" }, new() { ID = "b" }, new() { ID = "c" }],
    };

    [Fact]
    public void The_shop_shows_the_objects_of_the_selected_tab()
    {
        // All four objects start out active. The first selection therefore also has to hide list
        // and b1, not only show its own objects.
        string objects = CreateObjects("list a1 a2 b1");
        OpenWindow(
            $"""
            <Object name='shop' is='ShopCarouselGridSelectorWidget' data='@Test.Value' defaultShopScroll='list'>{objects}
              <Set field='categories'><Item category='a' shows='a1 a2'/><Item category='b' shows='b1' isUsingDefaultLayout='yes'/></Set>
            </Object>
            """
        );
        // The names come back in the order of the children, so the common list precedes the
        // objects of a tab.
        string SelectTab(CategoryItem tab)
        {
            Show(tab);
            return GetActiveNames("shop");
        }

        Assert.Equal("a1 a2", SelectTab(new("a", Tabs)));
        Assert.Equal("list b1", SelectTab(new("b", Tabs))); // This tab also uses the common list.
        Assert.Equal("list b1", SelectTab(null)); // Without a new tab, nothing changes.
        // The previous tab left the list visible. Tab c has no entry in categories, so b1 is
        // hidden, but nothing decides about the list.
        Assert.Equal("list", SelectTab(new("c", Tabs))); // It has no objects, and does not change the list.
    }

    /// <summary>
    /// A tab for friends controls three objects: its page, one object for the empty state and one
    /// for the filled state. Only one of the last two is visible after a matching tab was selected.
    /// </summary>
    [Fact]
    public void The_page_for_friends_shows_whether_it_is_empty()
    {
        string objects = CreateObjects("page none some");
        OpenWindow(
            $"""
            <Object name='friends' is='FriendCarouselGridSelectorWidget' data='@Test.Value'>{objects}
              <Set field='categories'><Item category='a' shows='page' empty='none' filled='some'/></Set>
            </Object>
            """
        );
        string SelectTab(CategoryItem tab)
        {
            Show(tab);
            return GetActiveNames("friends");
        }

        // The first tab has no entries at all, and the second has one group whose list of friends
        // is empty.
        var emptyTab = new FriendCategory("a", Tabs);
        var groupWithoutFriends = new FriendCategoryWrapper("all", FriendLists: []);
        var tabWithGroup = new FriendCategory("a", Tabs) { FriendEntities = [groupWithoutFriends] };
        Assert.Equal("page none", SelectTab(emptyTab));
        Assert.Equal("page some", SelectTab(tabWithGroup)); // A group counts, even without friends.

        // Another tab only hides the page.
        Assert.Equal("some", SelectTab(new FriendCategory("b", Tabs)));

        // Anything but a tab for friends changes nothing.
        Assert.Equal("some", SelectTab(null));
        // The ID matches the category, but the type is the base class, so the page stays hidden.
        Assert.Equal("some", SelectTab(new CategoryItem("a", Tabs)));
    }

    /// <summary>
    /// The alpha comes last in these strings: 80 is 128 of 255, about half. Color.ToString gives
    /// the same form with eight digits, which is why the tests can compare strings.
    /// </summary>
    const string TransparentRed = "#FF000080";
    const string Red = "#FF0000FF";
    const string White = "#FFFFFFFF";

    /// <summary>Opens an image and a label, both white, with a view that gives them the colour.</summary>
    void OpenWithColor(string color, string settings)
    {
        Value = Color.Parse(color);
        OpenWindow(
            $"<Object is='ColorDataView' data='@Test.Value' {settings}><Image name='image'/><Label name='label' color='FFFFFF'/></Object>"
        );
    }

    /// <summary>Checks the colours, and that a null as the next colour keeps them.</summary>
    void CheckColors(string imageColor, string labelColor)
    {
        Assert.Equal(imageColor, GetPart<Image>("image").Color.ToString());
        Assert.Equal(labelColor, GetPart<Label>("label").Color.ToString());

        // The window reads the null as its next value. Both colours must survive this.
        Show(null);
        Assert.Equal(imageColor, GetPart<Image>("image").Color.ToString());
        Assert.Equal(labelColor, GetPart<Label>("label").Color.ToString());
    }

    [Fact]
    public void A_colour_is_applied_to_image_and_label_and_null_keeps_it()
    {
        OpenWithColor(TransparentRed, "img='image' text='label'");
        CheckColors(TransparentRed, TransparentRed);
    }

    /// <summary>
    /// The alpha value of 1 replaces the 80 of the given colour, so the result is the opaque red.
    /// If both targets are set, the image takes the colour and the label keeps its white.
    /// </summary>
    [Theory]
    [InlineData("img='image' text='label'", Red, White)]
    [InlineData("text='label'", White, Red)]
    public void With_a_fixed_alpha_a_label_is_coloured_only_if_there_is_no_image(
        string targets,
        string imageColor,
        string labelColor
    )
    {
        OpenWithColor(TransparentRed, targets + " changeAlphaChannel='yes' alphaValue='1'");
        CheckColors(imageColor, labelColor);
    }

    /// <summary>
    /// The data of the list. It is separate from Value, which holds the colour, so that one update
    /// of the window can change both.
    /// </summary>
    public object Names;

    [Fact]
    public void The_colour_of_a_list_applies_to_existing_and_new_elements()
    {
        // The list colours the labels of the group "names" in each element.
        const string line = """
            <Object is='SubDataViewModel ColorSetterComponent'>
              <Label name='name' color='FFFFFF'/>
              <Label name='price' color='FFFFFF'/>
              <Set field='groups'><Item id='names' texts='name'/><Item id='prices' texts='price'/></Set>
            </Object>
            """;
        Names = new[] { "a" };
        OpenWindow(
            "<List name='list' data='@Test.Names' item='Line'><Add is='ColorChangerForSpawnerDataView' data='@Test.Value' list='this' id='names'/></List>",
            [.. Widgets, ("Line.xml", line)]
        );
        var transparent = default(Color);
        // Value is still null at this point, and the label has already lost the white from its
        // template.
        Assert.Equal(transparent, GetPart<Label>("name").Color); // Until the list has a colour.

        // The colour arrives together with a new element.
        Names = new[] { "a", "b" };
        Show(Color.Black);

        // The prices stay white, because the list addresses only the group "names". Both the old
        // element and the new one contribute a name and a price, in this order.
        var (name, price) = (Color.Black, Color.White);
        Assert.Equal([name, price, name, price], Window.GetComponentsInChildren<Label>().Select(label => label.Color));
    }

    /// <summary>
    /// Only the zero is skipped: the width stays 50, while the height changes from 50 to 120.
    /// </summary>
    [Fact]
    public void A_size_of_zero_leaves_that_side_unchanged()
    {
        Value = new Vector2(0, 120);
        OpenWindow(
            "<Object name='box' is='RectSizeDataView' data='@Test.Value' ignoreZeroValue='yes' rect='center 50x50'/>"
        );
        Assert.Equal(new(50, 120), GetPart<RectTransform>("box").Size);
    }

    /// <summary>
    /// The two ends of the line and its state, each bound by name. An end that is null means that
    /// its mission has no position yet.
    /// </summary>
    public object FirstMission;
    public object NextMission;
    public object IsNextMissionClosed;

    [Fact]
    public void A_line_needs_both_missions_and_is_thicker_and_lighter_if_the_next_is_open()
    {
        FirstMission = new Vector2(100, 0);
        IsNextMissionClosed = true;
        OpenWindow(
            "<MissionLine name='line' from='@Test.FirstMission' to='@Test.NextMission' closed='@Test.IsNextMissionClosed'/>",
            Widgets
        );
        // NextMission is still null, so the line has only one end and is hidden.
        var line = GetPart<Line>("line");
        Assert.False(line.Object.ActiveSelf);

        NextMission = new Vector2(300, 0);
        UpdateWindow();
        Assert.True(line.Object.ActiveSelf);
        Assert.Equal(4, line.Thickness);
        Assert.Equal(Color.Parse("B7A07F"), line.Color);

        // The line connects the markers. Each is 30 to the right of its mission's position and 50 above it.
        Assert.Equal(new(100 + 30, 50 - 4 / 2), line.Quads[0].A.Position);
        Assert.Equal(new(300 + 30, 50 + 4 / 2), line.Quads[0].C.Position);

        IsNextMissionClosed = false;
        UpdateWindow();
        Assert.Equal(6, line.Thickness);
        Assert.Equal(Color.Parse("F8DDB6"), line.Color);
    }

    /// <summary>
    /// The missions of the player and the look of the path, bound beside Value, which holds the
    /// geometry.
    /// </summary>
    public object Missions;
    public object Settings;

    /// <summary>
    /// The splines run along X, so the end of the light can be read as an X position. On the first
    /// one, with a length of 1000, m_1 lies at 0.25 and m_2 at 0.75, which is 250 and 750.
    /// </summary>
    [Theory]
    [InlineData(MissionState.Close, MissionState.Close, 0)]
    [InlineData(MissionState.Complete, MissionState.Close, 250)]
    [InlineData(MissionState.Complete, MissionState.Active, 750)]
    public void The_campaign_path_is_highlighted_up_to_the_last_open_mission(
        MissionState first,
        MissionState second,
        float light
    )
    {
        static BaseMission CreateMission(string id, MissionState state)
        {
            // The state is not part of the constructor, but arrives with an update for the
            // account.
            var mission = new BaseMission(new() { Id = id }, null);
            mission.Update(new AccountMission { Status = state });
            return mission;
        }
        var settings = new MapLinesSettings();
        Value = new CampaignWaysData
        {
            Splines = [new() { Through = "0 0, 1000 0" }, new() { Through = "0 9, 5000 9" }],
            Missions = [new("m_1", default, 0, 0.25f), new("m_2", default, 0, 0.75f)],
        };
        // The order differs from that on the path, one ID has a suffix that its place on the map
        // lacks, and one mission has no place there. None of this may change the highlight.
        Missions = new[]
        {
            CreateMission("m_2_v3", second),
            CreateMission("m_1", first),
            CreateMission("elsewhere", MissionState.Active),
        };
        Settings = settings;
        OpenWindow(
            "<MapWays name='ways' data='@Test.Value' missions='@Test.Missions' settings='@Test.Settings'/>",
            Widgets
        );
        var quads = GetPart<DrawSpline>("ways").Quads;
        // The colour is taken from the settings object that the window also uses. Max throws on an
        // empty sequence, so even with both missions closed there has to be a highlighted quad,
        // ending at 0.
        Assert.Equal(
            light,
            quads.Where(quad => quad.Color == settings.ColorCompleted).Max(quad => quad.C.Position.X),
            0.1
        );
        // The path ends at its last mission, not at the end of the spline at 1000. The second
        // spline has no missions and is not drawn, or this would reach 5000.
        Assert.Equal(750, quads.Max(quad => quad.C.Position.X), 0.1);
        Assert.InRange(quads.Count, 2, 4); // Straight sections need no more than this.
        Show(null);
        Assert.Empty(GetPart<DrawSpline>("ways").Quads);
    }
}
