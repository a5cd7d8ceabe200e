namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class TimerViewTests : BoundWindowFixture, IDisposable
{
    readonly TimeProvider _before = Clock.WallClock;
    readonly TestTime _time = new();
    int _windowRefreshes;

    public object Value;
    public object Flag;
    public int Reads => ++_windowRefreshes;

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

    /// <summary>Opens a countdown in minutes and seconds. At its end, it lets the window read all values again.</summary>
    Label OpenCountdown(int? seconds, string settings = "")
    {
        Value = seconds;
        OpenWindow(
            $@"<Label text='@Test.Reads'/><Countdown name='timer' data='@Test.Value' format='RemainingTimeCustom mm\:ss' refresh='root' {settings}/>",
            Widgets
        );
        return GetPart<Label>("timer");
    }

    [Theory]
    [InlineData(90, "", "01:00")]
    [InlineData(90, "up='yes'", "02:00")]
    [InlineData(5, "up='yes'", "00:35")]
    [InlineData(90, "runs='no'", "01:30")]
    [InlineData(0, "", "00:00")]
    [InlineData(-49, "", "00:00")] // This time is over.
    [InlineData(null, "", "")]
    public void A_countdown_updates_its_text_without_refreshing_its_window(
        int? seconds,
        string settings,
        string shownAfterHalfMinute
    )
    {
        var label = OpenCountdown(seconds, settings);
        int refreshesBefore = _windowRefreshes;

        Wait(30.5);

        Assert.Equal(shownAfterHalfMinute, label.Text);
        Assert.Equal(refreshesBefore, _windowRefreshes); // It would only change when a countdown runs out.
    }

    [Fact]
    public void A_countdown_can_stop_at_a_least_value()
    {
        var label = OpenCountdown(20, "least='5'");
        int refreshesBefore = _windowRefreshes;
        Wait(30);
        Assert.Equal("00:06", label.Text); // It rounds up, and stops when less than 6 seconds are left.
        Assert.Equal(refreshesBefore, _windowRefreshes);
    }

    // A running countdown never shows 0. So the 1 stays for another second, and then the countdown refreshes its window.
    [Theory]
    [InlineData("", 5.5, false)]
    [InlineData("", 6.5, true)]
    [InlineData("patient='yes'", 6.5, false)] // It gives the server one more second to finish.
    [InlineData("patient='yes'", 7.5, true)]
    public void A_countdown_of_five_seconds_refreshes_its_window_at_the_end(
        string settings,
        double wait,
        bool isRefreshed
    )
    {
        var label = OpenCountdown(5, settings);
        int refreshesBefore = _windowRefreshes;
        Wait(wait);
        Assert.Equal(isRefreshed, _windowRefreshes > refreshesBefore);
        Assert.Equal(isRefreshed ? "00:05" : "00:01", label.Text); // It starts again, because the value is still 5.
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

    /// <summary>Opens a timer with a picture for each digit, from "d0" to "d9".</summary>
    void OpenDigitTimer(int seconds)
    {
        const string svg = "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 8 8'/>";
        Value = seconds;
        OpenWindow(
            "<Row is='DigitTimerDataView' data='@Test.Value' digits='d' images='a b c'>"
                + string.Concat("abc".Select(name => $"<Image name='{name}' is='ImageComponent'/>"))
                + "</Row>",
            [.. Enumerable.Range(0, 10).Select(digit => ($"d{digit}.svg", svg))]
        );
    }

    IEnumerable<Image> VisibleDigits => Window.GetComponentsInChildren<Image>(includeInactive: false);

    [Fact]
    public void A_digit_timer_shows_the_seconds_as_pictures()
    {
        OpenDigitTimer(seconds: 102);
        string GetPictures() => string.Join(' ', VisibleDigits.Select(image => image.Sprite.Name));

        Wait(0.5);
        Assert.Equal("d1 d0 d2", GetPictures());
        Wait(5.2);
        Assert.Equal("d9 d7", GetPictures());
        Wait(110);
        Assert.Equal("d0", GetPictures());
    }

    [Fact]
    public void The_digits_of_a_timer_do_not_fade_when_they_change()
    {
        const int duration = 102;
        OpenDigitTimer(duration);
        Wait(0.5); // The timer itself fades in.

        const double frame = 0.05;
        const int timeAfterTheEnd = 10;
        var seenDigits = new HashSet<string>();
        for (double passed = 0; passed < duration + timeAfterTheEnd; passed += frame)
        {
            Wait(frame);
            foreach (var digit in VisibleDigits)
            {
                seenDigits.Add(digit.Sprite.Name);
                Assert.Equal(1, digit.RenderAlpha);
            }
        }
        Assert.Equal(10, seenDigits.Count);
    }

    const float CooldownTime = 2;

    readonly SpecialReactiveProperty<float> _cooldown = new(CooldownTime);
    readonly SpecialReactiveProperty<bool> _isCasting = new(true);

    void OpenSpellSlot()
    {
        Value = _cooldown;
        Flag = _isCasting;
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

    const double CooldownFlashTime = 0.3;
    const double CastFlashTime = 0.6;

    /// <summary>Waits until the cooldown has ended, and the slot begins to flash.</summary>
    void WaitForEndOfCooldown() => Wait(CooldownTime + 0.05);

    [Fact]
    public void The_flash_for_a_cast_spell_waits_for_that_of_its_cooldown()
    {
        OpenSpellSlot();
        var cooldownFlash = GetPart<SpellTimerDataView>("slot");
        var castFlash = GetPart<SpellUpdateAnimatorDataView>("slot");

        WaitForEndOfCooldown();
        _isCasting.Value = false; // The spell has been cast. This also causes a flash.
        _cooldown.Value = 9; // A new cooldown does not interrupt the flashes.
        Assert.True(cooldownFlash.IsAnimating());
        Assert.False(castFlash.IsAnimating());

        Wait(CooldownFlashTime + 0.1);
        Assert.False(cooldownFlash.IsAnimating());
        Assert.True(castFlash.IsAnimating());

        Wait(CastFlashTime + 0.1);
        Assert.False(castFlash.IsAnimating());
    }

    [Fact]
    public void A_spell_slot_ignores_new_cooldowns_until_both_flashes_have_ended()
    {
        OpenSpellSlot();
        WaitForEndOfCooldown(); // Causes the first flash.
        _isCasting.Value = false; // The spell has been cast. This causes the second one.
        _cooldown.Value = 9;
        Wait(CooldownFlashTime + CastFlashTime + 0.2);
        Assert.False(Window.FindDescendant("timer").ActiveSelf);

        // This loses nothing, because the server sends the remaining time again and again.
        _cooldown.Value = 8;
        Assert.Equal("8.0", GetPart<Label>("seconds").Text);
    }
}
