/*
 * Plays short scenes from building to input to result. Each test builds objects, mostly under the
 * fixture's canvas and through CreateControl, sends input through the fixture or PlayerInput, and
 * checks the state that follows, usually after Step or Wait has moved the game on. The test
 * framework creates a new instance per test, so each gets its own fixture. SampleForge, Card and
 * Slot are components made only for these scenes.
 */
namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

/// <summary>A small game without a window, which uses all parts of the interface together.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class SmallGameTests : IDisposable
{
    readonly GameFixture _fixture = new();

    public void Dispose()
    {
        // A fault recorded during a test fails it here, even if its own assertions passed. The
        // list is read before the fixture is disposed.
        Assert.Empty(_fixture.Faults);
        _fixture.Dispose();
    }

    sealed class SampleForge : Component
    {
        public readonly List<string> Swords = [];

        /// <summary>
        /// The delay is passed in seconds, so 3 hours become 10,800. The sword's name is fixed at
        /// the time of the call, and a later edit of the text field does not change what is added.
        /// </summary>
        public void Begin(string sword, int hours) => Clock.After(hours * 3600, () => Swords.Add(sword), this);
    }

    [Fact]
    public void Text_fields_buttons_and_timers_work_together_in_a_sample_game()
    {
        // The game: in a popup, the player names a sword and orders it. It is ready after three hours.
        var forge = new SceneObject("forge").AddComponent<SampleForge>();
        var popup = _fixture.CreateUiObject("popup", _fixture.Canvas, 0, 0, 600, 400);
        popup.AddComponent<Surface>(); // its background
        var name = CreateControl<TextField>("name", popup, 0, 80);
        var craft = CreateControl<Button>("craft", popup, 0, -80);
        // The text is read when the button is clicked, not when the handler is attached. The forge
        // is an object of its own outside the popup, so the order survives when the popup is
        // hidden.
        craft.Clicked += () =>
        {
            forge.Begin(name.Text, hours: 3);
            popup.SetActive(false);
        };
        _fixture.Step();

        _fixture.Click(name.Object);
        PlayerInput.TypeText("Dawn");
        // The text and this key arrive before the same Step, so their order has to be kept:
        // Backspace removes the "n" that was just typed.
        PlayerInput.PressKey(Key.Backspace);
        _fixture.Step();
        Assert.Equal("Daw", name.Text);

        _fixture.Click(craft.Object);
        Assert.False(popup.ActiveInHierarchy);
        // A field in a hidden popup must not keep the focus.
        Assert.False(name.IsFocused);

        // Checks both sides of the deadline: after 2:59 hours nothing is ready, and two minutes
        // later, at 3:01, the sword is.
        _fixture.Wait(TimeSpan.FromHours(3) - TimeSpan.FromMinutes(1));
        Assert.Empty(forge.Swords);
        _fixture.Wait(TimeSpan.FromMinutes(2));
        Assert.Equal(["Daw"], forge.Swords);
    }

    [Fact]
    public void A_button_in_a_disabled_group_is_disabled()
    {
        var group = _fixture.CreateUiObject("group", _fixture.Canvas).AddComponent<CanvasGroup>();
        // Set before the button exists, so the button has to take its state from the group when it
        // is created. The change back to true must reach it without a frame in between.
        group.Interactable = false;
        var button = CreateControl<Button>("button", group.Object);
        Assert.Equal(ControlState.Disabled, button.State);
        group.Interactable = true;
        Assert.Equal(ControlState.Normal, button.State);
    }

    [Fact]
    public void A_world_anchor_stays_above_its_target_at_any_window_size()
    {
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new(0, 5, -20);
        new SceneObject("house").Transform.Position = new(4, 0, 0);
        var tag = _fixture.CreateUiObject("tag", _fixture.Canvas);
        tag.SetActive(false); // until its anchor has all settings
        var pin = tag.AddComponent<WorldAnchor>();
        pin.Over = "house";
        pin.Height = 3;
        tag.SetActive(true);
        // The two sizes differ in their aspect ratio (4:3 and 16:9), so a position worked out for
        // the first is wrong for the second, and the anchor has to follow the change within one
        // frame.
        foreach (var (width, height) in new[] { (1024, 768), (1920, 1080) })
        {
            Device.ReportSize(width, height);
            _fixture.Step();
            // The house is at (4, 0, 0) and the height is 3, so the tag's centre belongs where the
            // camera shows (4, 3, 0), with less than one unit of error.
            Assert.True(
                Vector2.Distance(GameFixture.GetCenter(tag), camera.WorldToScreen(new(4, 3, 0)).AsVector2()) < 1
            );
        }
    }

    /// <summary>
    /// A component that follows the pointer. While it is dragged, its own Surface ignores the
    /// pointer, as the card would otherwise cover the slot and receive the drop itself. It needs a
    /// Surface on the same object, which CreateControl adds.
    /// </summary>
    sealed class Card : Component, IBeginDrag, IDrag, IEndDrag
    {
        public void OnBeginDrag(PointerEvent e) => Object.GetComponent<Surface>().RaycastTarget = false;

        /// <summary>
        /// The card jumps to the pointer and keeps no offset from where it was gripped. The test
        /// grips it at its centre and drops it at the slot's centre, so both positions end up
        /// equal.
        /// </summary>
        public void OnDrag(PointerEvent e) => Transform.Position = UiSpace.ToWorld(e.Position);

        public void OnEndDrag(PointerEvent e) => Object.GetComponent<Surface>().RaycastTarget = true;
    }

    sealed class Slot : Component, IDrop
    {
        public SceneObject Holds;

        /// <summary>
        /// Remembers the object that was dropped, not its Card component. Holds stays null until a
        /// drop arrives.
        /// </summary>
        public void OnDrop(PointerEvent e) => Holds = e.Dragged;
    }

    [Fact]
    public void A_card_is_dragged_into_a_slot()
    {
        var slot = CreateControl<Slot>("slot", _fixture.Canvas, 400, 0);
        var card = CreateControl<Card>("card", _fixture.Canvas, -400, 100);
        _fixture.Step();
        _fixture.Drag(GameFixture.GetCenter(card.Object), GameFixture.GetCenter(slot.Object));
        Assert.Same(card.Object, slot.Holds);
        Assert.True(Vector3.Distance(card.Transform.Position, slot.Transform.Position) < 0.01f);
    }

    [Fact]
    public void A_list_scrolls_and_its_buttons_still_click()
    {
        var list = _fixture.CreateUiObject("list", _fixture.Canvas, 0, 0, 400, 400);
        list.AddComponent<Surface>();
        list.AddComponent<RectMask>();
        var content = _fixture.CreateUiObject("content", list);
        // Both anchors lie on the list's top edge and the pivot is at the content's top. With a
        // SizeDelta of zero the content is as wide as the list, and it grows downwards when the
        // fitter sets its height.
        content.Rect.AnchorMin = new(0, 1);
        content.Rect.AnchorMax = Vector2.One;
        content.Rect.Pivot = new(0.5f, 1);
        content.Rect.SizeDelta = default;
        content.Rect.AnchoredPosition = default;
        content.AddComponent<Column>().Spacing = new(0, 10);
        content.AddComponent<ContentFitter>().Vertical = true;
        int clicked = -1;
        for (int i = 0; i < 20; i++)
        {
            // A copy for each round. The handlers would otherwise share i, and each click would
            // report 20, its value after the loop.
            int number = i;
            CreateControl<Button>("line " + i, content).Clicked += () => clicked = number;
        }
        var scroll = list.AddComponent<ScrollView>();
        scroll.Content = content.Rect;
        var places = new List<float>();
        scroll.Changed += p => places.Add(p.Y);
        _fixture.Step(2);
        // 20 buttons of height 100 and 19 gaps of 10 make 2190. The normalized position is 1 at
        // the top of the list and 0 at its end.
        Assert.Equal(20 * 100 + 19 * 10, content.Rect.Height);
        Assert.Equal(1, scroll.NormalizedPosition.Y, 3);

        // A drag that begins on a button moves the list, and does not click the button.
        _fixture.Drag(GameFixture.GetCenter(list), GameFixture.GetCenter(list) + new Vector2(0, 300));
        Assert.Equal(-1, clicked);
        // The content can move 2190 - 400 = 1790, so a drag of 300 alone brings the position to
        // about 0.83.
        Assert.True(scroll.NormalizedPosition.Y < 0.9f);
        Assert.True(places.Count > 3);

        // A list that is flicked beyond its end moves back.
        scroll.Velocity = new(0, 50_000);
        // Enough frames for the list to overshoot, return and come to rest exactly at its end.
        _fixture.Step(120);
        Assert.Equal(0, scroll.NormalizedPosition.Y, 3);

        // Code can set the scroll position. A button outside the visible area cannot be clicked.
        scroll.NormalizedPosition = new(0, 1);
        // Setting the position also raises Changed, and does so without waiting for a frame.
        Assert.Equal(1, places[^1], 3);
        _fixture.Click(content.FindDescendant("line 1"));
        Assert.Equal(1, clicked);
        _fixture.Click(content.FindDescendant("line 10"));
        Assert.Equal(1, clicked);
    }

    [Theory]
    [InlineData(4)]
    [InlineData(8)]
    [InlineData(50)]
    [InlineData(240)]
    public void A_flicked_list_scrolls_about_as_far_at_any_frame_rate(int framesPerSecond)
    {
        const double dragSeconds = 0.2;
        const double restSeconds = 0.03; // So short a rest before the release still makes it a flick.
        const float dragLength = 200;
        double frameSeconds = 1.0 / framesPerSecond;

        var list = CreateControl<ScrollView>("list", _fixture.Canvas);
        // Much taller than the longest slide allowed below (500), so that the end of the list does
        // not stop the movement.
        var content = list.Content = _fixture.CreateUiObject("content", list.Object, height: 5000).Rect;
        _fixture.Step(60);
        // Measured after the list has settled, so that only the movement caused by the drag
        // counts.
        float start = content.AnchoredPosition.Y;

        var grip = GameFixture.GetCenter(list.Object);
        _fixture.Press(grip);
        // Rounded up so that there is at least one frame of dragging: 1 at 4 frames per second, 2
        // at 8, 10 at 50 and 48 at 240.
        int dragFrames = (int)Math.Ceiling(dragSeconds * framesPerSecond);
        for (int i = 1; i <= dragFrames; i++)
        {
            float progress = (float)Math.Min(i * frameSeconds / dragSeconds, 1); // The last frame may end after the drag.
            PlayerInput.MovePointer(grip + new Vector2(0, progress * dragLength));
            _fixture.Step(1, frameSeconds);
        }
        // Rounded down: 1 frame at 50 frames per second and 7 at 240.
        int restFrames = (int)(restSeconds / frameSeconds); // none at a low frame rate
        _fixture.Step(restFrames, frameSeconds);
        PlayerInput.ReleasePointer();
        // Five seconds of game time at any frame rate, in which the slide runs out.
        _fixture.Step(5 * framesPerSecond, frameSeconds);

        // With the slide after the release, the list moves about twice as far as the pointer.
        Assert.InRange(content.AnchoredPosition.Y - start, 1.75f * dragLength, 2.5f * dragLength);
    }

    /// <summary>
    /// Adds the Surface before the control, as Card looks for one on its own object. The size is
    /// left to the fixture's default.
    /// </summary>
    T CreateControl<T>(string name, SceneObject parent, float x = 0, float y = 0)
        where T : Component, new()
    {
        var o = _fixture.CreateUiObject(name, parent, x, y);
        o.AddComponent<Surface>();
        return o.AddComponent<T>();
    }
}
