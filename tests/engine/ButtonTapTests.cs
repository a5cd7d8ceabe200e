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

    void Apply(string change)
    {
        switch (change)
        {
            case "its text changes":
                _label.Text = "Sell all";
                break;
            case "its countdown changes":
                _clock.Text = "9s";
                break;
            case "its text is set to the same value":
                _label.Text = "Sell 1";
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
            case "a window over it closes":
                _cover.SetActive(true);
                _fixture.Step();
                _cover.SetActive(false);
                break;
            case "its text changes in a slow frame":
                _label.Text = "Sell all";
                _fixture.Step(seconds: 2);
                break;
            case "the pointer arrives":
                Device.MovePointer(Vector2.Zero);
                _fixture.Step();
                break;
            case "it waits for a reply":
                _button.IsWaiting = true;
                break;
            case "a tap on another button changes its text":
                _choice.GetComponent<Button>().Clicked += ChangeText;
                _fixture.Click(_choice);
                break;
            case "a tap on another button changes its text later":
                _fixture.Click(_choice);
                Wait(0.4);
                ChangeText();
                break;
            case "a tap on it changes its text":
                _button.Clicked += ChangeText;
                _fixture.Click(_button.Object);
                _clicks = 0;
                break;
            case "a late reply to a tap on it changes its text":
                _fixture.Click(_button.Object);
                _clicks = 0;
                _button.IsWaiting = true;
                Wait(3);
                _button.IsWaiting = false;
                ChangeText();
                break;
            case "its tooltip appears":
                _tooltip.SetActive(true);
                break;
            case "the reply arrives":
                _button.IsWaiting = true;
                Wait(1);
                _button.IsWaiting = false;
                break;
        }
    }

    void ChangeText() => Apply("its text changes");

    /// <param name="change">What happens to the button first, see <see cref="Apply"/>.</param>
    /// <param name="delay">The seconds between the change and the tap.</param>
    [Theory]
    [InlineData("nothing", 0.1, true)]
    [InlineData("the pointer arrives", 0, true)]
    [InlineData("its text is set to the same value", 0.1, true)]
    [InlineData("its countdown changes", 0.1, true)]
    [InlineData("its text changes", 0.4, false)]
    [InlineData("its text changes", 0.6, true)]
    [InlineData("it is disabled and enabled again", 0.4, false)]
    [InlineData("it is hidden and shown again", 0.4, false)]
    [InlineData("a window over it closes", 0.4, false)]
    [InlineData("a window over it closes", 0.6, true)]
    [InlineData("its text changes in a slow frame", 0, false)] // the player only sees the new text after that frame
    [InlineData("it waits for a reply", 5, false)]
    // A button to which the player moves the pointer accepts taps at once.
    [InlineData("a tap on another button changes its text", 0.1, true)]
    [InlineData("a tap on another button changes its text later", 0.1, true)]
    [InlineData("a tap on it changes its text", 0.9, false)] // longer, because the next tap may come from habit
    [InlineData("a tap on it changes its text", 1.3, true)]
    [InlineData("a late reply to a tap on it changes its text", 0.9, false)]
    [InlineData("its tooltip appears", 0.1, true)]
    [InlineData("the reply arrives", 0.4, false)]
    [InlineData("the reply arrives", 0.6, true)]
    public void A_tap_is_ignored_until_the_player_had_time_to_read_the_button(
        string change,
        double delay,
        bool isAccepted
    )
    {
        Device.MovePointer(GameFixture.GetCenter(_button.Object));
        Wait(2);

        Apply(change);
        Wait(delay);
        _fixture.Click(_button.Object);

        Assert.Equal(isAccepted, _clicks == 1);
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

        Device.MovePointer(GameFixture.GetCenter(_cover));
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
            Apply("the pointer arrives");
        Wait(delay);
        _fixture.Click(_button.Object);

        Assert.Equal(isAccepted, _clicks == 1);
    }

    [Fact]
    public void A_button_that_is_not_careful_accepts_every_tap()
    {
        _button.Careful = false;
        for (int i = 0; i < 5; i++)
        {
            // A careful button would ignore a tap now, for both of these reasons.
            Apply("its text changes");
            _button.IsWaiting = true;
            _fixture.Click(_button.Object);
        }
        Assert.Equal(5, _clicks);
    }
}
