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
                  <Object name="sliding" is="UIVisibleChanger" rect="top 0 20 100x100" follows="Story" _rect="sliding" hideY="yes" hideYPosition="300"
                    hideTime="0.2" showTime="0.2"/>
                  <Object name="row" is="DynamicSpacingHorizontalLayoutGroup" elementWidth="100" defaultSpacing="10" parentObject="row" rect="top 500x100">
                    <Object size="100x100"/><Object size="100x100"/><Object size="100x100"/><Object size="100x100"/><Object size="100x100"/>
                  </Object>
                </Object>
                """
            ),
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

    public WindowPartTests() => Device.Resize(1920, 1080);

    public void Dispose() => _fixture.Dispose();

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
        int answers = 0;
        fader.Show(0, null);
        _fixture.Step(2);
        fader.Hide(0.5f, () => answers++);
        _fixture.Step(10);
        fader.Show(0.1f, () => answers++);
        _fixture.Step(60);
        Assert.Equal(2, answers);
        Assert.True(cover.IsActiveAndEnabled);
        Assert.True(cover.RaycastTarget);
        Assert.Equal(1, cover.Color.A);
    }

    [Fact]
    public void The_hole_and_the_panels_around_it_cover_each_point_once()
    {
        var fader = _fixture.ShowTemplate("Hole");
        var parts = fader.Transform.Children.Cast<RectTransform>().ToArray();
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
        string GetShownOrders()
        {
            _fixture.Step(2);
            return string.Join(' ', shown);
        }

        Channel.Send(new EnterNodeMessage(false, null, town));
        Assert.Equal("", GetShownOrders()); // There is no side menu yet.
        _fixture.GetService<UIMessenger>().RaiseEvent(new SideMenuCreatedSignal("SideMenuCreated", menu), false);
        Assert.Equal("-100", GetShownOrders());
        running.Free();
        Channel.Send(new EnterNodeMessage(true, null, town));
        Assert.Equal("-100", GetShownOrders());
        Channel.Send(new EnterNodeMessage(false, null, town));
        Assert.Equal("-100 30", GetShownOrders());
        menu.Open(true);
        _fixture.SendMessage("WaiterPopupScreenClosed");
        Assert.Equal("-100 30", GetShownOrders());
        menu.Open(false);
        Assert.Equal("-100 30 500", GetShownOrders());

        // An element that stays in the queue runs again each time, even if it has reported before that it is finished.
        running.Free();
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

    [Theory]
    [InlineData(-400, 0, false, 0, 0)] // inside
    [InlineData(-970, 0, false, 60, 0)]
    [InlineData(950, 520, false, -40, -5)]
    [InlineData(0, -560, false, 0, 45)]
    [InlineData(950, 0, true, -7, 0)] // flipped instead
    public void A_tooltip_is_moved_to_stay_inside_its_window(
        float x,
        float y,
        bool isMirrored,
        float moveX,
        float moveY
    )
    {
        var window = _fixture.ShowTemplate("Window").GetComponent<BaseWindow>();
        var target = window.GetTransform("here");
        target.AnchoredPosition = new(x, y);
        if (!isMirrored)
            Assert.Equal(
                new Vector2(moveX, moveY),
                Vector2.Round(
                    _fixture.GetService<TransformsController>().GetCorrectionOffset(window.Object.Rect, target)
                )
            );
        var result = _fixture
            .GetService<TransformsController>()
            .GetTransformCorrection(
                new()
                {
                    ParentView = window,
                    TargetTransform = target,
                    EnableMirrorX = isMirrored,
                    Offset = new(isMirrored ? 7 : 0, 0),
                }
            );
        Assert.Equal(new Vector2(moveX, moveY), Vector2.Round(result.AnchoredPosition));
        Assert.Equal(isMirrored, result.IsMirrored);
    }

    [Theory]
    [InlineData(100, 100, "inside")]
    [InlineData(500, 100, "outside")]
    [InlineData(960, 540, "")] // where the place does not matter
    public void Clicks_inside_and_outside_an_area_trigger_different_buttons(int x, int y, string expected)
    {
        var window = _fixture.ShowTemplate("Window");
        string clicked = "";
        foreach (string name in new[] { "inside", "outside" })
            window.FindDescendant(name).GetComponent<Button>().Clicked += () => clicked += name;
        Device.MovePointer(new(x, y));
        Device.PressPointer();
        _fixture.Step(2);
        Assert.Equal(expected, clicked);
    }

    [Fact]
    public void A_full_row_reduces_the_spacing_of_its_children()
    {
        var row = _fixture.ShowTemplate("Window").FindDescendant("row").Rect;
        Assert.Equal(
            [0, 100, 200, 300, 400],
            row.Children.Select(c =>
                MathF.Round(((RectTransform)c).AnchoredPosition.X - ((RectTransform)row.Children[0]).AnchoredPosition.X)
            )
        );
    }

    sealed class Story : Component, IUIVisibleChangerController
    {
        public SpecialReactiveProperty<bool> IsVisible { get; } = new(false);
    }

    [Fact]
    public void The_interface_moves_out_of_the_way_during_a_story()
    {
        var story = new SceneObject("Story").AddComponent<Story>();
        var sliding = _fixture.ShowTemplate("Window").FindDescendant("sliding").Rect;
        _fixture.Step(30);
        Assert.Equal(300, sliding.AnchoredPosition.Y);
        story.IsVisible.Value = true;
        _fixture.Step(30);
        Assert.Equal(-20, sliding.AnchoredPosition.Y);
    }

    [Fact]
    public void A_hotkey_clicks_its_button_when_it_is_released()
    {
        int clicks = 0;
        _fixture.ShowTemplate("Window").FindDescendant("inside").GetComponent<Button>().Clicked += () => clicks++;
        Device.PressKey(Key.E);
        _fixture.Step();
        Assert.Equal(0, clicks);
        Device.ReleaseKey(Key.E);
        _fixture.Step();
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_hidden_picture_counts_as_loaded_and_loads_when_shown()
    {
        SourceContent.LoadStyles();
        var picture = _fixture.ShowTemplate("Window").FindDescendant("picture").GetComponent<ImageComponent>();
        int loads = 0;
        picture.OnLoaded += _ => loads++;
        picture.SetOutput("no-such-picture");
        Assert.True(picture.IsLoaded);
        Assert.Null(picture.GetComponent<Image>().Sprite);

        picture.Object.SetActive(true);
        _fixture.Step(3);
        Assert.Equal(UiTheme.MissingPicture, picture.GetImage().Sprite.Name);
        Assert.Equal(1, loads);
    }
}
