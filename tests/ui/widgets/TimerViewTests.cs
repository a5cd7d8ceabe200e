namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class TimerViewTests : BoundWindowFixture, IDisposable
{
    readonly TimeProvider _before = Clock.WallClock;
    readonly TestTime _time = new();
    int _reads;

    public object Value;
    public object Flag;
    public int Reads => ++_reads;

    public TimerViewTests() => Clock.WallClock = _time;

    void IDisposable.Dispose()
    {
        Clock.WallClock = _before;
        Dispose();
    }

    void Wait(double seconds)
    {
        for (int i = 0; i < Math.Round(seconds * 20); i++)
        {
            _time.Advance(TimeSpan.FromSeconds(0.05));
            Fixture.Step(1, 0.05);
        }
    }

    [Theory]
    [InlineData(90, "", 30.5, "01:00", false)]
    [InlineData(5, "", 5.5, "00:01", false)]
    [InlineData(5, "", 6.5, "00:05", true)] // The window has read the same value again.
    [InlineData(5, "patient='yes'", 6.5, "00:01", false)]
    [InlineData(20, "least='5'", 30, "00:06", false)] // The shown time is rounded up.
    [InlineData(5, "up='yes'", 60, "01:05", false)]
    [InlineData(0, "", 5, "00:00", false)]
    [InlineData(-49, "", 5, "00:00", false)] // A time that is over shows 0.
    [InlineData(90, "runs='no'", 30, "01:30", false)]
    [InlineData(null, "", 1, "", false)]
    public void A_countdown_runs_by_itself_and_refreshes_its_window_at_the_end(
        int? seconds,
        string settings,
        double wait,
        string shown,
        bool isRefreshed
    )
    {
        Value = seconds;
        OpenWindow(
            $@"<Label text='@Test.Reads'/><Countdown name='timer' data='@Test.Value' format='RemainingTimeCustom mm\:ss' refresh='root' {settings}/>",
            Widgets
        );
        int reads = _reads;
        Wait(wait);
        Assert.Equal(shown, GetPart<Label>("timer").Text);
        Assert.Equal(isRefreshed, _reads > reads);
    }

    [Theory]
    [
        InlineData("00:02:10"),
        InlineData("01:01:10"),
        InlineData("02:00:10"),
        InlineData("1.00:01:10"),
        InlineData("1.01:00:10")
    ]
    public void A_running_countdown_shows_the_same_text_as_a_new_one(string span)
    {
        int seconds = (int)TimeSpan.Parse(span).TotalSeconds;
        Value = seconds;
        OpenWindow("<Countdown name='timer' data='@Test.Value'/>", Widgets);
        var label = GetPart<Label>("timer");
        var format = GetPart<DateTimeDataView>("timer");
        Wait(0.5);
        for (int passed = 0; passed < 90; passed++, Wait(1))
            Assert.Equal(format.GetRemaningTime(seconds - passed), label.Text);
    }

    [Theory]
    [InlineData(new[] { 30, 60 }, "", 0, 0.5f)]
    [InlineData(new[] { 30, 60 }, "", 40, 1)]
    [InlineData(new[] { 30, 60 }, "inverse='yes'", 15.5, 0.25f)]
    [InlineData(new[] { 0, 0 }, "", 2, 0)]
    [InlineData(new[] { 0, 0 }, "inverse='yes'", 2, 1)]
    [InlineData(new[] { 30 }, "", 2, 0.7f)] // Without a total, there is no bar to show.
    public void A_progress_bar_advances_by_itself_until_the_time_is_over(
        int[] leftOfAll,
        string settings,
        double wait,
        float shown
    )
    {
        Value = leftOfAll;
        OpenWindow(
            $"<Image name='bar' fillAmount='0.7'><Add is='ListProgressDataView' data='@Test.Value' fill='bar' {settings}/></Image>"
        );
        Wait(wait);
        Assert.Equal(shown, GetPart<Image>("bar").FillAmount, 0.001f);
    }

    [Fact]
    public void A_digit_timer_shows_the_seconds_as_pictures()
    {
        const string svg = "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 8 8'/>";
        Value = 102;
        OpenWindow(
            "<Row is='DigitTimerDataView' data='@Test.Value' digits='d' images='a b c'>"
                + string.Concat("abc".Select(name => $"<Image name='{name}' is='ImageComponent'/>"))
                + "</Row>",
            [.. Enumerable.Range(0, 10).Select(digit => ($"d{digit}.svg", svg))]
        );
        bool hasAppeared = false;
        string After(double seconds)
        {
            for (; seconds > 0; seconds -= 0.05)
            {
                Wait(0.05);
                // The first digits fade in.
                if (hasAppeared)
                    Assert.All(
                        Window.GetComponentsInChildren<Image>(false),
                        image => Assert.Equal(1, image.RenderAlpha)
                    );
            }
            hasAppeared = true;
            return string.Concat(Window.GetComponentsInChildren<Image>(false).Select(image => image.Sprite.Name));
        }
        Assert.Equal(["d1d0d2", "d9d7", "d0"], [After(0.5), After(5.2), After(110)]);
    }

    [Fact]
    public void A_spell_shows_its_cooldown_before_its_next_update_flash()
    {
        var cooldown = new SpecialReactiveProperty<float>(2);
        var flag = new SpecialReactiveProperty<bool>(true);
        Value = cooldown;
        Flag = flag;
        OpenWindow("<Cooldown name='slot' data='@Test.Value' updating='@Test.Flag'/>", Widgets);
        var timer = GetPart<SpellTimerDataView>("slot");
        var update = GetPart<SpellUpdateAnimatorDataView>("slot");
        Wait(0.5);
        string text = GetPart<Label>("seconds").Text;
        UpdateWindow(0); // The same value does not start it again.
        Assert.Equal("1.4", text);
        Assert.Equal("1.4", GetPart<Label>("seconds").Text);
        Assert.Equal(0.7, GetPart<Image>("veil").FillAmount, 0.02);
        cooldown.Value = 1.4f; // A new value for the same cooldown does not restart the overlay.
        Assert.Equal(0.7, GetPart<Image>("veil").FillAmount, 0.02);

        Wait(1.55);
        flag.Value = false;
        cooldown.Value = 9;
        Assert.True(timer.IsAnimating());
        Assert.False(update.IsAnimating());
        Wait(0.4);
        Assert.True(update.IsAnimating());
        Wait(0.7);
        Assert.False(Window.FindDescendant("timer").ActiveSelf);
        cooldown.Value = 3;
        Assert.Equal("3.0", GetPart<Label>("seconds").Text);
    }
}
