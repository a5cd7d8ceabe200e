namespace Korvo.Tests.Presentation;

using System.Globalization;
using System.Numerics;
using Korvo.Engine;
using Korvo.Game.OnObjects;
using Korvo.GameInput.Raycast;
using Korvo.GOHelpers;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class PointerTests : PointerFixture
{
    public PointerTests()
    {
        AddBlock("block", 0, 0);
        Pointer.OnClick += hit => _signals.Add("click:" + hit.transform.Name);
        Pointer.OnSwipe += type => _signals.Add(type.ToString());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_tap_raises_the_same_events_within_one_frame_as_within_two(int frames)
    {
        Pointer.OnPress += _ => _signals.Add("press");
        Pointer.OnHold += _ => _signals.Add("hold");
        Pointer.OnUp += _ => _signals.Add("up");
        Pointer.OnMove += move =>
            _signals.Add(
                move switch
                {
                    { IsStarted: true } => "started",
                    { IsEnded: true } => "ended",
                    _ => "moved",
                }
            );

        PlayerInput.MovePointer(GetScreenPoint(0, 0));
        PlayerInput.PressPointer();
        if (frames == 2)
            _fixture.Step();
        _fixture.Release();

        Assert.Equal("press started hold moved up click:block ended", TakeSignals());
    }

    /// <summary>The first press removes what was in front, and gives the focus to a text field.</summary>
    /// <param name="presses">The times of the next presses, in seconds after the first one.</param>
    /// <param name="beside">Their distance from the first one, in pixels.</param>
    [Theory]
    [InlineData("0.1", 0, true, "")]
    [InlineData("0.1", 0, false, "")]
    [InlineData("0.4", 5, true, "")]
    [InlineData("0.4", 40, true, "click:block")] // too far away for a double click
    [InlineData("0.5", 0, true, "click:block")] // too late for a double click
    [InlineData("0.2 0.4 0.6", 0, true, "click:block")] // ignored presses do not extend the time
    public void A_double_click_does_not_hit_objects_behind_a_closing_panel(
        string presses,
        float beside,
        bool isDestroyed,
        string expected
    )
    {
        _fixture.Step(60);
        var panel = AddPanel(0, 0);
        var field = _fixture.CreateUiObject("field", _fixture.Canvas, 500);
        panel.AddComponent<Button>().Clicked += () =>
        {
            panel.SetActive(false);
            if (isDestroyed)
                panel.Destroy();
            UiInput.SetFocus(field);
        };
        _fixture.Click(panel);
        TakeSignals();

        const int framesPerClick = 2;
        int passedFrames = framesPerClick;
        foreach (string press in presses.Split(' '))
        {
            int pressFrame = (int)(60 * double.Parse(press, CultureInfo.InvariantCulture));
            _fixture.Step(pressFrame - passedFrames);
            _fixture.Press(GetScreenPoint(0, 0) + new Vector2(beside, 0));
            _fixture.Release();
            passedFrames = pressFrame + framesPerClick;
        }

        Assert.Equal(expected, TakeSignals());
        Assert.Equal(expected == "", UiInput.FocusedObject == field);
    }

    [Theory]
    [InlineData(10, -10, false, "click:block")] // a click may move by 10 pixels on each axis
    [InlineData(11, 0, false, "Right")]
    [InlineData(-12, 12, false, "Left")] // if both distances are equal, the horizontal one counts
    [InlineData(11, 12, false, "Up")]
    [InlineData(0, -11, false, "Down")]
    [InlineData(11, 0, true, "")] // Only swipes over the world are reported.
    [InlineData(0, 0, true, "click:panel")]
    public void A_press_that_moves_too_far_is_a_swipe_instead_of_a_click(
        int x,
        int y,
        bool isUnderPanel,
        string expected
    )
    {
        if (isUnderPanel)
            AddPanel(0, 0);
        var start = new Vector2(960, 540);
        _fixture.Press(start);
        MoveTo(start + new Vector2(x, y));
        MoveTo(start); // This does not turn a swipe back into a click.
        _fixture.Release();
        Assert.Equal(expected, TakeSignals());
    }

    [Theory]
    [InlineData(0.47f, 0.53f)]
    [InlineData(-0.53f, -0.47f)]
    public void A_click_must_start_and_end_on_the_same_object(float from, float to)
    {
        AddBlock("neighbour", 1, 0); // The two blocks touch at 0.5.
        _fixture.Drag(GetScreenPoint(from, 0), GetScreenPoint(to, 0), frames: 1);
        Assert.Equal("", TakeSignals());
    }

    [Fact]
    public void Raycast_hits_are_sorted_by_battle_camera_interface_and_distance()
    {
        AddBlock("lower-block", 0, 0, top: 0); // It lies under the block that the constructor has added.
        AddPanel(0, 0);

        // The battle camera shows another part of the world at the same point of the window.
        AddBlock("fighter", 50, 0);
        var battleCamera = new SceneObject("battle camera").AddComponent<Camera>();
        battleCamera.Transform.Position = new(50, 20, 0);
        battleCamera.Transform.Euler = new(90, 0, 0);
        _ = new CameraRaycaster(Pointer, battleCamera); // It adds itself to the pointer.
        Pointer.OnHold += _ => _signals.AddRange(Pointer.RaycastsHit.Select(hit => hit.transform.Name));

        _fixture.Press(GetScreenPoint(0, 0));
        Assert.Equal("fighter panel block lower-block", TakeSignals());

        battleCamera.Object.Destroy();
        _fixture.Step();
        Assert.Equal("panel block lower-block", TakeSignals());
    }

    [Theory]
    [InlineData(true, 5, 1)] // not far enough for a swipe
    [InlineData(true, 20, 0)]
    [InlineData(false, 20, 0)] // A button that was already disabled stays so.
    public void A_swipe_over_a_protected_button_neither_clicks_nor_changes_it(bool isEnabled, int distance, int clicks)
    {
        var button = AddPanel(3, 0).AddComponent<Button>();
        button.Object.AddComponent<DisableButtonOnInputMove>();
        int clicked = 0;
        button.Interactable = isEnabled;
        button.Clicked += () => clicked++;
        _fixture.Drag(GetScreenPoint(3, 0), GetScreenPoint(3, 0) + new Vector2(distance, 0), frames: 2);
        Assert.Equal(clicks, clicked);
        Assert.Equal(isEnabled, button.Interactable);
    }

    /// <summary>
    /// A layer has its largest offset when the pointer is a whole window away. The offset follows a sine, so half of it
    /// is already reached at a third of that distance (the sine of 30 degrees).
    /// </summary>
    [Theory]
    [InlineData(960, 540, 0, 0)] // in the middle of the window, where the layer is
    [InlineData(960 - 1920 / 3, 540, 40 / 2, 0)]
    [InlineData(960, 540 + 1080 / 3, 0, -10 / 2)]
    public void Parallax_layers_move_away_from_the_pointer(int x, int y, float right, float up)
    {
        _services.Bind<TransformsController>(); // The component needs it.
        var layer = _fixture.CreateUiObject("layer", AddPanel(0, 0)).Rect;
        AddComponent<ActivityParralaxComponent>(
            layer.Parent.Object,
            ("offset", new Vector2(40, 20)),
            (
                "layers",
                new List<ParallaxLayerData>
                {
                    new() { ImageTransform = layer, OffsetMultiplier = new(1, 0.5f) }, // at most 40 and 10
                }
            )
        );
        MoveTo(new(x, y));
        Assert.True(Vector2.Distance(new(right, up), layer.AnchoredPosition) < 0.01f, $"{layer.AnchoredPosition}");
    }
}
