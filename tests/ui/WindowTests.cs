/*
 * Drives the interface through small navigation graphs and window templates held in memory, and
 * checks what windows, services and the picture do. Each test begins with Start, which creates the
 * fixture that the other helpers and Dispose rely on, and then sends messages and steps frames.
 * Event order is checked with Listen, which records into a list, and TakeEvents, which empties it.
 * The nested window classes record or count the calls that the interface makes to them, partly in
 * static fields because the templates create the instances.
 */
namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Which events windows and services receive when screens change, step by step.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class WindowTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so this starts empty.
    /// </summary>
    readonly List<string> _events = [];
    readonly OffscreenUiRenderer _picture = new(1280, 720);
    /// <summary>
    /// Null until Start has run.
    /// </summary>
    InterfaceFixture _fixture;
    NavGraph _graph;

    public void Dispose()
    {
        // The fixture draws into the picture, so it is disposed first.
        _fixture.Dispose();
        _picture.Dispose();
    }

    /// <summary>
    /// Serves the graph and the windows from memory, then turns sixty frames so that the first
    /// screen has finished opening before the test acts.
    /// </summary>
    void Start(string graph, params (string, string)[] windows)
    {
        _fixture = new(new MemoryContent([("Graph.graph", graph), .. windows]), _picture);
        _graph = _fixture.LoadNavigationGraph("Graph");
        _fixture.Step(60);
    }

    /// <summary>
    /// The attributes go to the root, where the window reads settings such as showTime, while the
    /// content lands inside the panel.
    /// </summary>
    static string Window(string attributes = "", string content = "") =>
        $"""<Object is="Canvas View ContextDataViewModel TownWindow" {attributes}><Object name="panel" rect="center 600x400">{content}</Object></Object>""";

    /// <summary>
    /// Call this after Start, because it needs the services of the fixture. That also keeps the
    /// opening of the first screen out of the list. Messages with a start flag come twice and get a
    /// different text each time: for the shop, EnterNodeMessage gives "enter Shop" and later
    /// "complete Shop".
    /// </summary>
    void Listen()
    {
        Channel.AddHandler<EnterNodeMessage>(
            m => _events.Add($"{(m.isStarted ? "enter" : "complete")} {m.Node.Name}"),
            callFirst: true
        );
        Channel.AddHandler<PrepareHideViewMessage>(m => _events.Add($"prepare to hide {m.ViewName}"), callFirst: true);
        Channel.AddHandler<PrepareShowViewMessage>(m => _events.Add($"prepare to show {m.ViewName}"), callFirst: true);
        Channel.AddHandler<ViewHideMessage>(
            m => _events.Add($"{m.View.ViewName} {(m.isStarted ? "hides" : "is hidden")}"),
            callFirst: true
        );
        Channel.AddHandler<ViewShowMessage>(
            m => _events.Add($"{m.View.ViewName} {(m.isStarted ? "shows" : "is shown")}"),
            callFirst: true
        );
        Channel.AddHandler<HideNodeViews>(m => _events.Add(m.IsStarted ? "hiding" : "hidden"), callFirst: true);
        // The asterisk sets named interface messages apart from the events of the channel. "bye"
        // and "gone" come from attributes of a window, "shop_opened" from the graph.
        foreach (string name in new[] { "NodeTransitionEnded", "bye", "gone", "shop_opened" })
            _fixture.GetService<UIMessenger>().Subscribe(name, m => _events.Add("* " + m.MessageName));
        _fixture
            .GetService<GameMessenger>()
            .Subscribe<NodeTransitionSignal>(s => _events.Add("end of the change to " + s.NodeMessage.Node.Name));
    }

    /// <summary>
    /// Emptying the list makes the next comparison cover only what happened since this one. Without
    /// events the result is an empty string.
    /// </summary>
    string TakeEvents()
    {
        string all = string.Join('\n', _events);
        _events.Clear();
        return all;
    }

    /// <summary>
    /// Town and Shop share the menu, so a change between them hides only one window. Map has a
    /// single window and covers, so going there hides both Town and Menu.
    /// </summary>
    const string TownAndShop = """
        screen Town
          views Town Menu
          shop > Shop
          map > Map
        screen Shop
          views Shop Menu
          events shop_opened
        screen Map
          covers
          views Map
        """;

    [Fact]
    public void A_screen_change_raises_its_events_in_order()
    {
        Start(
            TownAndShop,
            ("Town.xml", Window("beforeHide='bye' afterHide='gone'")),
            ("Menu.xml", Window()),
            ("Shop.xml", Window("showTime='0.5'")),
            ("Map.xml", Window())
        );
        Listen();
        _fixture.SendMessage("shop");
        // These events are recorded before the test turns a frame. The menu belongs to both
        // screens, so it is prepared again but not hidden.
        Assert.Equal(
            """
            enter Shop
            prepare to hide Town
            Town hides
            hiding
            * shop_opened
            prepare to show Shop
            prepare to show Menu
            """,
            TakeEvents()
        );
        _fixture.Step(60);
        // "bye" arrives only now, after the shop has begun to show, although the town already
        // reported that it hides in the first batch. "gone" follows once the whole node is hidden.
        // The menu has no entry, as it stayed visible.
        Assert.Equal(
            """
            Shop shows
            * bye
            Town is hidden
            hidden
            * gone
            Shop is shown
            complete Shop
            end of the change to Shop
            * NodeTransitionEnded
            """,
            TakeEvents()
        );
    }

    [Fact]
    public void A_covering_screen_replaces_the_old_one_in_a_single_frame()
    {
        Start(TownAndShop, ("Town.xml", Window()), ("Menu.xml", Window()), ("Map.xml", Window()));
        Listen();
        _fixture.SendMessage("map");
        Assert.Equal(
            """
            enter Map
            prepare to hide Town
            Town hides
            prepare to hide Menu
            Menu hides
            hiding
            prepare to show Map
            """,
            TakeEvents()
        );

        // The old screen is hidden in the same frame in which the new one is shown completely. It reports "hidden" with
        // its last window, and again after the change.
        for (int i = 0; i < 60 && !_events.Contains("Map is shown"); i++)
            _fixture.Step();
        // The loop stops after the frame that recorded "Map is shown", so whatever follows that
        // entry happened in the same frame. If the entry never came, the loop would give up after
        // sixty frames and this comparison would fail.
        Assert.Equal(
            """
            Map shows
            Map is shown
            complete Map
            Town is hidden
            Menu is hidden
            hidden
            end of the change to Map
            * NodeTransitionEnded
            hidden
            """,
            TakeEvents()
        );
        // Further frames must add nothing, which rules out late or repeated events.
        _fixture.Step(60);
        Assert.Equal("", TakeEvents());
    }

    /// <summary>
    /// Writes down the order in which the interface calls the steps of a window. Each override adds
    /// its word and then runs the base step, so the window still behaves normally.
    /// </summary>
    sealed class RecordingWindow : BaseWindow
    {
        /// <summary>
        /// Static because "created" is written while the template is being instantiated, before the
        /// test can reach the window.
        /// </summary>
        public static string Steps;

        static void Run(string name, Action step)
        {
            // The word is added before the step runs, so a step called from within another one
            // appears after its caller.
            Steps += name + " ";
            step();
        }

        protected override void Created() => Run("created", base.Created);

        protected override void Started() => Run("started", base.Started);

        protected override void OnFocused() => Run("focused", base.OnFocused);

        protected override void OnTransitionEnd() => Run("complete", base.OnTransitionEnd);

        public override void PrepareShow() => Run("prepare", base.PrepareShow);

        protected override void ShowAnimationStart() => Run("show", base.ShowAnimationStart);

        protected override void ShowAnimationComplete() => Run("shown", base.ShowAnimationComplete);

        protected override void PrepareHide() => Run("leave", base.PrepareHide);

        protected override void HideAnimationStart() => Run("hide", base.HideAnimationStart);

        protected override void HideAnimationComplete() => Run("hidden", base.HideAnimationComplete);
    }

    [Fact]
    public void A_window_runs_its_steps_in_order_each_time_it_appears()
    {
        const string Graph = """
            screen Town
              views Town
              shop > Shop
            screen Shop
              views Shop
              open > Popup
            popup Popup
              views Popup
            """;
        Start(
            Graph,
            ("Town.xml", Window()),
            ("Shop.xml", "<Object is='Canvas View RecordingWindow'/>"),
            ("Popup.xml", Window())
        );
        // Clears the record first, so the result holds only the steps caused by this message and
        // the sixty frames after it.
        string GetStepsAfter(string message)
        {
            RecordingWindow.Steps = "";
            _fixture.SendMessage(message);
            _fixture.Step(60);
            return RecordingWindow.Steps.TrimEnd();
        }

        // The first appearance includes "created" and "started". The last one below lacks both,
        // since the hidden window is kept and used again, and there the focus comes before the
        // preparation.
        Assert.Equal("created prepare focused show started shown complete", GetStepsAfter("shop"));
        // A popup leaves the shop visible beneath it, so none of the recorded steps runs. Closing
        // it returns the focus without showing the window again.
        Assert.Equal("", GetStepsAfter("open"));
        Assert.Equal("focused complete", GetStepsAfter("Back"));
        Assert.Equal("leave hide hidden", GetStepsAfter("Back"));
        Assert.Equal("focused prepare show shown complete", GetStepsAfter("shop"));
    }

    /// <summary>
    /// Counts layout passes, so that a test can tell whether a frame laid out the row.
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

    [Fact]
    public void A_hidden_window_is_neither_laid_out_nor_drawn()
    {
        Start(
            TownAndShop,
            ("Town.xml", Window("", """<Object name="row"><Label name="gold" text="1"/></Object>""")),
            ("Menu.xml", Window()),
            ("Shop.xml", Window())
        );
        var town = View.Find("Town").Object;
        // The row sits on the parent of the label, so a new text in the label calls for a new
        // layout of the row.
        var row = town.FindDescendant("row").AddComponent<CountingRow>();
        var gold = town.FindDescendant("gold").GetComponent<Label>();
        (bool IsLaidOut, bool IsDrawn) ChangeText(string text)
        {
            // Only the difference counts, because earlier frames have already laid out the row.
            // Each text passed in is one digit longer than the last, so its width changes as well.
            int layoutsBefore = row.Layouts;
            gold.Text = text;
            _fixture.Step();
            return (row.Layouts > layoutsBefore, _picture.HasDrawn);
        }

        Assert.Equal((true, true), ChangeText("10"));

        // The shop hides the town.
        _fixture.SendMessage("shop");
        _fixture.Step(60);
        // The text does change here, but inside a hidden window, so the frame must cost neither a
        // layout nor a drawing.
        Assert.Equal((false, false), ChangeText("100"));

        _fixture.SendMessage("Back");
        _fixture.Step(60);
        Assert.Equal((true, true), ChangeText("1000"));
    }

    /// <summary>
    /// Carries no data; only its delivery is counted.
    /// </summary>
    sealed class Bell : IGameSignal;

    /// <summary>
    /// Listens in four ways: to a named message, a C# event, a signal and a clock. Two are set up
    /// in PrepareShow and two in ShowAnimationStart, so both moments are covered. They are set up
    /// again at each appearance; if hiding did not end them, the second appearance would count 8
    /// calls instead of 4.
    /// </summary>
    sealed class SubscribingWindow : BaseWindow
    {
        public event Action Called;

        public int CallCount { get; private set; }

        public override void PrepareShow()
        {
            base.PrepareShow();
            Subscribe("ring", () => CallCount++);
            Called += Count;
            // A plain C# event has to be left by hand. Both uses of Count make equal delegates, so
            // this removes exactly the handler added above.
            RunWhenHidden(() => Called -= Count);
        }

        protected override void ShowAnimationStart()
        {
            base.ShowAnimationStart();
            Subscribe<Bell>(_ => CallCount++);
            // The interval is one second, which matches the single frame of one second in
            // CountCalls.
            DisposeWhenHidden(Clock.Every(1, Count));
        }

        /// <summary>
        /// Once the last handler has been removed the event is null, and the call does nothing.
        /// </summary>
        public void Call() => Called?.Invoke();

        void Count() => CallCount++;
    }

    [Fact]
    public void A_window_receives_messages_once_and_only_while_it_is_shown()
    {
        Start(
            TownAndShop,
            ("Town.xml", Window()),
            ("Menu.xml", Window()),
            ("Shop.xml", "<Object is='Canvas View SubscribingWindow'/>")
        );
        _fixture.SendMessage("shop");
        _fixture.Step(60);
        var shop = View.Find("Shop").Object.GetComponent<SubscribingWindow>();
        // Triggers each of the four sources once: the message, the signal, the event and, through
        // a frame of one second, the clock. A shown window therefore gains 4 and a hidden one 0.
        int CountCalls()
        {
            int before = shop.CallCount;
            _fixture.GetService<UIMessenger>().Raise("ring");
            _fixture.GetService<GameMessenger>().RaiseEvent(new Bell());
            shop.Call();
            _fixture.Step(1, 1);
            return shop.CallCount - before;
        }

        Assert.Equal(4, CountCalls());
        // Two rounds show that hiding ends the subscriptions and that showing the window again
        // neither loses nor doubles them.
        for (int i = 0; i < 2; i++)
        {
            _fixture.SendMessage("Back");
            _fixture.Step(60);
            Assert.Equal(0, CountCalls());
            _fixture.SendMessage("shop");
            _fixture.Step(60);
            Assert.Equal(4, CountCalls());
        }
        // Destroying the object skips the usual way of hiding, yet must end the subscriptions too.
        // The C# object can still be read afterwards.
        shop.Object.Destroy();
        Assert.Equal(0, CountCalls());

        // A window that is closed before it has appeared was never shown.
        _fixture.SendMessage("Back");
        _fixture.Step(60);
        _fixture.SendMessage("shop");
        // The request follows the message before the test turns a frame, so the window has had no
        // time to appear.
        View.RequestHide("Shop");
        _fixture.Step(5);
        // Arguments are evaluated from left to right, so the old window is compared with the new
        // one. The assignment also matters for the next line, because CountCalls reads the
        // variable shop and now counts on the new window.
        Assert.NotSame(shop, shop = View.Find("Shop").Object.GetComponent<SubscribingWindow>());
        Assert.Equal(0, CountCalls());
    }

    /// <summary>
    /// Turns the message "need_map" into a delayed "map" and counts how often a transition ends at
    /// this window.
    /// </summary>
    sealed class NavigatingWindow : BaseWindow
    {
        public int TransitionEnds { get; private set; }

        protected override void ShowAnimationStart()
        {
            base.ShowAnimationStart();
            Subscribe("need_map", () => RaiseAfterTransition("map"));
        }

        protected override void OnTransitionEnd() => TransitionEnds++;
    }

    [Fact]
    public void RaiseAfterTransition_waits_until_the_popup_has_closed()
    {
        // The edge "map" belongs to Town, not to Popup.
        const string Graph = """
            screen Town
              views Town
              open > Popup
              map > Map
            popup Popup
              views Popup
            screen Map
              views Map
            """;
        Start(
            Graph,
            ("Town.xml", "<Object is='Canvas View NavigatingWindow'/>"),
            ("Popup.xml", Window()),
            ("Map.xml", Window())
        );
        var town = View.Find("Town").Object.GetComponent<NavigatingWindow>();
        Assert.Equal(1, town.TransitionEnds); // That of the start.
        string GetNodeAfter(string message)
        {
            _fixture.SendMessage(message);
            _fixture.Step(60);
            return _graph.Current.Name;
        }

        // On "need_map", the window of the town calls RaiseAfterTransition("map").
        Assert.Equal("Popup", GetNodeAfter("open"));
        // The request is now pending, and sixty frames do not release it while the popup is open.
        Assert.Equal("Popup", GetNodeAfter("need_map"));
        // A single "Back" is enough for two changes: the popup closes, and then the waiting
        // message leads from the town to the map.
        Assert.Equal("Map", GetNodeAfter("Back"));
        Assert.Equal(1, town.TransitionEnds); // None of these transitions has led to the town.

        Assert.Equal("Town", GetNodeAfter("Back"));
        Assert.Equal(2, town.TransitionEnds);
    }

    /// <summary>
    /// Notes each window that is asked and claims the button only in the one chosen by the test.
    /// </summary>
    sealed class BackHandlingWindow : BaseWindow
    {
        /// <summary>
        /// Static, so that several windows add to one list, whose order is the order of asking.
        /// </summary>
        public static string AskedWindows;
        public static string HandlingWindow;

        public override bool HandleBackButton()
        {
            AskedWindows += Name + " ";
            // A true result ends the search. With "Top" as the handling window, Low is not asked
            // and the popup stays open.
            return Name == HandlingWindow;
        }
    }

    [Theory]
    [InlineData("Top", "Top ", "Popup")]
    [InlineData("Low", "Top Low ", "Popup")]
    [InlineData("nobody", "Top Low ", "Town")] // The popup closes.
    [InlineData("Town", "Top Low ", "Town")] // The town would handle it, but is not asked.
    public void Back_is_offered_to_the_windows_of_the_popup_from_front_to_back(
        string handlingWindow,
        string askedWindows,
        string nodeAfterwards
    )
    {
        // Hides the method of the same name in the class, so that the roots here are
        // BackHandlingWindow.
        static string Window(string attributes = "") => $"<Object is='Canvas View BackHandlingWindow' {attributes}/>";
        Start(
            "screen Town\n  views Town\n  open > Popup\npopup Popup\n  views Top Low",
            ("Town.xml", Window("depth='Overlay'")), // In front of the popup. It is not asked all the same.
            ("Top.xml", Window("depthOffset='1'")),
            ("Low.xml", Window())
        );
        BackHandlingWindow.AskedWindows = "";
        BackHandlingWindow.HandlingWindow = handlingWindow;
        _fixture.SendMessage("open");

        // While the popup is opening, no window gets the event.
        _fixture.Step(5);
        // Five frames are too few for the popup to open, so this press must reach no window. The
        // same press after sixty more frames does.
        _fixture.GetService<BackButton>().Press("test");
        Assert.Equal("", BackHandlingWindow.AskedWindows);

        _fixture.Step(60);
        _fixture.GetService<BackButton>().Press("test");
        Assert.Equal(askedWindows, BackHandlingWindow.AskedWindows);
        Assert.Equal(nodeAfterwards, _graph.Current.Name);
    }

    [Fact]
    public void A_panel_slides_in_while_growing_and_out_while_shrinking()
    {
        Start(
            TownAndShop,
            ("Town.xml", Window()),
            ("Menu.xml", Window()),
            ("Shop.xml", Window("panel='panel' showTime='0.5' hideTime='0.5'"))
        );
        _fixture.SendMessage("shop");
        // The pattern also matches null, so the loop keeps going while the view does not exist
        // yet. It stops at the first frame in which the shop is visible, so that the checks begin
        // at the start of the animation.
        for (int frame = 0; frame < 100 && View.Find("Shop") is not { IsHidden: false }; frame++)
            _fixture.Step();
        Assert.False(View.Find("Shop").IsHidden);
        var panel = View.Find("Shop").Object.FindDescendant("panel").Rect;
        // Advances the animation by a single frame of the given length. The tolerances are 0.5
        // units for the position and 0.005 for the scale.
        void CheckPanelAfter(double seconds, float y, float scale)
        {
            _fixture.Step(1, seconds);
            Assert.Equal(y, panel.AnchoredPosition.Y, 0.5f);
            Assert.Equal(scale, panel.LocalScale.X, 0.005f);
        }

        // Each way takes half a second. It starts fast and becomes slower, so most of it is done after half of the time.
        const float far = -1000;
        // Progress follows a sine over a quarter turn. After 0.25 of 0.5 seconds it is sin(π/4),
        // about 0.707, so on the way in the panel is at about -293 with a scale of 0.707.
        float done = MathF.Sin(MathF.PI / 4);
        CheckPanelAfter(0, y: far, scale: 0);
        CheckPanelAfter(0.25, y: far * (1 - done), scale: done);
        CheckPanelAfter(0.25, y: 0, scale: 1);

        _fixture.SendMessage("Back");
        // On the way out the same progress counts from the other end: about -707, with a scale of
        // 0.293.
        CheckPanelAfter(0.25, y: far * done, scale: 1 - done);
        CheckPanelAfter(0.25, y: far, scale: 0);
    }

    /// <summary>
    /// Content that the window has to wait for, and that stays unloaded until the test calls
    /// Finish.
    /// </summary>
    sealed class SlowLoader : Component, ILoaderWaiter
    {
        public bool IsNeedWaitLoad => true;
        public bool IsLoaded { get; private set; }
        public event Action<ILoaderWaiter> OnLoaded;

        public void Finish()
        {
            // Set before the event is raised, so that a listener that reads it finds the loading
            // done.
            IsLoaded = true;
            OnLoaded(this);
        }
    }

    /// <summary>
    /// The first case finishes the content and allows 0.1 seconds in all. The second never finishes
    /// it and lets ten seconds pass, so that only the time limit can reveal the panel.
    /// </summary>
    [Theory]
    [InlineData(true, 0.1)]
    [InlineData(false, 10)]
    public void A_spinner_is_shown_until_the_content_is_loaded_or_time_runs_out(bool isLoaded, double seconds)
    {
        Start(
            TownAndShop,
            (
                "Town.xml",
                Window("panel='panel' waiter='waiter'", "<Object name='slow' is='SlowLoader'/><Object name='waiter'/>")
            ),
            ("Menu.xml", Window())
        );
        var town = View.Find("Town").Object;
        var panel = town.FindDescendant("panel").GetComponent<CanvasGroup>();
        var spinner = town.FindDescendant("waiter");

        // The frames turned by Start have already passed, so it is the unfinished content that
        // holds the panel back.
        Assert.Equal(0, panel.Alpha);
        Assert.True(spinner.ActiveSelf);
        if (isLoaded)
            town.FindDescendant("slow").GetComponent<SlowLoader>().Finish();
        _fixture.Step(10, seconds / 10);
        Assert.Equal(1, panel.Alpha);
        Assert.False(spinner.ActiveSelf);
    }

    [Fact]
    public void A_popup_appears_two_seconds_after_it_was_opened_even_if_its_list_never_loads()
    {
        const string Popup = """
            <Object is="Canvas View ContextDataViewModel BasePopupView" popup="panel" list="list">
              <Object name="panel" is="CanvasGroup"><Object name="list" is="PrefabsCollection PrefabsDataView" data="@Nothing"/></Object>
            </Object>
            """;
        Start(
            "screen Town\n  views Town\n  open > Popup\npopup Popup\n  views Popup",
            ("Town.xml", Window()),
            ("Popup.xml", Popup)
        );
        _fixture.SendMessage("open");
        _fixture.Step(60);
        var panel = View.Find("Popup").Object.FindDescendant("panel").GetComponent<CanvasGroup>();
        Assert.Equal(0, panel.Alpha);

        // The two seconds start again when the popup is opened again.
        _fixture.SendMessage("Back");
        _fixture.Step(30);
        _fixture.SendMessage("open");
        _fixture.Step(60);
        // A clock left running from the first opening would have seen 60 + 30 + 60 = 150 frames by
        // now. That is as many as suffice below, where 60 + 90 frames after the second opening
        // reveal the panel.
        Assert.Equal(0, panel.Alpha);
        _fixture.Step(90);
        Assert.Equal(1, panel.Alpha);
    }

    [Fact]
    public void A_screen_that_fails_to_load_returns_to_the_previous_one()
    {
        // The menu shows a notification when something has failed.
        const string Notifications =
            "<Object is='PrefabsCollection NotificationSpawner' templates='this' elements='this' item='Notification'/>";
        const string Notification =
            "<Object is='CanvasGroup SubDataViewModel BaseNotificationWidget' fades='this' model='this'/>";
        // Shop.xml is left out on purpose, so that loading the shop fails.
        Start(
            TownAndShop,
            ("Town.xml", Window()),
            ("Menu.xml", Window(content: Notifications)),
            ("Notification.xml", Notification)
        );

        // The screens of the town and the shop both contain the menu. There is no template for the shop itself.
        _fixture.SendMessage("shop");
        _fixture.Step(90);

        Assert.StartsWith(
            "notifications.window_failed",
            _fixture.GetService<NotificationController>().CurrentNotification.Text
        );
        Assert.Equal("Town", _graph.Current.Name);
        // Both windows must be back, including the menu, which the failed screen would have
        // shared.
        Assert.True(View.Find("Town").IsVisible);
        Assert.True(View.Find("Menu").IsVisible);
        // Exactly one record may match, so a failure that is logged twice fails the test as well.
        Assert.Single(_fixture.Log, r => r.Contains("ERROR") && r.Contains("Shop"));
    }
}
