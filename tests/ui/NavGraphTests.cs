/*
 * Checks navigation graphs written as text, and the views that they show and hide. NavGraphReader
 * turns a text into nodes, Run activates the graph, and the tests send events by name and compare
 * the current node. EnterTown builds on Run, and VisitNodes on EnterTown, so most tests start in
 * the town with nothing to go back to. Events and view requests go through static methods,
 * therefore each test has its own Game, which is disposed afterwards. Time passes only in Step.
 */
namespace Korvo.Tests.UI;

using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class NavGraphTests : IDisposable
{
    readonly Game _game = new();
    /// <summary>
    /// The first word of a node's declaration selects the factory, so "slow Map" creates a
    /// SlowScreen named Map. A word that is missing here is reported as a problem, as "window" is
    /// in the test of errors.
    /// </summary>
    readonly NavGraphReader _reader = new(
        new Dictionary<string, Func<Node>>
        {
            ["node"] = () => new Node(),
            ["screen"] = () => new Screen(),
            ["slow"] = () => new SlowScreen(),
            ["popup"] = () => new Popup(),
        }
    );

    class Screen : UINode
    {
        protected internal override bool IsKeptInHistory => true;
    }

    /// <summary>
    /// The transition to such a screen stays open until CompleteTransition is called, which gives a
    /// test time to send events during it.
    /// </summary>
    sealed class SlowScreen : Screen
    {
        protected internal override bool CompletesLater => true;
    }

    /// <summary>
    /// It inherits IsKeptInHistory from Screen, so Back can also return to a popup, for example
    /// from DetailsPopup to ItemPopup.
    /// </summary>
    sealed class Popup : Screen
    {
        protected internal override bool IsPopup => true;
    }

    public void Dispose() => _game.Dispose();

    void Step(double seconds = 0.02) => _game.Step(TimeSpan.FromSeconds(seconds));

    NavGraph Run(string text)
    {
        // Problems are checked before the graph starts, so a mistake in the text fails here and
        // not as a puzzling route later.
        var graph = _reader.Read("Test.graph", text);
        Assert.Empty(_reader.Problems);
        graph.Activate();
        return graph;
    }

    /// <summary>
    /// Indented lines belong to the node above them, and "craft &gt; Craft" means that the event
    /// craft leads to the node Craft. Routes below "anywhere" work in every node, the others only
    /// in their own. "many" lets a screen be in the history several times, and "home yes" keeps
    /// Back from leaving it.
    /// </summary>
    const string Town = """
        node Start
          SceneLoadComplete@Town > Town
        screen Town
          shop > Shop
        screen Shop
          show shop frame
          hide-after shop
          craft > Craft
        screen Craft
        popup ItemPopup
          details > DetailsPopup
        popup DetailsPopup
        slow Map
          show map frame
          hide-after map
        screen House
          many
        screen SecondHome
          home yes
        screen Logo
          after 2 > Town
        anywhere
          town > Town
          item > ItemPopup
          map > Map
          house > House
          shopFromAnywhere > Shop
          secondHome > SecondHome
          logo > Logo
        """;

    /// <summary>Starts the graph. Its first node waits until the scene of the town is loaded.</summary>
    NavGraph EnterTown()
    {
        var graph = Run(Town);
        GameEventMessage.SendEvent("SceneLoadComplete@Town");
        Assert.Equal("Town", graph.Current.Name);
        return graph;
    }

    /// <summary>Sends events in the town, and returns the node after each of them.</summary>
    string VisitNodes(string events)
    {
        var graph = EnterTown();
        var visited = new List<string>();
        foreach (string name in events.Split(' '))
        {
            // The node is read without running a frame, which works because the screens visited
            // this way complete at once. The slow Map would make the following events wait. "Back"
            // is sent like any other event.
            GameEventMessage.SendEvent(name);
            visited.Add(graph.Current.Name);
        }
        return string.Join(' ', visited);
    }

    [Theory]
    [InlineData("shop craft Back Back Back", "Shop Craft Shop Town Town")]
    [InlineData("shop item details Back Back Back", "Shop ItemPopup DetailsPopup ItemPopup Shop Town")]
    public void Back_returns_through_all_open_screens_and_popups_to_the_town(string events, string nodes) =>
        Assert.Equal(nodes, VisitNodes(events));

    /// <summary>
    /// The popup lies above the town. The shop takes its place, so Back leads to the town and not
    /// to the popup.
    /// </summary>
    [Fact]
    public void A_screen_closes_the_popup_from_which_it_was_opened() =>
        Assert.Equal("ItemPopup Shop Town", VisitNodes("item shopFromAnywhere Back"));

    /// <summary>
    /// In the first row the history is Town, Shop, Craft. Opening the shop again cuts it to Town,
    /// Shop, so Back gives Town and not Craft.
    /// </summary>
    [Theory]
    [InlineData("shop craft shopFromAnywhere Back", "Shop Craft Shop Town")]
    [InlineData("shop item town Back", "Shop ItemPopup Town Town")]
    public void Opening_a_screen_again_forgets_what_was_opened_after_it(string events, string nodes) =>
        Assert.Equal(nodes, VisitNodes(events));

    [Fact]
    public void Back_returns_to_each_house_unless_another_house_was_opened_from_it_directly()
    {
        var graph = EnterTown();
        OpenHouse("farm");
        OpenHouse("forge");
        GameEventMessage.SendEvent("shopFromAnywhere");
        OpenHouse("mine");

        var visited = new List<string>();
        for (int i = 0; i < 3; i++)
        {
            GameEventMessage.SendBack();
            visited.Add($"{graph.Current.Name} {graph.Current.Subject}");
        }
        // Before the first Back the history is Town, forge, Shop, mine. The forge took the place
        // of the farm, whereas the shop between forge and mine keeps both. Screens without a
        // subject leave a space at the end.
        Assert.Equal(["Shop ", "House forge", "Town "], visited);

        void OpenHouse(string subject)
        {
            // The event must come first, because the subject belongs to the node that is current
            // after it.
            GameEventMessage.SendEvent("house");
            graph.Current.Subject = subject;
        }
    }

    /// <summary>
    /// The last Back also shows that a home screen starts the history anew. If the first Shop were
    /// still in it, opening the shop again would return to that entry, and Back would lead to Town.
    /// </summary>
    [Fact]
    public void Back_does_not_leave_a_home_screen() =>
        Assert.Equal(
            "Shop SecondHome SecondHome Shop SecondHome",
            VisitNodes("shop secondHome Back shopFromAnywhere Back")
        );

    [Theory]
    [InlineData("craft")] // Only works in the shop.
    [InlineData("SceneLoadComplete")] // Only works in the first node.
    [InlineData("town")]
    [InlineData("Back")]
    [InlineData("craft SceneLoadComplete Back town")]
    public void Events_without_another_target_do_not_leave_the_town(string events) =>
        Assert.All(VisitNodes(events).Split(' '), node => Assert.Equal("Town", node));

    [Fact]
    public void Events_during_a_transition_are_queued_and_run_in_order()
    {
        var graph = EnterTown();

        // The map is a slow screen, so the events after "map" have to wait.
        foreach (string e in (string[])["map", "Back", "nonsense", "shop", "craft"])
            GameEventMessage.SendEvent(e);
        Step();
        Assert.Equal("Map", graph.Current.Name);

        // Now the map is complete. A new event still comes after the waiting ones.
        graph.CompleteTransition();
        GameEventMessage.SendEvent("item");
        Assert.Equal("Map", graph.Current.Name);

        // "nonsense" leads nowhere, and is ignored.
        foreach (string next in (string[])["Town", "Shop", "Craft", "ItemPopup"])
        {
            // Each frame runs one waiting event that leads somewhere. Five events wait here, but
            // four frames are enough, because "nonsense" does not use up a frame.
            Step();
            Assert.Equal(next, graph.Current.Name);
        }
        Assert.False(graph.IsTransitioning);

        // With nothing waiting and no transition, Back works at once, without a frame.
        GameEventMessage.SendBack();
        Assert.Equal("Craft", graph.Current.Name);
    }

    [Theory]
    [InlineData("map map", "Shop")] // The second request must not close the shop, too.
    [InlineData("map button-in-map", "Shop")]
    [InlineData("frame frame", "Shop")] // The shop shows this window, too.
    [InlineData("map shop", "Town")]
    public void Each_window_that_asks_to_be_closed_during_a_transition_is_closed_once(string sources, string node)
    {
        Scenes.Create("Test");
        var map = new SceneObject("map", isUi: true);
        var shop = new SceneObject("shop", isUi: true);
        var frame = new SceneObject("frame", isUi: true);
        var button = new SceneObject("button-in-map", map.Transform, isUi: true);
        foreach (var window in (SceneObject[])[map, shop, frame])
            window.AddComponent<View>();
        var graph = EnterTown();
        GameEventMessage.SendEvent("shop");
        // The map is slow, so its transition is still open while the windows below ask to be
        // closed.
        GameEventMessage.SendEvent("map");

        // Requests count by window, and a button counts as the window around it. So "map
        // button-in-map" goes back once, from Map to Shop, while "map shop" names two windows and
        // goes back twice, to Town.
        foreach (string source in sources.Split(' '))
            GameEventMessage.SendBack(new[] { map, shop, frame, button }.Single(o => o.Name == source));
        graph.CompleteTransition();
        // Waiting events run one per frame, so a wrong second Back would have its chance in the
        // second frame.
        Step();
        Step();

        Assert.Equal(node, graph.Current.Name);
    }

    [Fact]
    public void A_node_can_continue_automatically_after_a_delay()
    {
        var graph = Run(Town);
        // The graph is still in Start here, which the event can leave because its route is below
        // "anywhere". The delay of Logo is 2 seconds: 1.9 are too few, 2.1 enough.
        GameEventMessage.SendEvent("logo");
        Step(1.9);
        Assert.Equal("Logo", graph.Current.Name);
        Step(0.2);
        Assert.Equal("Town", graph.Current.Name);
    }

    [Fact]
    public void Errors_in_a_graph_file_are_reported_with_their_line()
    {
        _reader.Read(
            "Test.graph",
            """
            window Town // No kind of node.
            screen Shop
              sound loud // No member of a screen.
              craft > Craft // No such node.
              shop // No member either. A route would need a node.
              show ShopView early:Menu/MenuView // This line is correct.
            screen Shop // The second one.
            screen Other : Nothing // No such node to copy.
            anywhere
              after 3 > Shop // Only a node can have a delay.
            """
        );
        Assert.Equal([1, 3, 4, 5, 7, 8, 10], _reader.Problems.Select(p => p.Line).Order());
    }

    /// <summary>Runs frames for 0.3 seconds. A view appears in a quarter of a second.</summary>
    void WaitUntilViewsHaveAppeared()
    {
        for (int i = 0; i < 15; i++)
            Step();
    }

    [Fact]
    public void A_requested_view_appears_once_created_unless_the_request_was_cancelled()
    {
        Scenes.Create("Test");
        // The requests are made by name before the views exist, so they must be remembered until
        // an object with that name gets its View.
        View.RequestShow("A");
        View.RequestShow("B");
        View.RequestHide("B");
        var a = new SceneObject("A", isUi: true).AddComponent<View>();
        var b = new SceneObject("B", isUi: true).AddComponent<View>();
        Step();
        Step();
        Assert.False(a.IsVisible); // It is still appearing.
        Assert.False(b.Object.ActiveSelf);

        WaitUntilViewsHaveAppeared();
        Assert.True(a.IsVisible);
    }

    /// <summary>Returns a view that is completely visible, and a list in which it records its events.</summary>
    (View, List<string> Events) CreateVisibleView()
    {
        Scenes.Create("Test");
        View.RequestShow("A");
        var view = new SceneObject("A", isUi: true).AddComponent<View>();
        Step();
        Step();
        WaitUntilViewsHaveAppeared();
        Assert.True(view.IsVisible);

        // The handlers are added only now, so the first appearance leaves nothing in the list.
        var events = new List<string>();
        view.HideStarted += () => events.Add("hide");
        view.HideFinished += () => events.Add("hidden");
        view.ShowStarted += () => events.Add("show");
        view.ShowFinished += () => events.Add("shown");
        return (view, events);
    }

    void ShowAgainWhileItHides()
    {
        // One frame of 0.02 seconds starts the hiding without finishing it. The second that
        // follows is more than the quarter that appearing takes.
        View.RequestHide("A");
        Step();
        View.RequestShow("A");
        Step(seconds: 1);
    }

    [Fact]
    public void A_view_can_be_shown_again_while_it_hides()
    {
        var (view, events) = CreateVisibleView();
        ShowAgainWhileItHides();
        // There is no "hidden", because the hiding was interrupted before its end.
        Assert.Equal(["hide", "show", "shown"], events);
        Assert.True(view.IsVisible);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_view_can_be_hidden_without_waiting_for_a_frame(bool wasShownAgain)
    {
        var (view, events) = CreateVisibleView();
        if (wasShownAgain)
            ShowAgainWhileItHides();

        // Removes what ShowAgainWhileItHides has recorded, so that both cases expect the same
        // events.
        events.Clear();
        view.Hide(instant: true);
        Assert.Equal(["hide", "hidden"], events);
        Assert.False(view.Object.ActiveSelf);
    }
}
