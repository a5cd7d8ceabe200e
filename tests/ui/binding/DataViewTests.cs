/*
 * Runs the binding from a template to the label, picture or list element that shows a value. The
 * constructor joins three things: the templates, the contexts that give each name a data path, and
 * a source called "Test" that leads to the model. Tests change the model or the cache and then
 * read the views, some at once and some after a few frames. A window is updated by reactive values
 * and the cache while it is active, and reads the other values when it opens or when ExecuteUpdate
 * is called.
 */
namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.InGameEvents;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>Windows from templates, with a model whose values they show.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class DataViewTests : IDisposable
{
    /// <summary>
    /// Both lists show the same things. In "list", runes and events have templates of their own and
    /// other items use "Line". In "broken", things map to a template that does not exist and there
    /// is no default, so none of its items can be created.
    /// </summary>
    const string Window = """
        <Object is="ContextDataViewModel">
          <Label name="gold" text="@Gold"/>
          <Label name="title" text="@Title Now: {0}"/>
          <Label name="picked" text="@Picked"/>
          <Label name="missing" text="@Missing"/>
          <Object name="open" active="@IsOpen"/>
          <Object name="rich" active="@Gold > 9"/>
          <Image name="bar" fillAmount="@Share"/>
          <Object name="list" is="Column PrefabsDataView PrefabsCollection" data="@Things" item="Line" items="Rune:RuneLine BaseInGameEvent:EventLine"/>
          <Object name="broken" is="PrefabsDataView PrefabsCollection" waitForLoad="yes" data="@Things" items="Thing:Gone"/>
        </Object>
        """;

    /// <summary>
    /// Names in the templates lead to paths here. "Things" has the cache name "Pick", so an element
    /// that caches its item writes there, and "Picked" reads the name of that item back. The paths
    /// in its SubData can start at the item, like "Name", or at a source, like "Test.Gold".
    /// "Detail" depends on the type of the item: a Thing gives its count and a Rune its name.
    /// </summary>
    static readonly object Contexts = new[]
    {
        new
        {
            ContextName = "Window",
            Data = new object[]
            {
                new { Name = "Gold", Path = "Test.Gold" },
                new { Name = "Title", Path = "Test.Title" },
                new { Name = "Picked", Path = "Cache.Pick.Data.Name" },
                new { Name = "IsOpen", Path = "Test.IsOpen" },
                new { Name = "Share", Path = "Test.Share" },
                new
                {
                    Name = "Things",
                    Path = "Test.Things",
                    CacheName = "Pick",
                    SubData = new object[]
                    {
                        new { Name = "Name", Path = "Name" },
                        new { Name = "Gold", Path = "Test.Gold" },
                        new
                        {
                            Name = "Detail",
                            Path = "DATA_VARIANTS",
                            SubData = new[]
                            {
                                new { Name = "t", Path = "(Thing).Count" },
                                new { Name = "r", Path = "(Rune).Name" },
                            },
                        },
                    },
                },
            },
        },
    };

    /// <summary>
    /// Gold and IsOpen report their changes, so views follow them without help. The other members
    /// are plain fields, and a new value in them stays unseen until the window reads its values
    /// again.
    /// </summary>
    sealed class TestModel
    {
        public readonly SpecialReactiveProperty<int> Gold = new(5);
        public readonly SpecialReactiveProperty<bool> IsOpen = new();
        public string Title = "First";
        public float Share = 0.25f;
        public List<object> Things = [];
    }

    sealed record Thing(string Name, int Count);

    sealed record Rune(string Name);

    /// <summary>
    /// Counts the layout passes, to show that a hidden window causes none.
    /// </summary>
    sealed class CountingRow : Row
    {
        public int Layouts;

        public override void SetLayoutHorizontal()
        {
            Layouts++;
            base.SetLayoutHorizontal();
        }
    }

    readonly TestModel _model = new();
    readonly OffscreenUiRenderer _picture = new(400, 300);
    readonly InterfaceFixture _fixture;

    public DataViewTests() =>
        _fixture = new(
            new MemoryContent(
                ("ContextData.json", Json.Write(Contexts)),
                ("Window.xml", Window),
                (
                    "Line.xml",
                    """<Label is="SubDataViewModel Button CacheItemOrCleanDataView" text="@Name" then="Picked@x"><Label name="detail" text="@Detail"/>"""
                        + """<Label name="gold" text="@Gold"/></Label>"""
                ),
                ("RuneLine.xml", """<Label is="SubDataViewModel" text="@Detail Rune {0}"/>"""),
                (
                    "EventLine.xml",
                    """<Label is="SubDataViewModel Button CacheOfferDataView CacheDoubleofferDataView"/>"""
                )
            ),
            _picture,
            new TestSource("Test", _model)
        );

    public void Dispose()
    {
        // Faults may be collected without stopping the test that caused them, so each test ends
        // with this check.
        Assert.Empty(_fixture.Faults);
        _fixture.Dispose();
        _picture.Dispose();
    }

    static string GetText(SceneObject window, string name) => window.FindDescendant(name).GetComponent<Label>().Text;

    [Fact]
    public void Views_show_the_values_at_their_paths_and_follow_changes()
    {
        var window = _fixture.ShowTemplate("Window");
        Assert.Equal("5", GetText(window, "gold"));
        Assert.Equal("Now: First", GetText(window, "title"));
        Assert.False(window.FindDescendant("open").ActiveSelf);
        Assert.False(window.FindDescendant("rich").ActiveSelf); // Shown with more than 9 gold.
        Assert.Equal(_model.Share, window.FindDescendant("bar").GetComponent<Image>().FillAmount);

        _model.Gold.Value = 10;
        _model.IsOpen.Value = true;
        Assert.Equal("10", GetText(window, "gold"));
        Assert.True(window.FindDescendant("open").ActiveSelf);
        Assert.True(window.FindDescendant("rich").ActiveSelf);
    }

    [Fact]
    public void A_label_shows_the_name_of_a_value_that_does_not_exist()
    {
        var window = _fixture.ShowTemplate("Window");
        Assert.Equal("Missing", GetText(window, "missing")); // Its text is "@Missing".
        // The views still work when a name is unknown, so the log is where a typing error in a
        // template can be noticed.
        Assert.Single(_fixture.Log, line => line.Contains("Data Missing for context Window not found!"));
    }

    [Fact]
    public void A_value_that_does_not_report_its_changes_is_read_again_when_the_window_opens()
    {
        var window = _fixture.ShowTemplate("Window");
        var binding = window.GetComponent<ContextDataViewModel>();
        _model.Title = "Second";
        binding.SetActiveMode(true); // The window is open already.
        Assert.Equal("Now: First", GetText(window, "title"));

        // Only the change from inactive to active reads the values again, which is why the call
        // above had no effect.
        binding.SetActiveMode(false);
        binding.SetActiveMode(true);
        Assert.Equal("Now: Second", GetText(window, "title"));
    }

    /// <summary>Changes the gold in the middle of the next frame, and returns the picture of that frame.</summary>
    byte[] DrawFrameWhileGoldChangesTo(int gold)
    {
        // The change waits in the clock's queue until the frame runs, so it comes after the step
        // has begun but has to be in the picture drawn at its end.
        Clock.NextFrame(() => _model.Gold.Value = gold);
        _fixture.Step();
        return _picture.Pixels;
    }

    [Fact]
    public void A_frame_shows_changes_made_during_it()
    {
        _fixture.ShowTemplate("Window");
        // Gold is 5 from the start, so this is the picture of the unchanged window. It is compared
        // after later frames, so the pixels of one frame must not be overwritten by the next.
        byte[] five = DrawFrameWhileGoldChangesTo(5);
        Assert.NotEqual(five, DrawFrameWhileGoldChangesTo(70));
        Assert.Equal(five, DrawFrameWhileGoldChangesTo(5));

        _fixture.Step();
        Assert.False(_picture.HasDrawn); // Nothing has changed.
    }

    [Fact]
    public void Changes_in_a_hidden_window_cost_nothing_until_it_is_shown()
    {
        var window = _fixture.ShowTemplate("Window");
        // The gold label moves into the counting row, so that a new text in it would make this row
        // lay out again.
        var row = new SceneObject("row", window.Transform, isUi: true).AddComponent<CountingRow>();
        window.FindDescendant("gold").Transform.SetParent(row.Transform, false);
        byte[] seventy = DrawFrameWhileGoldChangesTo(70);
        // Goes back to 5, so that setting 70 in the hidden window is a real change and its picture
        // can be compared with the one kept above.
        DrawFrameWhileGoldChangesTo(5);

        window.SetActive(false);
        _fixture.Step();
        // Read after a frame with the window already hidden, so that work caused by hiding it does
        // not count.
        int layouts = row.Layouts;
        DrawFrameWhileGoldChangesTo(70);
        Assert.False(_picture.HasDrawn);
        Assert.Equal(layouts, row.Layouts);

        window.SetActive(true);
        // One frame must be enough to catch up with the change that was missed while hidden.
        _fixture.Step();
        Assert.Equal(seventy, _picture.Pixels);
    }

    [Fact]
    public void A_selection_updates_the_views_that_show_it_unless_hidden()
    {
        var window = _fixture.ShowTemplate("Window");
        var cache = _fixture.GetService<CacheDataController>();
        cache.AddCacheData("Pick", new Thing("Axe", 1));
        Assert.Equal("Axe", GetText(window, "picked"));

        var model = window.GetComponent<ContextDataViewModel>();
        // An inactive model ignores the cache, so "Axe" stays. Activating it reads the path again
        // and finds "Bow", which was cached in the meantime.
        model.SetActiveMode(false);
        cache.AddCacheData("Pick", new Thing("Bow", 1));
        Assert.Equal("Axe", GetText(window, "picked"));
        model.SetActiveMode(true);
        Assert.Equal("Bow", GetText(window, "picked"));

        window.Destroy();
        cache.AddCacheData("Pick", null); // It must not fail.
    }

    [Fact]
    public void A_list_reuses_its_elements_for_new_items()
    {
        _model.Things = [new Thing("Axe", 1), null, new Rune("Fire"), new Thing("Bow", 3)]; // Null is not shown.
        var window = _fixture.ShowTemplate("Window");
        var list = window.FindDescendant("list");
        // Reads the elements in the order of the children, so the checks cover the order of the
        // list as well as its texts.
        string[] GetTexts() => [.. list.Transform.Children.Select(c => c.Object.GetComponent<Label>().Text)];
        Assert.Equal(["Axe", "Rune Fire", "Bow"], GetTexts());
        Assert.Equal("1", GetText(list, "detail")); // The axe's count.
        Assert.Equal("5", GetText(list, "gold")); // The player's gold: an element can show more than its item.

        var first = list.Transform.Children[0];
        var events = new List<string>();
        var view = list.GetComponent<PrefabsDataView>();
        // The first number of these events is the position among the shown elements, not in the
        // model's list: null is skipped, so the rune is at 1 and the old bow at 2.
        view.OnObjectReserved += at => events.Add($"loading {at}");
        view.OnObjectAdded += (at, _) => events.Add($"added {at}");
        view.OnObjectRemoved += (at, _) => events.Add($"removed {at}");
        view.OnCompleteUpdate += () => events.Add("complete");

        _model.Things = [new Thing("Spear", 1), new Thing("Bow", 2)];
        window.GetComponent<ContextDataViewModel>().ExecuteUpdate();
        // A new element is not there at once. Its position is reserved during the update, and
        // "added" and "complete" follow in the next frames, so IsAllLoaded is false until then.
        Assert.False(view.IsAllLoaded);
        _fixture.Step(4);
        Assert.Equal(["Spear", "Bow"], GetTexts());
        // The axe and the spear both use "Line", so the element at 0 stays the same object and
        // only gets a new item.
        Assert.Same(first, list.Transform.Children[0]);

        // The rune at 1 had another template, so the new bow needs a new element. The old bow at 2 is removed.
        Assert.Equal(["removed 1", "loading 1", "removed 2", "added 1", "complete"], events);

        events.Clear();
        _model.Things = null;
        window.GetComponent<ContextDataViewModel>().ExecuteUpdate();
        // A list that becomes null is emptied from its end, within the update and without waiting
        // for a frame.
        Assert.Equal(["removed 1", "removed 0"], events);
    }

    [Fact]
    public void Clicking_an_element_selects_it_and_clicking_again_deselects_it()
    {
        var axe = new Thing("Axe", 1);
        _model.Things = [axe];
        var window = _fixture.ShowTemplate("Window");
        var cache = _fixture.GetService<CacheDataController>();
        var messages = new List<(string, object)>();
        // Reads the cache at the moment the message arrives. The selection therefore has to be
        // cached before the message is sent, or a listener would see the previous one. The part
        // after "@" arrives as the first parameter.
        _fixture
            .GetService<UIMessenger>()
            .Subscribe("Picked", m => messages.Add((m.Parameters[0], cache.GetData("Pick"))));

        // The button sends "Picked@x".
        var button = window.FindDescendant("list").GetComponentInChildren<Button>();
        button.Click();
        button.Click();
        // The second click finds the item already selected and caches null instead, and the
        // message is sent both times.
        Assert.Equal([("x", axe), ("x", null)], messages);
    }

    [Fact]
    public void Selecting_an_event_also_selects_its_offer()
    {
        // The offer of an event has its id as VisualId.
        static OfferStorePurchaseItem CreateOffer(string eventId) =>
            new(new() { VisualId = eventId, Reward = [] }, product: new(), account: null, ItemContext.Empty());
        var harvestOffer = CreateOffer("harvest");
        // The matching offer is second, so a view that just took the first offer would fail.
        _fixture.GetService<ShopStorage>().Offers.AddRange([CreateOffer("other"), harvestOffer]);
        var harvest = new BaseInGameEvent(new() { EventId = "harvest" }, isVisible: true);
        // The event gets the template "EventLine", whose views each fill one cache entry on the
        // same click: the event, its offer and its double offer.
        _model.Things = [harvest];

        _fixture.ShowTemplate("Window").FindDescendant("list").GetComponentInChildren<Button>().Click();
        var cache = _fixture.GetService<CacheDataController>();
        Assert.Equal(harvest, cache.GetData("Pick"));
        Assert.Equal(harvestOffer, cache.GetData("cache_SelectedShopOffer"));
        Assert.Null(cache.GetData("cache_SelectedDoubleOffer")); // The shop has no double offer for this event.
    }

    [Fact]
    public void An_element_without_a_template_does_not_block_the_list()
    {
        _model.Things = [new Thing("Axe", 1), new Rune("Fire")];
        var list = _fixture.ShowTemplate("Window").FindDescendant("broken").GetComponent<PrefabsDataView>();
        // An element that cannot be created counts as finished. Otherwise a window that waits for
        // this list, as waitForLoad asks, would never be ready.
        Assert.True(list.IsAllLoaded);
        Assert.True(list.IsLoaded);

        // This list uses the template "Gone" for the axe, which does not exist, and has none for the rune.
        Assert.Single(_fixture.Log, line => line.Contains("Cannot create prefab Gone"));
        // The rune causes this line. Single also shows that the other list, which has a template
        // for it, does not add one.
        Assert.Single(_fixture.Log, line => line.Contains("Asset to instantiate is null"));
    }
}
