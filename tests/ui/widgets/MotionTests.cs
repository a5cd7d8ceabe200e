namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class MotionTests : BoundWindowFixture
{
    void Wait(double seconds) => Fixture.Step((int)Math.Round(seconds * 100), 0.01);

    /// <summary>The largest scale of the element during this time.</summary>
    float GetMaxScale(string part, double seconds) =>
        Enumerable
            .Range(0, (int)(seconds * 100))
            .Max(_ =>
            {
                Wait(0.01);
                return MathF.Round(GetPart<Transform>(part).LocalScale.X, 1);
            });

    [Fact]
    public void A_reward_panel_animates_in_order_and_runs_each_callback_once()
    {
        OpenWindow("<WingedPanel name='reward'/>", Widgets);
        var reward = GetPart<BaseAnimationComponent>("reward");
        var panel = GetPart<CanvasGroup>("panel");
        var wing = GetPart<CanvasGroup>("lt");
        int calls = 0;

        // An interrupted animation also calls back.
        reward.PlayHideAnimation(() => calls++);
        Wait(0.1);
        reward.PlayShowAnimation();
        Assert.Equal(1, calls);

        // The panel rises for 0.4 seconds, and then the wings unfold for about as long.
        Assert.Equal(1, panel.Alpha);
        Assert.Equal(-1000, panel.Object.Rect.AnchoredPosition.Y);
        Wait(0.42);
        Assert.Equal(0, panel.Object.Rect.AnchoredPosition.Y);
        Assert.Equal(0, wing.Alpha);
        Assert.True(reward.IsAnimationInProcess());
        Wait(0.45);
        Assert.Equal(1, calls);
        Assert.Equal(1, wing.Alpha);
        Assert.False(reward.IsAnimationInProcess());

        // It sinks for 0.3 seconds, only half as far, and fades out meanwhile.
        reward.PlayHideAnimation(() => calls++);
        Wait(0.31);
        Assert.Equal(2, calls);
        Assert.Equal(0, panel.Alpha);
        Assert.Equal(-500, panel.Object.Rect.AnchoredPosition.Y);

        reward.PlayHideAnimation(() => calls++);
        reward.Object.Destroy();
        Assert.Equal(3, calls);
    }

    const string Green = "#86D94BFF";
    const string Red = "#FF8A7AFF";

    [Theory]
    [InlineData(25_000, "+25K", Green)]
    [InlineData(0, "0", Red)] // Only a higher price is green.
    [InlineData(-500, "-500", Red)]
    public void A_price_change_is_shown_briefly_beside_the_price(long change, string text, string color)
    {
        OpenWindow("<Label name='price'><PriceChange price='price'/></Label>", Widgets);
        var label = GetPart<Label>("change");
        Assert.Equal(0, label.Color.A);
        Window.GetComponentInChildren<PriceChangeAnimationComponent>().PlayChangeAnimation(change);
        Assert.Equal(text, label.Text);
        Assert.Equal(color, label.Color.ToString());

        // The price itself grows for a quarter of a second. The change has faded out after three quarters.
        Wait(0.25);
        Assert.Equal(1.25f, GetPart<Transform>("price").LocalScale.X, 0.01);
        Wait(0.51);
        Assert.Equal(0, label.Color.A);
        Assert.Equal(1, GetPart<Transform>("price").LocalScale.X);
    }

    [Fact]
    public void A_bounce_repeats_after_its_pause_and_restarts_when_shown_again()
    {
        OpenWindow(
            "<Object name='button' is='BounceAnimationComponent' innerPause='0.5' bigPause='3' randomInterval='1'/>"
        );

        // It bounces for 1.4 seconds, and then pauses for three to four.
        Assert.Equal(1.2f, GetMaxScale("button", 1.4));
        Assert.Equal(1, GetMaxScale("button", 2.7)); // Still in the pause.
        Assert.Equal(1.2f, GetMaxScale("button", 2.7)); // The pause has ended meanwhile.

        Window.FindDescendant("button").SetActive(false);
        Wait(5);
        Window.FindDescendant("button").SetActive(true);
        Assert.Equal(1.2f, GetMaxScale("button", 0.35));
    }

    [Fact]
    public void A_request_bubble_repeats_its_animation_after_each_pause()
    {
        const double animation = 5.92;
        const double pause = 3;

        // The first animation has begun while the window was opening, so each pause ends a little early.
        const double uncheckedEndOfPause = 0.3;
        OpenWindow(
            "<Object name='bubble' rect='bottom-left 0 0 100x100'><Object name='tip' rect='bottom 0 0 0x0'/></Object>"
                + $"<Object is='ItemRequestWidget' bubble='bubble' tip='tip' bigPause='{pause}' randomInterval='0'/>"
        );

        for (int run = 0; run < 3; run++)
        {
            Assert.Equal(1.2f, GetMaxScale("bubble", animation));
            Assert.Equal(1, GetMaxScale("bubble", pause - uncheckedEndOfPause));
            Wait(uncheckedEndOfPause);
        }
    }

    [Fact]
    public void Glows_with_the_same_id_are_a_group_that_stops_together()
    {
        // The first two have the default id.
        OpenWindow("<Glow name='hidden'/><Glow name='sameId'/><Glow name='otherId' id='other'/>", Widgets);
        Vector3 GetScale(string glow) => GetPart<Transform>(glow + "/rays").LocalScale;
        Quaternion GetRotation(string glow) => GetPart<Transform>(glow + "/rays").LocalRotation;

        Window.FindDescendant("hidden").SetActive(false);
        var sameId = GetRotation("sameId");
        var otherId = GetRotation("otherId");
        Wait(1);
        Assert.Equal(sameId, GetRotation("sameId"));
        Assert.NotEqual(otherId, GetRotation("otherId"));

        // Glows also pulse. Those that have stopped have their normal size again.
        Assert.Equal(Vector3.One, GetScale("hidden"));
        Assert.Equal(Vector3.One, GetScale("sameId"));
    }
}
