/*
 * Checks that redrawing parts of the interface gives the same pixels as drawing it whole, and that
 * frames without visible changes draw nothing. The constructor builds a canvas and a room that
 * fills it, on an offscreen renderer; each test hangs panels below the room. Step then runs one
 * frame, and the test reads pixels, covered areas or HasDrawn from the renderer. Since HasDrawn is
 * read straight after a Step, a test first runs frames that draw the new panels, and only then the
 * frame it judges.
 */
namespace Korvo.Tests.Engine;

using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class UiPainterTests : IDisposable
{
    /// <summary>
    /// A quarter of 1920 x 1080 in each direction, so the picture keeps that shape but has few
    /// pixels to compare.
    /// </summary>
    const int Width = 480;
    const int Height = 270;

    readonly OffscreenUiRenderer _screen = new(Width, Height);
    readonly Game _game;
    readonly SceneObject _canvas;

    /// <summary>An object as large as a normal window, although the test draws only a few pixels.</summary>
    readonly SceneObject _room;

    public UiPainterTests()
    {
        // The tests look up styles and pictures by name, so the theme is loaded before any panel
        // exists.
        UiTheme.Load();
        _game = new Game(_screen);
        Device.ReportSize(Width, Height);
        _canvas = new SceneObject("canvas", isUi: true);
        _canvas.AddComponent<Canvas>();
        _room = new SceneObject("room", _canvas.Transform, true);
        _room.Rect.FillParent();
        _room.AddComponent<Room>();
    }

    public void Dispose()
    {
        // The game was given the renderer, so it goes first, while the renderer still exists.
        _game.Dispose();
        _screen.Dispose();
    }

    /// <summary>
    /// Time advances by a fixed 16 ms a frame, so the result does not depend on the speed of the
    /// machine.
    /// </summary>
    void Step() => _game.Step(TimeSpan.FromMilliseconds(16));

    [Fact]
    public void A_partial_redraw_gives_the_same_picture_as_a_full_one()
    {
        var window = _room.AddPanel<Box>(0, 0, 1200, 700);
        window.Style = UiTheme.FindStyle("window");
        var button = window.Object.AddPanel<Box>(-300, -200, 300, 90);
        button.Style = UiTheme.FindStyle("primary");
        var text = button.Object.AddPanel<Label>(0, 0, 280, 90);
        text.Style = UiTheme.FindStyle("primary");
        text.Text = "Battle";
        var icon = window.Object.AddPanel<Image>(200, 100, 200, 200);
        icon.Sprite = UiTheme.GetPicture("sword");
        var list = window.Object.AddPanel<RectMask>(300, -150, 300, 200);
        var row = list.Object.AddPanel<Box>(0, 90, 280, 120);
        row.Style = UiTheme.FindStyle("vellum");
        var group = _room.AddPanel<CanvasGroup>(-400, 300, 100, 100);
        var badge = group.Object.AddPanel<Box>(0, 0, 60, 60);
        badge.Style = UiTheme.FindStyle("badge");
        // Draws everything once, so that the first change already meets a finished picture.
        Step();

        (string What, Action Change)[] changes =
        [
            ("text", () => text.Text = "Бой"),
            ("move", () => icon.Object.Rect.AnchoredPosition = new(150, 60)),
            ("scroll", () => row.Object.Rect.AnchoredPosition = new(0, 40)),
            ("behind its siblings", () => icon.Transform.SetAsFirstSibling()),
            ("over its siblings", () => button.Transform.SetAsLastSibling()),
            ("state", () => button.IsChosen = true),
            ("style", () => button.Style = UiTheme.FindStyle("danger")),
            ("group", () => group.Alpha = 0.4f),
            ("hidden", () => icon.Object.SetActive(false)),
            ("shown", () => icon.Object.SetActive(true)),
            ("turned", () => icon.Transform.LocalEuler = new(0, 0, 30)),
            ("fill", () => icon.FillAmount = 0.3f),
            ("picture", () => icon.Sprite = null),
            ("mask", () => list.Object.Rect.SizeDelta = new(300, 100)),
            ("canvas", () => _canvas.GetComponent<Canvas>().Order = 3),
            ("gone", () => button.Object.Destroy()),
        ];
        // The changes add up: "fill" meets an icon that is already turned, and "shown" undoes
        // "hidden". "gone" destroys the button that earlier entries use, so it has to stay last.
        foreach (var (what, change) in changes)
        {
            change();
            Step();
            var partial = _screen.Pixels;
            // Nothing in the scene changes between the two pictures, so a difference points to an
            // area that the partial redraw missed.
            _screen.Painter.InvalidateAll();
            Step();
            Assert.True(partial.AsSpan().SequenceEqual(_screen.Pixels), what);
            AssertEachPointIsCoveredOnce(what);
        }
    }

    /// <summary>Each point may be covered only once. A transparent colour would be darker the second time.</summary>
    void AssertEachPointIsCoveredOnce(string what)
    {
        // One counter for each pixel, row by row: point (2, 1) has index 1 * 480 + 2 = 482.
        int[] times = new int[Width * Height];
        // Areas may reach past the right and lower edges and are cut there. Left and Top are used
        // as they are, so they must not be negative.
        foreach (var area in _screen.Painter.CoveredAreas)
            for (int y = area.Top; y < Math.Min(area.Bottom, Height); y++)
            for (int x = area.Left; x < Math.Min(area.Right, Width); x++)
                times[y * Width + x]++;
        byte[] colors = _screen.Pixels;
        // There are four bytes to a pixel, the last being alpha. A point that no area covers
        // passes only if it is fully transparent.
        for (int i = 0; i < times.Length; i++)
            Assert.True(times[i] == 1 || times[i] == 0 && colors[i * 4 + 3] == 0, what);
    }

    [Fact]
    public void A_frame_without_changes_draws_and_allocates_nothing()
    {
        for (int i = 0; i < 50; i++)
        {
            _room.AddPanel<Box>(i * 10, 0, 100, 100).Style = UiTheme.FindStyle("plate");
            _room.AddPanel<Label>(i * 10, 0, 100, 100).Text = $"{i}";
        }
        // New panels are drawn in the first of these frames. The check looks at the last one, when
        // nothing is new any more.
        for (int i = 0; i < 5; i++)
            Step();
        Assert.False(_screen.HasDrawn);

        // The counter covers this thread only. It is read after the frames above, so what they
        // allocated once does not count, while a single byte in the next ten frames fails the
        // test.
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 10; i++)
            Step();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void Changes_to_invisible_objects_cause_no_drawing()
    {
        // Panels are placed by their centres: the mask reaches from -50 to 50, and its child from
        // 450 to 550, so nothing of the child is left.
        var mask = _room.AddPanel<RectMask>(0, 0, 100, 100);
        var outside = mask.Object.AddPanel<Box>(500, 0, 100, 100);
        outside.Style = UiTheme.FindStyle("plate");
        var group = _room.AddPanel<CanvasGroup>(0, 0, 100, 100);
        group.Alpha = 0;
        var faded = group.Object.AddPanel<Box>(0, 0, 100, 100);
        faded.Style = UiTheme.FindStyle("plate");
        Step();

        outside.Style = UiTheme.FindStyle("vellum");
        faded.Style = UiTheme.FindStyle("vellum");
        // This panel covers the whole window but has no picture, so adding it must not cause
        // drawing either.
        _room.AddPanel<HitArea>(0, 0, 1920, 1080);
        Step();
        Assert.False(_screen.HasDrawn);
    }
}
