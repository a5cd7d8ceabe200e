/*
 * Checks where tooltips appear, when they show and hide, and what the back action does to them.
 * OpenControl builds a window with one control that carries the tooltip settings. A test then
 * either calls the spawner directly or moves the pointer through PlayerInput, steps some frames
 * for loading, delay and fading, and counts the visible tooltips with Tips.
 */
namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// PlayerInput is static, so tests that moved the pointer at the same time would disturb each
/// other. Classes of one xUnit collection do not run in parallel.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TooltipTests : BoundWindowFixture
{
    /// <summary>
    /// Both the hints and the template Tip read this field, so every tooltip shows the same text.
    /// </summary>
    public string Text = "Found in deep mines.";

    /// <summary>
    /// The label is 49 high and the panel is given a width of 282. With what the panel adds around
    /// them, the tooltip measures 300x100, on which the expected positions below depend.
    /// </summary>
    void OpenControl(string rect, string hint) =>
        OpenWindow(
            $"<Object name='area' is='TownWindow' rect='center 1000x600'><Box name='control' is='RectMask' rect='{rect}'>{hint}</Box></Object>",
            [.. Widgets, ("Tip.xml", "<TooltipPanel width='282'><Label text='@Test.Text' size='x49'/></TooltipPanel>")]
        );

    /// <summary>
    /// Both properties search the window again at each use, so they reflect its current state. Tips
    /// leaves out inactive tooltips, so a hidden one counts as gone.
    /// </summary>
    TooltipSpawner Spawner => Window.GetComponentInChildren<TooltipSpawner>();
    TooltipWidget[] Tips => Window.GetComponentsInChildren<TooltipWidget>(false);

    void MovePointer(bool atControl, int frames)
    {
        // Away from the control means the origin of the screen, which is far from a control in the
        // centre.
        PlayerInput.MovePointer(
            atControl ? UiSpace.ToScreen(GetPart<RectTransform>("control").Position) + Vector2.One : default
        );
        Fixture.Step(frames);
    }

    // The window is 1000x600, the control 100x100 and the tooltip 300x100. Positions are those from the centre.
    [Theory]
    [InlineData("center 100x100", "", -150, 74)]
    [InlineData("top 100x100", "", -150, 200)] // It moves down by the part that is outside.
    [InlineData("top 100x100", "enableMirrorY='yes' considerTargetSizeY='yes'", -150, 76)]
    [InlineData("top 100x100", "enableMirrorY='yes'", -150, 176)]
    [InlineData("right 100x100", "", 200, 74)]
    [InlineData("left 100x100", "", -500, 74)]
    [InlineData(
        "right 100x100",
        "anchor='1 0.5' pivot='0 0.5' offset='10 0' enableMirrorX='yes' considerTargetSizeX='yes'",
        90,
        -50
    )]
    public void A_tooltip_moves_or_flips_at_the_edge_of_its_window(
        string rect,
        string settings,
        float left,
        float bottom
    )
    {
        // By default, the tooltip begins 24 above its control. At the top edge it would span 324
        // to 424, so it moves down by 124 to 200. Mirrored with the size of the target, it ends 24
        // below the control, at 176, and so begins at 76. Without that size, it is mirrored at the
        // top edge of the control and ends at 276.
        OpenControl(rect, $"<Add is='TooltipSpawner' tooltip='Tip' {settings}/>");
        Spawner.ShowTooltip();
        // The second call comes while the first tooltip is still loading, and must not create
        // another one.
        Spawner.ShowTooltip();
        Fixture.Step(10);
        var place = Assert.Single(Tips).Object.Rect.GetBoundsIn(GetPart<RectTransform>("area"));
        Assert.Equal(new Rect(left, bottom, 300, 100), place);
    }

    [Theory]
    [InlineData("<Hint body='@Test.Text'/>")]
    [InlineData("<Hint tooltip='Tip'/>")]
    public void A_tooltip_appears_when_the_pointer_rests_and_hides_when_it_leaves(string hint)
    {
        OpenControl("center 100x100", hint);
        // Ten frames are too short a rest. The tooltip is there after 16 more.
        MovePointer(atControl: true, frames: 10);
        Assert.Empty(Tips);
        Fixture.Step(16);
        var label = Assert.Single(Tips).Object.GetComponentInChildren<Label>();
        Assert.Equal(Text, label.Text);
        Assert.Null(label.Inherited.Mask); // The mask of the control does not cut it off.

        MovePointer(atControl: false, frames: 40); // While it is still fading in.
        Assert.Empty(Tips);

        // Long enough for the delay and the whole fade, so the alpha has reached 1.
        MovePointer(atControl: true, frames: 50);
        Assert.Equal(1, Assert.Single(Tips).GetComponent<CanvasGroup>().Alpha);
        // The pointer still rests on the control. The 40 frames would suffice for a new tooltip,
        // so this also checks that it does not come back by itself.
        Fixture.SendMessage("TryHideToolTip");
        Fixture.Step(40);
        Assert.Empty(Tips);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, true)]
    public void Back_closes_a_tooltip_only_if_the_player_pressed_its_control(bool isPressed, bool isClosed)
    {
        OpenControl("center 100x100", "<Hint body='@Test.Text'/>");
        // The press comes before the tooltip is visible, and still has to be remembered when it
        // appears.
        MovePointer(atControl: true, frames: 10);
        if (isPressed)
            Click();
        Fixture.Step(50);
        Assert.Equal(isClosed, Assert.Single(Tips).CloseByBack());
    }

    /// <summary>A press on a button is no request for its tooltip, even if the button is disabled.</summary>
    [Fact]
    public void Back_does_not_close_the_tooltip_of_a_button_that_was_pressed()
    {
        // A click on an enabled button would hide its tooltip.
        OpenControl("center 100x100", "<Add is='Button' interactable='no'/><Hint body='@Test.Text'/>");
        MovePointer(atControl: true, frames: 10);
        Click();
        Fixture.Step(50);
        Assert.False(Assert.Single(Tips).CloseByBack());
    }

    /// <summary>Presses and releases the pointer in the same frame, as on a slow device.</summary>
    static void Click()
    {
        PlayerInput.PressPointer();
        PlayerInput.ReleasePointer();
    }

    [Fact]
    public void A_tooltip_hides_when_its_control_moves_and_can_reopen_while_fading()
    {
        OpenControl("center 100x100", "<Hint body='@Test.Text'/>");
        Window.GetComponentInChildren<TooltipOnHover>().Enabled = false; // It would hide the tooltip for the pointer.
        int hides = 0;
        Spawner.OnTooltipStartHide += () => hides++;
        Spawner.ShowTooltip();
        Fixture.Step(30);

        GetPart<RectTransform>("control").AnchoredPosition += new Vector2(0, -30);
        Fixture.Step(5);
        // Exactly one event, although several frames have passed since the move.
        Assert.Equal(1, hides);

        // The tooltip is still fading out. It has to become fully visible again, without a second
        // one beside it.
        Spawner.ShowTooltip();
        Fixture.Step(30);
        Assert.Equal(1, Assert.Single(Tips).GetComponent<CanvasGroup>().Alpha);
    }

    [Fact]
    public void A_template_that_fails_to_load_is_tried_again_next_time()
    {
        OpenControl("center 100x100", "<Add is='TooltipSpawner' tooltip='NoSuchTip'/>");
        for (int i = 0; i < 2; i++)
        {
            Spawner.ShowTooltip();
            Fixture.Step(5);
        }
        // One message for each attempt. If the failure were remembered, the second call would not
        // log again.
        Assert.Equal(2, Fixture.Log.Count(line => line.Contains("could not be created")));
    }
}
