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
    [InlineData(5, "", 5.5, "00:01", false)] // The last second lasts for two.
    [InlineData(5, "", 6.5, "00:05", true)] // Refreshed at the end, with the same value.
    [InlineData(5, "patient='yes'", 6.5, "00:01", false)] // It gives the server another second to finish.
    [InlineData(20, "least='5'", 30, "00:06", false)] // It stops between 6 and 5 seconds, and rounds them up.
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

    /// <param name="leftOfAll">The seconds that are left, and the total.</param>
    [Theory]
    [InlineData(new[] { 30, 60 }, "", 0, 0.5f)]
    [InlineData(new[] { 30, 60 }, "", 40, 1)]
    [InlineData(new[] { 30, 60 }, "inverse='yes'", 15.5, 15 / 60f)] // It moves once a second.
    [InlineData(new[] { 0, 0 }, "", 2, 0)] // Without a duration, the bar is at its start.
    [InlineData(new[] { 0, 0 }, "inverse='yes'", 2, 1)]
    [InlineData(new[] { 30 }, "", 2, 0.7f)] // Without a total, the bar stays as it was.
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
        IEnumerable<Image> GetDigits() => Window.GetComponentsInChildren<Image>(includeInactive: false);
        string GetPictures() => string.Concat(GetDigits().Select(image => image.Sprite.Name));
        void WaitWithoutFading(double seconds)
        {
            for (; seconds > 0; seconds -= 0.05)
            {
                Wait(0.05);
                Assert.All(GetDigits(), image => Assert.Equal(1, image.RenderAlpha));
            }
        }

        Wait(0.5); // Only the first digits fade in.
        Assert.Equal("d1d0d2", GetPictures());
        WaitWithoutFading(5.2);
        Assert.Equal("d9d7", GetPictures());
        WaitWithoutFading(110);
        Assert.Equal("d0", GetPictures());
    }

    const float CooldownTime = 2;

    readonly SpecialReactiveProperty<float> _cooldown = new(CooldownTime);
    readonly SpecialReactiveProperty<bool> _isUpdating = new(true);

    void OpenSpellSlot()
    {
        Value = _cooldown;
        Flag = _isUpdating;
        OpenWindow("<Cooldown name='slot' data='@Test.Value' updating='@Test.Flag'/>", Widgets);
    }

    [Fact]
    public void New_values_for_a_running_cooldown_do_not_restart_it()
    {
        OpenSpellSlot();
        Wait(0.5);
        const float left = 1.4f; // Opening the window has taken a few frames, too.
        Assert.Equal("1.4", GetPart<Label>("seconds").Text);

        // The window reads the same value again.
        UpdateWindow(frames: 0);
        Assert.Equal("1.4", GetPart<Label>("seconds").Text);
        Assert.Equal(left / CooldownTime, GetPart<Image>("veil").FillAmount, 0.02);

        // The server sends the time that is left. This is no new cooldown, which would start with a full veil.
        _cooldown.Value = left;
        Assert.Equal(left / CooldownTime, GetPart<Image>("veil").FillAmount, 0.02);
    }

    [Fact]
    public void The_flash_of_an_update_waits_for_that_of_the_cooldown()
    {
        OpenSpellSlot();
        var timer = GetPart<SpellTimerDataView>("slot");
        var update = GetPart<SpellUpdateAnimatorDataView>("slot");

        // The cooldown has ended, and flashes for 0.3 seconds. The update ends during this flash.
        Wait(CooldownTime + 0.05);
        _isUpdating.Value = false;
        _cooldown.Value = 9; // Ignored until both flashes are over.
        Assert.True(timer.IsAnimating());
        Assert.False(update.IsAnimating());

        // Now the update flashes for 0.6 seconds.
        Wait(0.4);
        Assert.True(update.IsAnimating());
        Wait(0.7);
        Assert.False(Window.FindDescendant("timer").ActiveSelf); // The 9 seconds were ignored.

        _cooldown.Value = 3;
        Assert.Equal("3.0", GetPart<Label>("seconds").Text);
    }
}
