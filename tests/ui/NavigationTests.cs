/*
 * Plays a navigation graph with real windows, built from texts in memory, and compares the result
 * with a simple model. Follow keeps that model, the list _open, up to date from the
 * EnterNodeMessages. The random test mixes keys, taps, events and scene changes, calls CheckAlways
 * after every frame, and calls CheckAtRest only when neither the graph nor the ViewCreator is
 * busy. A second, smaller test runs a graph of delays without a ViewCreator.
 */
namespace Korvo.Tests.UI;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Graph, windows and canvas together must stay consistent, whatever the player does.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class NavigationTests : IDisposable
{
    /// <summary>
    /// The settings become attributes of the outer object, so the windows differ only in depth,
    /// timing and activity. CheckAtRest looks up "panel" by its name.
    /// </summary>
    static string Window(string settings = "") =>
        $"""<Object is="Canvas View ContextDataViewModel TownWindow" panel="panel" {settings}><Object name="panel" rect="center 600x400">"""
        + """<Object name="touch" is="HitArea"/></Object></Object>""";

    /// <summary>
    /// No file exists for the window Missing, so Broken, Empty and Lost ask for something that
    /// cannot load. Broken still gets its shop and Empty its coins, but Lost gets nothing. Mute
    /// uses a window that starts inactive and one without panel and view model. Craft needs 0.6
    /// seconds to appear and Price 0.7 to hide, so with frames of at most 0.1 seconds other events
    /// can fall into their transitions.
    /// </summary>
    readonly InterfaceFixture _fixture = new(
        new MemoryContent(
            ("Town.xml", Window("startsOnScreen='yes'")),
            ("Menu.xml", Window("depth='SideMenu'")),
            ("Coins.xml", Window("depth='CurrencyWindow' showTime='0' hideTime='0'")),
            ("Shop.xml", Window()),
            ("Craft.xml", Window("showTime='0.6' destroyWhenHidden='yes'")),
            ("Chat.xml", Window("depth='Chat' disableWhenHidden='no'")),
            ("Item.xml", Window("depth='PopupWindow'")),
            ("Price.xml", Window("depth='PopupWindow' hideTime='0.7'")),
            ("Help.xml", Window("depth='PopupWindow' depthOffset='3'")),
            ("Plain.xml", """<Object is="Canvas View"/>"""),
            ("Sleeping.xml", Window("active='no'")),
            (
                "Graph.graph",
                """
                node Start
                screen TownScreenNode
                  views Town early:Menu Coins
                screen Shop
                  views Shop Coins
                  events shop_opened item
                screen Craft
                  covers
                  views Craft Menu
                screen Chat
                  covers
                  views early:Chat
                screen Broken
                  views Shop Missing
                screen Empty
                  views Missing Coins
                screen Mute
                  views Sleeping Plain
                popup Lost
                  views Missing
                popup Item
                  views Item
                  covers
                popup Price
                  views Price Help
                popup Help
                  views Help
                  help > Help
                anywhere
                  SceneLoadComplete@Scene > TownScreenNode
                  home > TownScreenNode
                  shop > Shop
                  craft > Craft
                  chat > Chat
                  broken > Broken
                  empty > Empty
                  mute > Mute
                  item > Item
                  lost > Lost
                  price > Price
                  help > Help
                  shop_opened > Shop
                """
            ),
            (
                "Pause.graph",
                """
                node Start
                  after 0 > Pause
                screen Pause
                  after 1 > End
                screen End
                """
            )
        ),
        null
    );

    /// <summary>
    /// Ordered from back to front: first the screen, then its popups. A node is in it at most once,
    /// and the last one must be the current node of the graph.
    /// </summary>
    readonly List<KorvoUIScreenNode> _open = [];

    /// <summary>
    /// Looked up at each use, because every scene has its own creator and the random test opens new
    /// scenes.
    /// </summary>
    ViewCreator Creator => _fixture.Canvas.GetComponent<ViewCreator>();

    public void Dispose() => _fixture.Dispose();

    // Records the current screen and the popups above it, as the messages report them.
    void Follow(EnterNodeMessage message)
    {
        if (!message.isStarted)
            return;
        // A popup or screen directly below the top one is entered when the top one closes: with
        // Shop, Item, Price, a message for Item removes Price. A node further down is opened again
        // and moves to the front: Shop, Item, Price, Help becomes Shop, Price, Help, Item.
        int known = _open.IndexOf(message.Node);
        if (message.IsScreenNode)
            _open.Clear();
        else if (known >= 0 && known == _open.Count - 2)
            _open.RemoveAt(known + 1);
        _open.Remove(message.Node);
        _open.Add(message.Node);
    }

    [Fact]
    public void Ten_thousand_random_navigation_steps_leave_a_consistent_state()
    {
        // Must be added before "home" is sent. Otherwise the first screen would be missing from
        // _open, which CheckAtRest expects to have an entry.
        Channel.AddHandler<EnterNodeMessage>(Follow);

        var graph = _fixture.LoadNavigationGraph("Graph");
        _fixture.SendMessage("home");
        // The fixed seed repeats the same steps in each run, so the step number in a failure
        // message can be used to find the place again.
        var random = new Random(9);
        bool IsBusy() => graph.IsTransitioning || Creator.IsTransitionInProcess;
        // Repeated names come up more often: Back is 3 of 18 entries, so it is chosen one time in
        // six.
        string[] events =
        [
            "home",
            "shop",
            "craft",
            "chat",
            "item",
            "price",
            "help",
            "item",
            "price",
            "help",
            "broken",
            "empty",
            "lost",
            "Back",
            "Back",
            "Back",
            "nonsense",
            "shop_opened",
        ];
        int quiet = 0;
        for (int i = 0; i < 10_000; i++)
        {
            for (int count = random.Next(3); count >= 0; count--) // Sometimes several in one frame.
                switch (random.Next(6))
                {
                    case 0:
                        PlayerInput.PressKey(Key.Escape);
                        PlayerInput.ReleaseKey(Key.Escape);
                        break;
                    case 1:
                        GameEventMessage.SendEvent(events[random.Next(events.Length)]);
                        break;
                    case 2:
                        PlayerInput.MovePointer(new(960, 540));
                        PlayerInput.PressPointer();
                        PlayerInput.ReleasePointer();
                        break;
                    // Covers the values 3 to 5, which is half of all actions.
                    default:
                        _fixture.SendMessage(events[random.Next(events.Length)]);
                        break;
                }
            if (random.Next(500) == 0)
                _fixture.SendMessage("mute");
            if (random.Next(200) == 0)
                _fixture.OpenScene();
            // One step in three runs on until the transition has ended. The others stop after one
            // to eight frames, often in the middle, so that the next actions meet a busy
            // interface.
            bool untilQuiet = random.Next(3) == 0;
            double passed = 0;
            for (int frames = random.Next(8); frames >= 0 || untilQuiet && IsBusy(); frames--)
            {
                double seconds = random.Next(2) == 0 ? 0.016 : 0.1;
                _fixture.Step(1, seconds);
                passed += seconds;
                // Counts simulated seconds. Without this limit a transition that never ends would
                // keep the loop running forever.
                Assert.True(passed < 60, $"Step {i}: the transition to {graph.Current.Name} never ends.");
                CheckAlways(i);
            }
            if (IsBusy())
                continue;
            quiet++;
            CheckAtRest(graph, i);
        }
        // Steps that wait for the end of the transition are always quiet, which alone gives about
        // 3,333. A much lower number would mean that CheckAtRest has hardly been tested.
        Assert.InRange(quiet, 3000, 10_000);
        Assert.Empty(_fixture.Faults);
        // Only windows that cannot load may be missing in the end.
        Assert.DoesNotContain(
            _fixture.Log,
            r => r.Contains("UI ERROR") && !r.Contains("Missing") && !r.Contains("Sleeping") && !r.Contains("Plain")
        );
    }

    [Fact]
    public void A_screen_between_two_scenes_goes_on_after_its_delay()
    {
        Creator.Object.Destroy(); // Each scene has its own.
        var graph = _fixture.LoadNavigationGraph("Pause");
        // Runs 2 seconds, while the delays of the graph add up to 1.
        _fixture.Step(20, seconds: 0.1);
        Assert.Equal("End", graph.Current.Name);
    }

    /// <summary>
    /// The order of the children is the order of drawing, with the front one last. Children without
    /// a BaseWindow are left out.
    /// </summary>
    List<BaseWindow> BackToFront =>
        [.. Creator.Transform.Children.Select(t => t.Object.GetComponent<BaseWindow>()).Where(w => w != null)];

    void CheckAlways(int step)
    {
        Assert.True(
            Creator.IsTransitionInProcess == Creator.Object.FindDescendant("TransitionObject").ActiveSelf,
            $"Step {step}: the input blocker is in the wrong state."
        );
        Assert.Distinct(View.All.Select(v => v.ViewName));
        // From back to front the depth may stay equal but must not fall. The order among equal
        // depths is only checked at rest.
        var depths = BackToFront.ConvertAll(w => w.TotalDepth);
        Assert.Equal(depths.Order(), depths);
    }

    void CheckAtRest(NavGraph graph, int step)
    {
        Assert.Same(_open[^1], graph.Current);
        Assert.False(graph.Current.Name is "Lost" or "Empty"); // The player could not leave them.
        // Popups leave the windows below them open, so the views of all open nodes count. With
        // Shop and Price open, these are Coins, Help, Price and Shop. A window that two nodes
        // share is expected once.
        var wanted = _open
            .SelectMany(n => n.UsedViews)
            .Select(v => v.Name)
            .Except(["Missing", "Sleeping"])
            .Distinct()
            .Order();
        // Stands in both compared texts, so that a failure shows the step and the open nodes.
        string where = $"Step {step}, {string.Join(" > ", _open.Select(n => n.Name))}: ";
        Assert.Equal(
            where + string.Join(' ', wanted),
            where + string.Join(' ', View.All.Where(v => !v.IsHidden && IsStaying(v)).Select(v => v.ViewName).Order())
        );
        foreach (var view in View.All)
        {
            // A hidden view must be inactive, except one like Chat, which has
            // disableWhenHidden='no' and stays active.
            Assert.True(view.Object.ActiveSelf == (!view.IsHidden || !view.DisableWhenHidden), where + view.ViewName);
            Assert.Equal(view.IsVisible, view.GetComponent<BaseWindow>().ViewState == ViewState.Visible);
            if (!view.IsVisible || view.Object.FindDescendant("panel") is not { } panel)
                continue;
            Assert.True(
                panel.GetComponent<CanvasGroup>().BlocksRaycasts
                    && view.GetComponent<CanvasGroup>() is { BlocksRaycasts: true, Alpha: 1 },
                $"{where}{view.ViewName} does not accept taps."
            );
            Assert.True(
                view.GetComponent<ContextDataViewModel>().IsDataViewModelActivated,
                $"{where}{view.ViewName} does not receive data updates."
            );
            // A view at rest must have finished its opening movement. Views that appear in no
            // time, such as Coins, are exempt.
            Assert.True(
                view.ShowTime == 0 || panel.Rect.LocalScale.X > 0.999f && MathF.Abs(panel.Rect.AnchoredPosition.Y) < 1,
                $"{where}{view.ViewName} is in the wrong position."
            );
        }
        // Of several windows with the same depth, the one that was opened last is in front.
        foreach (var equals in BackToFront.Where(w => View.IsShowRequested(w.ViewName)).GroupBy(w => w.TotalDepth))
        {
            // The age is the position in _open of the last node that uses the window. With Shop,
            // Item, Price open, Item has 1 and Price 2, so Price must be in front.
            var ages = equals
                .Select(w => _open.FindLastIndex(n => n.UsedViews.Exists(v => v.Name == w.ViewName)))
                .ToList();
            Assert.True(
                ages.SequenceEqual(ages.Order()),
                where + string.Join(" below ", equals.Select(w => w.ViewName))
            );
        }
    }

    // A popup that has closed may still fade out after the change.
    bool IsStaying(View view) => view.IsVisible || View.IsShowRequested(view.ViewName);
}
