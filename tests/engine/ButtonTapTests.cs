namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

/// <summary>How a button reacts to taps.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ButtonTapTests : IDisposable
{
    readonly GameFixture _fixture = new();
    readonly SceneObject _cover;
    readonly Button _button;
    readonly Label _label;
    readonly Label _clock;
    readonly SceneObject _tooltip;
    readonly SceneObject _choice;
    int _clicks;

    public ButtonTapTests()
    {
        var o = _fixture.CreateUiObject("button", _fixture.Canvas);
        o.AddComponent<Surface>();
        _button = o.AddComponent<Button>();
        _button.Careful = true;
        _button.Clicked += () => _clicks++;
        _label = _fixture.CreateUiObject("label", o).AddComponent<Label>();
        _label.Text = "Sell 1";
        _clock = _fixture.CreateUiObject("clock", o).AddComponent<Label>();
        _clock.IsClock = true;
        _tooltip = _fixture.CreateUiObject("tooltip", o);
        _tooltip.AddComponent<Canvas>();
        _fixture.CreateUiObject("hint", _tooltip).AddComponent<Label>().Text = "For how much";
        _tooltip.SetActive(false);
        _cover = _fixture.CreateUiObject("cover", _fixture.Canvas);
        _cover.AddComponent<Surface>();
        _cover.AddComponent<Button>();
        _cover.SetActive(false);
        _choice = _fixture.CreateUiObject("choice", _fixture.Canvas, x: 300);
        _choice.AddComponent<Surface>();
        _choice.AddComponent<Button>();
    }

    public void Dispose() => _fixture.Dispose();

    void Wait(double seconds) => _fixture.Step((int)(seconds * 60));

    /// <summary>Lets the pointer rest on the button for so long that the player has certainly read it.</summary>
    void RestPointerOnButton()
    {
        PlayerInput.MovePointer(GameFixture.GetCenter(_button.Object));
        Wait(2);
    }

    /// <summary>Taps the button, and returns whether it has accepted the tap as a click.</summary>
    bool TryTap()
    {
        int clicksBefore = _clicks;
        _fixture.Click(_button.Object);
        Assert.InRange(_clicks - clicksBefore, 0, 1);
        return _clicks > clicksBefore;
    }

    void ChangeText() => _label.Text = "Sell all";

    /// <summary>The player needs this time to read what he is about to tap.</summary>
    [Theory]
    [InlineData("its text changes", 0.4, false)]
    [InlineData("its text changes", 0.6, true)]
    [InlineData("a window over it closes", 0.4, false)]
    [InlineData("a window over it closes", 0.6, true)]
    [InlineData("it is disabled and enabled again", 0.4, false)]
    [InlineData("it is hidden and shown again", 0.4, false)]
    public void A_button_ignores_taps_for_half_a_second_after_a_change(
        string change,
        double secondsAfterChange,
        bool isAccepted
    )
    {
        RestPointerOnButton();

        switch (change)
        {
            case "its text changes":
                ChangeText();
                break;
            case "a window over it closes":
                _cover.SetActive(true);
                _fixture.Step();
                _cover.SetActive(false);
                break;
            case "it is disabled and enabled again":
                _button.Interactable = false;
                _fixture.Step();
                _button.Interactable = true;
                break;
            case "it is hidden and shown again":
                _button.Object.SetActive(false);
                _fixture.Step();
                _button.Object.SetActive(true);
                break;
            default:
                throw new ArgumentException(change);
        }
        Wait(secondsAfterChange);

        Assert.Equal(isAccepted, TryTap());
    }

    [Theory]
    [InlineData("nothing")]
    [InlineData("its text is set to the same value")]
    [InlineData("its countdown changes")]
    [InlineData("its tooltip appears")]
    public void A_button_with_nothing_new_to_read_accepts_a_tap_at_once(string change)
    {
        RestPointerOnButton();

        switch (change)
        {
            case "nothing":
                break;
            case "its text is set to the same value":
                _label.Text = "Sell 1"; // as before
                break;
            case "its countdown changes":
                _clock.Text = "9s";
                break;
            case "its tooltip appears":
                _tooltip.SetActive(true);
                break;
            default:
                throw new ArgumentException(change);
        }
        Wait(0.1); // After a new text, the button would ignore taps for half a second.

        Assert.True(TryTap());
    }

    [Fact]
    public void The_duration_of_a_slow_frame_does_not_count_as_reading_time()
    {
        RestPointerOnButton();

        ChangeText();
        _fixture.Step(seconds: 2);

        Assert.False(TryTap());
    }

    [Fact]
    public void A_button_ignores_taps_while_it_waits_for_a_reply()
    {
        RestPointerOnButton();

        _button.IsWaiting = true;
        Wait(5);

        Assert.False(TryTap());
    }

    [Theory]
    [InlineData(0.4, false)]
    [InlineData(0.6, true)]
    public void A_button_ignores_taps_for_half_a_second_after_a_reply(double secondsAfterReply, bool isAccepted)
    {
        RestPointerOnButton();
        _button.IsWaiting = true;
        Wait(1);

        _button.IsWaiting = false; // The reply arrives.
        Wait(secondsAfterReply);

        Assert.Equal(isAccepted, TryTap());
    }

    /// <summary>The player may tap again from habit, before he notices the new text.</summary>
    [Theory]
    [InlineData(0.9, false)]
    [InlineData(1.3, true)]
    public void A_button_that_a_tap_has_changed_ignores_taps_for_longer(double secondsAfterTap, bool isAccepted)
    {
        RestPointerOnButton();
        _button.Clicked += ChangeText;

        Assert.True(TryTap());
        Wait(secondsAfterTap);

        Assert.Equal(isAccepted, TryTap());
    }

    [Theory]
    [InlineData(1.1, false)]
    [InlineData(1.3, true)]
    public void A_button_changed_by_a_late_reply_ignores_taps_for_over_a_second(
        double secondsAfterReply,
        bool isAccepted
    )
    {
        RestPointerOnButton();
        Assert.True(TryTap());
        _button.IsWaiting = true;
        Wait(3);

        _button.IsWaiting = false; // The reply arrives.
        ChangeText();
        Wait(secondsAfterReply);

        Assert.Equal(isAccepted, TryTap());
    }

    /// <summary>
    /// A button that appears or changes under a resting pointer ignores taps for a moment, so that the player can read
    /// it. This one has not changed.
    /// </summary>
    [Fact]
    public void A_button_to_which_the_pointer_returns_accepts_a_tap_at_once()
    {
        RestPointerOnButton();
        MovePointerAway();

        Assert.True(TryTap()); // This moves the pointer back.
    }

    void MovePointerAway()
    {
        PlayerInput.MovePointer(Vector2.Zero);
        _fixture.Step();
    }

    [Fact]
    public void A_text_that_changes_while_the_pointer_is_elsewhere_delays_no_taps()
    {
        RestPointerOnButton(); // The player reads the old text.
        _fixture.Click(_choice); // This moves the pointer away from the button.
        Wait(0.4);

        ChangeText();
        Wait(0.1);

        Assert.True(TryTap());
    }

    [Fact]
    public void A_text_that_changes_by_a_tap_on_another_button_delays_no_taps()
    {
        RestPointerOnButton(); // The player reads the old text.
        _choice.GetComponent<Button>().Clicked += ChangeText;

        _fixture.Click(_choice);
        Wait(0.1);

        Assert.Equal("Sell all", _label.Text);
        Assert.True(TryTap());
    }

    /// <summary>
    /// Other buttons ignore taps for half a second after the reply to the last one. Here, only the second click of a
    /// double click does not count.
    /// </summary>
    [Theory]
    [InlineData(0.15, 1)]
    [InlineData(0.3, 2)]
    public void A_button_that_allows_quick_repeats_accepts_quick_taps_but_counts_a_double_click_once(
        double gap,
        int clicks
    )
    {
        _button.AllowsQuickTaps = true;
        _button.Clicked += () => _button.IsWaiting = true;

        for (int i = 0; i < 2; i++)
        {
            _fixture.Click(_button.Object);
            _button.IsWaiting = false; // The reply to the click arrives.
            Wait(gap);
        }

        Assert.Equal(clicks, _clicks);
    }

    /// <summary>Experienced players tap the same place again before they see what has appeared there.</summary>
    /// <param name="tapped">What the player has tapped just before the button appears.</param>
    /// <param name="delay">The seconds between its appearance and the next tap.</param>
    [Theory]
    [InlineData("a cover over it", 0.9, false)]
    [InlineData("a cover over it", 1.3, true)]
    [InlineData("a cover over it, then a shield over it", 0.6, false)]
    [InlineData("a cover over it, then the pointer leaves and returns", 0.5, true)]
    [InlineData("a cover over it, and the button has AllowsQuickTaps", 0.6, true)]
    [InlineData("a button elsewhere", 0.6, true)]
    [InlineData("the button itself", 0.6, true)]
    public void A_button_that_appears_under_the_pointer_ignores_taps_at_first(
        string tapped,
        double delay,
        bool isAccepted
    )
    {
        _button.AllowsQuickTaps = tapped.EndsWith("AllowsQuickTaps");
        _cover.SetActive(true);
        Wait(2);
        if (tapped == "the button itself")
        {
            _cover.SetActive(false);
            Wait(2);
            _fixture.Click(_button.Object);
            _cover.SetActive(true);
            Wait(0.2);
        }
        else
            _fixture.Click(tapped == "a button elsewhere" ? _choice : _cover);
        _clicks = 0;

        PlayerInput.MovePointer(GameFixture.GetCenter(_cover));
        _fixture.Step();
        _cover.SetActive(false);
        if (tapped.Contains("shield"))
        {
            var shield = _fixture.CreateUiObject("shield", _fixture.Canvas);
            shield.AddComponent<Surface>();
            Wait(0.5);
            _fixture.Click(shield);
            shield.SetActive(false);
        }
        if (tapped.Contains("returns"))
            MovePointerAway();
        Wait(delay);
        _fixture.Click(_button.Object);

        Assert.Equal(isAccepted ? 1 : 0, _clicks);
    }

    [Fact]
    public void A_button_that_is_not_careful_accepts_every_tap()
    {
        RestPointerOnButton();
        _button.Careful = false;

        for (int i = 0; i < 5; i++)
        {
            // A careful button would ignore a tap now, for both of these reasons.
            _label.Text = $"Tap {i}";
            _button.IsWaiting = true;

            Assert.True(TryTap());
        }
    }
}
