/*
 * Tests the parts that windows are made of, on templates held in memory and a screen of 1920x1080.
 * Each test gets a new fixture, shows one template or asks for a service, and then calls Step to
 * let frames pass, because fades, slides, input and the queue of the main screen advance with the
 * frames. Most of the tests share Window.xml, so a change to a size or name in it can affect
 * several of them. The expected numbers follow from the sizes in the templates and from the screen
 * size.
 */
namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// Helpers of windows: the queue of the main screen, places that are found by name, and small components.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class WindowPartTests : IDisposable
{
    /// <summary>
    /// The "places" field maps the name "here" to the object "target", which the tooltip tests get
    /// with GetTransform("here") and use as their tooltip of 100x50. The press test uses the same
    /// object as the exception in the middle of the screen.
    /// </summary>
    readonly InterfaceFixture _fixture = new(
        new MemoryContent(
            (
                "Window.xml",
                """
                <Object is="Canvas View ContextDataViewModel TownWindow" startsOnScreen="yes">
                  <Set field="places"><Item name="here" at="target"/></Set>
                  <Object name="target" rect="center 100x50"/>
                  <Object name="inside" is="Button ButtonHotKey" key="E"/>
                  <Object name="picture" is="Image ImageComponent" waitForLoad="yes" active="no"/>
                  <Object name="outside" is="Button"/>
                  <Object is="RectTransformClickTrigger" inside="inside.Click" outside="outside.Click" except="target" rect="bottom-left 200x200"/>
                  <Object name="sliding" is="UIVisibleChanger" rect="top 0 20 100x100" follows="InterfaceSwitch" _rect="sliding" hideY="yes" hideYPosition="300"
                    hideTime="0.2" showTime="0.2"/>
                  <Object name="row" is="DynamicSpacingHorizontalLayoutGroup" elementWidth="100" defaultSpacing="10" parentObject="row" rect="top 500x100">
                    <Object size="100x100"/><Object size="100x100"/><Object size="100x100"/><Object size="100x100"/><Object size="100x100"/>
                  </Object>
                </Object>
                """
            ),
            ("some-picture.svg", """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"/>"""),
            ("Fader.xml", """<Object is="Fader" image="cover"><Image name="cover"/></Object>"""),
            (
                "Hole.xml",
                """
                <Object is="HoleFader" targetTransform="hole" leftPart="left" rightPart="right" topPart="top" bottomPart="bottom">
                  <Object name="hole" rect="center 300 -100 400x200"/>
                  <Image name="left" rect="left 0 0 1x*"/><Image name="right" rect="right 0 0 1x*"/><Image name="top" rect="top 1x1"/>
                    <Image name="bottom" rect="bottom 1x1"/>
                </Object>
                """
            )
        ),
        null
    );

    /// <summary>
    /// Field initializers run before this body, so the fixture already exists when the size is
    /// reported. The positions in the tests below depend on this size.
    /// </summary>
    public WindowPartTests() => Device.ReportSize(1920, 1080);

    public void Dispose() => _fixture.Dispose();

    /// <summary>
    /// Gives the test access to the inherited _isMenuOpened field, so that it can open and close
    /// the menu for the queue without a real side menu.
    /// </summary>
    sealed class Menu : SideMenuView
    {
        public void Open(bool isOpen) => _isMenuOpened = isOpen;
    }

    [Fact]
    public void A_fader_shown_again_while_hiding_stays_visible_and_runs_both_callbacks()
    {
        var fader = _fixture.ShowTemplate("Fader").GetComponent<Fader>();
        var cover = fader.Object.GetComponentInChildren<Image>();
        Assert.False(cover.IsActiveAndEnabled);
        var callbacks = new List<string>();
        fader.Show(0, null);
        _fixture.Step(2);

        // This fade is interrupted by the Show below. Its callback must still run, and before that
        // of Show, or code that waits for the end of the hiding would wait forever.
        fader.Hide(0.5f, () => callbacks.Add("hide"));
        _fixture.Step(10);
        fader.Show(0.1f, () => callbacks.Add("show"));
        _fixture.Step(60);
        Assert.Equal(["hide", "show"], callbacks);
        Assert.True(cover.IsActiveAndEnabled);
        Assert.True(cover.RaycastTarget);
        Assert.Equal(1, cover.Color.A);
    }

    [Fact]
    public void The_hole_and_the_panels_around_it_cover_each_point_once()
    {
        var fader = _fixture.ShowTemplate("Hole");
        var parts = fader.Transform.Children.Cast<RectTransform>().ToArray();
        // The points are 50 apart and their coordinates end in 5, while the edges of the hole lie
        // on multiples of 10, for example 1060 and 1460 horizontally. No point is therefore on an
        // edge, where two parts could both contain it. Single fails for a gap as well as for an
        // overlap, and the hole itself counts as one of the parts.
        for (int x = 5; x < 1920; x += 50)
        for (int y = 5; y < 1080; y += 50)
            Assert.Single(parts, part => part.Contains(new(x, y)));
        Assert.Empty(_fixture.Faults);
    }

    [Fact]
    public void Main_screen_popups_appear_one_at_a_time_in_order()
    {
        var queue = _fixture.GetService<MainScreenWaiter>();
        var town = new KorvoUIScreenNode();
        typeof(Node).GetProperty(nameof(Node.Name)).SetValue(town, "TownScreenNode");
        var menu = new Menu();
        var shown = new List<int>();
        MainScreenWaiter.MainScreenWaiterElement running = null;
        // The elements are added out of order, and must run from the lowest order to the highest:
        // -100, 30, 500. Their callback only stores the element, so each one blocks the queue
        // until the test lets it go.
        foreach (int order in new[] { 30, -100, 500 })
            queue.AddWaitElement(
                order,
                element =>
                {
                    shown.Add(element.Order);
                    running = element;
                },
                true
            );
        // The queue needs frames to advance, hence the steps. The result lists everything shown so
        // far, so an unchanged text means that nothing new has run.
        string GetShownOrders()
        {
            _fixture.Step(2);
            return string.Join(' ', shown);
        }

        Channel.Send(new EnterNodeMessage(false, null, town));
        Assert.Equal("", GetShownOrders()); // There is no side menu yet.
        _fixture.GetService<UIMessenger>().RaiseEvent(new SideMenuCreatedSignal("SideMenuCreated", menu), false);
        Assert.Equal("-100", GetShownOrders());
        // Freeing the element is not enough here: the message with true holds the queue back, and
        // "30" runs only after the one with false.
        running.Free();
        Channel.Send(new EnterNodeMessage(true, null, town));
        Assert.Equal("-100", GetShownOrders());
        Channel.Send(new EnterNodeMessage(false, null, town));
        Assert.Equal("-100 30", GetShownOrders());
        // Free is not called for "30". After the message that its popup has closed, only the open
        // menu still holds back "500", which runs as soon as the menu is closed.
        menu.Open(true);
        _fixture.SendMessage("WaiterPopupScreenClosed");
        Assert.Equal("-100 30", GetShownOrders());
        menu.Open(false);
        Assert.Equal("-100 30 500", GetShownOrders());

        // An element that stays in the queue runs again each time, even if it has reported before that it is finished.
        running.Free();
        // This element frees itself in its callback and stays in the queue, so the two steps of
        // GetShownOrders run it twice. Only RemoveWaiter ends this, and leaves the queue free.
        queue.AddWaitElement(
            1,
            "again",
            element =>
            {
                shown.Add(element.Order);
                element.Free();
            },
            false
        );
        Assert.Equal("-100 30 500 1 1", GetShownOrders());
        queue.RemoveWaiter("again");
        Assert.Equal("-100 30 500 1 1", GetShownOrders());
        Assert.True(queue.IsMainScreenFree);
    }

    // The window is 1920x1080 and the tooltip 100x50. Positions are those of its centre, from the centre of the window.
    [Theory]
    [InlineData(-400, 0, 0, 0)]
    [InlineData(-970, 0, 60, 0)] // 60 of it are left of the window.
    [InlineData(950, 520, -40, -5)]
    [InlineData(0, -560, 0, 45)]
    public void A_tooltip_is_moved_to_stay_inside_its_window(float x, float y, float moveX, float moveY)
    {
        var window = _fixture.ShowTemplate("Window").GetComponent<BaseWindow>();
        var tooltip = window.GetTransform("here");
        tooltip.AnchoredPosition = new(x, y);

        var transforms = _fixture.GetService<TransformsController>();
        // The correction is the distance by which an edge sticks out, with the sign reversed. At
        // (950, 520), the right edge is at 950 + 50 = 1000, which is 40 beyond 960, and the top at
        // 520 + 25 = 545, which is 5 beyond 540. This gives (-40, -5).
        var offset = transforms.GetCorrectionOffset(window.Object.Rect, tooltip);
        Assert.Equal(new Vector2(moveX, moveY), Vector2.Round(offset));

        // In spite of its name, the AnchoredPosition of the result is also a distance.
        var result = transforms.GetTransformCorrection(new() { ParentView = window, TargetTransform = tooltip });
        Assert.Equal(new Vector2(moveX, moveY), Vector2.Round(result.AnchoredPosition));
        // Mirroring must be enabled in the request, so here the tooltip is only moved.
        Assert.False(result.IsMirrored);
    }

    [Theory]
    [InlineData(0)] // The tooltip begins at its control, and extends to the right.
    [InlineData(0.5f)] // The middle of the tooltip is at its control.
    public void A_tooltip_that_does_not_fit_can_change_to_the_other_side_of_its_control(float pivotX)
    {
        const float controlX = 950; // From the centre of the window, whose right edge is at 960.
        const float distance = 7; // Between the control and its tooltip.
        var window = _fixture.ShowTemplate("Window").GetComponent<BaseWindow>();
        var tooltip = window.GetTransform("here");
        tooltip.Pivot = new(pivotX, 0.5f);
        tooltip.AnchoredPosition = new(controlX, 0);

        // With a pivot of 0 the tooltip would reach from 950 to 1050, and with 0.5 from 900 to
        // 1000. Both pass the edge at 960, which triggers the mirroring.
        var result = _fixture
            .GetService<TransformsController>()
            .GetTransformCorrection(
                new()
                {
                    ParentView = window,
                    TargetTransform = tooltip,
                    EnableMirrorX = true,
                    Offset = new(distance, 0),
                }
            );
        Assert.True(result.IsMirrored);
        Assert.Equal(0, result.AnchoredPosition.Y);

        // The caller moves the tooltip by the result. What was to the left of the control is then to the right of it.
        tooltip.AnchoredPosition += result.AnchoredPosition;
        // With a pivot of 0, the whole tooltip ends up left of the control, and its right edge is
        // at 950 - 7 = 943. With 0.5, half of its width stays on the right, which gives 943 + 50 =
        // 993.
        float right = controlX - distance + pivotX * tooltip.Width;
        Assert.Equal(right, tooltip.GetBoundsIn(window.Object.Rect).Right, 0.01f);
    }

    [Fact]
    public void A_tooltip_larger_than_its_window_keeps_its_pivot_but_counts_as_mirrored()
    {
        var window = _fixture.ShowTemplate("Window").GetComponent<BaseWindow>();
        var tooltip = window.GetTransform("here");
        // At 2000x3000, the tooltip fits on neither side of its control in a window of 1920x1080.
        tooltip.SetSize(new(2000, 3000));
        tooltip.Pivot = new(0.5f, 0.25f);
        var data = new TransformCorrectionData
        {
            ParentView = window,
            TargetTransform = tooltip,
            EnableMirrorY = true,
            Offset = new(0, 24),
        };
        var result = _fixture.GetService<TransformsController>().GetTransformCorrection(data);
        Assert.Equal(new(0.5f, 0.25f), tooltip.Pivot);
        Assert.True(result.IsMirroredY);
        // The left edge is at -1000 and that of the window at -960, so X moves by 40, although the
        // right edge then sticks out further. Y is only the offset of 24 with its sign reversed.
        Assert.Equal(new Vector2(40, -24), result.AnchoredPosition); // Its left edge is moved into the window.
    }

    [Theory]
    [InlineData(100, 100, "inside")]
    [InlineData(500, 100, "outside")]
    [InlineData(960, 540, "")] // On the object in the middle, which does not count as outside.
    public void A_press_inside_or_outside_an_area_triggers_different_buttons(int x, int y, string expected)
    {
        var window = _fixture.ShowTemplate("Window");
        string clicked = "";
        // The names are appended, so a second click or a click on both buttons would also change
        // the text and fail the test.
        foreach (string name in new[] { "inside", "outside" })
            window.FindDescendant(name).GetComponent<Button>().Clicked += () => clicked += name;
        // The pointer must be in place before the press, because the area is chosen by its
        // position. The button is clicked without a release.
        PlayerInput.MovePointer(new(x, y));
        PlayerInput.PressPointer();
        _fixture.Step(2);
        Assert.Equal(expected, clicked);
    }

    [Fact]
    public void A_full_row_reduces_the_spacing_of_its_children()
    {
        // The row is just as wide as its five children, so there is no room for the normal spacing of 10.
        var row = _fixture.ShowTemplate("Window").FindDescendant("row").Rect;
        Assert.Equal(500, row.Width);
        float first = row.Children[0].LocalPosition.X;
        // Positions are taken relative to the first child, so the result does not depend on where
        // the row has its origin. With the normal spacing, the children would be at 0, 110, 220
        // and so on.
        Assert.Equal([0, 100, 200, 300, 400], row.Children.Select(c => MathF.Round(c.LocalPosition.X - first)));
    }

    /// <summary>Shows or hides the interface, as a scene does before and after a story.</summary>
    sealed class InterfaceSwitch : Component, IUIVisibleChangerController
    {
        /// <summary>
        /// Starts as false, so the part that follows it is hidden until the test changes the value.
        /// </summary>
        public SpecialReactiveProperty<bool> IsVisible { get; } = new(false);
    }

    [Fact]
    public void A_part_of_the_interface_slides_into_the_screen_when_the_scene_shows_the_interface()
    {
        // Its position is measured from the upper edge of the screen.
        const float hidden = 300;
        // The template places the part 20 below the upper edge, which is -20 here because Y grows
        // upwards. The hidden position of 300 comes from hideYPosition and lies above the screen.
        const float shown = -20;
        // The template refers to this object by its name in follows="InterfaceSwitch", so the two
        // names must match. It is created first, so that it exists when the window is shown.
        var interfaceSwitch = new SceneObject("InterfaceSwitch").AddComponent<InterfaceSwitch>();
        var part = _fixture.ShowTemplate("Window").FindDescendant("sliding").Rect;
        // Thirty steps are enough for the slide of 0.2 seconds to end, so the exact final position
        // can be compared.
        _fixture.Step(30);
        Assert.Equal(hidden, part.AnchoredPosition.Y);

        interfaceSwitch.IsVisible.Value = true;
        _fixture.Step(30);
        Assert.Equal(shown, part.AnchoredPosition.Y);
    }

    [Fact]
    public void A_hotkey_clicks_its_button_when_it_is_released()
    {
        int clicks = 0;
        _fixture.ShowTemplate("Window").FindDescendant("inside").GetComponent<Button>().Clicked += () => clicks++;
        PlayerInput.PressKey(Key.E);
        _fixture.Step();
        // The key is still held down, and must not have clicked yet.
        Assert.Equal(0, clicks);
        PlayerInput.ReleaseKey(Key.E);
        _fixture.Step();
        Assert.Equal(1, clicks);
    }

    [Theory]
    [InlineData("some-picture", "some-picture")]
    [InlineData("no-such-picture", UiTheme.MissingPicture)]
    public void A_hidden_picture_counts_as_loaded_and_loads_when_shown(string name, string shown)
    {
        SourceContent.LoadStyles();
        var picture = _fixture.ShowTemplate("Window").FindDescendant("picture").GetComponent<ImageComponent>();
        int loads = 0;
        // Attached before the name is set, so that the count also covers the time while the
        // picture is hidden.
        picture.OnLoaded += _ => loads++;
        picture.SetOutput(name);
        // The object is inactive and has no sprite yet, but already reports that it is loaded.
        // Otherwise, whoever waits for the pictures of a window would wait for one that loads only
        // when it is shown.
        Assert.True(picture.IsLoaded);
        Assert.Null(picture.GetComponent<Image>().Sprite);

        picture.Object.SetActive(true);
        _fixture.Step(3);
        Assert.Equal(shown, picture.GetImage().Sprite.Name);
        // A missing picture is reported as loaded too, once, with the replacement as its sprite.
        Assert.Equal(1, loads);
    }
}
