namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

/// <summary>How a button reacts to taps.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ButtonTapTests : IDisposable
{
    readonly GameFixture _stage = new();
    readonly SceneObject _cover;
    readonly Button _button;
    readonly Label _label;
    readonly Label _clock;
    readonly SceneObject _tooltip;
    readonly SceneObject _choice;
    int _clicks;

    public ButtonTapTests()
    {
        var o = _stage.CreateUiObject("button", _stage.Canvas);
        o.AddComponent<Surface>();
        _button = o.AddComponent<Button>();
        _button.Careful = true;
        _button.Clicked += () => _clicks++;
        _label = _stage.CreateUiObject("label", o).AddComponent<Label>();
        _label.Text = "Sell 1";
        _clock = _stage.CreateUiObject("clock", o).AddComponent<Label>();
        _clock.IsClock = true;
        _tooltip = _stage.CreateUiObject("tooltip", o);
        _tooltip.AddComponent<Canvas>();
        _stage.CreateUiObject("hint", _tooltip).AddComponent<Label>().Text = "For how much";
        _tooltip.SetActive(false);
        _cover = _stage.CreateUiObject("cover", _stage.Canvas);
        _cover.AddComponent<Surface>();
        _cover.AddComponent<Button>();
        _cover.SetActive(false);
        _choice = _stage.CreateUiObject("choice", _stage.Canvas, x: 300);
        _choice.AddComponent<Surface>();
        _choice.AddComponent<Button>();
    }

    public void Dispose() => _stage.Dispose();

    void Wait(double seconds) => _stage.Step((int)(seconds * 60));

    void Happen(string what)
    {
        switch (what)
        {
            case "it says something else":
                _label.Text = "Sell all";
                break;
            case "its clock goes on":
                _clock.Text = "9s";
                break;
            case "it says the same again":
                _label.Text = "Sell 1";
                break;
            case "it is switched off and on":
                _button.Interactable = false;
                _stage.Step();
                _button.Interactable = true;
                break;
            case "it goes and comes":
                _button.Object.SetActive(false);
                _stage.Step();
                _button.Object.SetActive(true);
                break;
            case "what lay over it goes":
                _cover.SetActive(true);
                _stage.Step();
                _cover.SetActive(false);
                break;
            case "the frame takes long":
                _label.Text = "Sell all";
                _stage.Step(seconds: 2);
                break;
            case "the pointer comes":
                Device.MovePointer(Vector2.Zero);
                _stage.Step();
                break;
            case "it waits for an answer":
                _button.IsWaiting = true;
                break;
            case "he chooses elsewhere":
                _choice.GetComponent<Button>().Clicked += Renew;
                _stage.Click(_choice);
                break;
            case "his choice changes it later":
                _stage.Click(_choice);
                Wait(0.4);
                Renew();
                break;
            case "his click there changes it":
                _button.Clicked += Renew;
                _stage.Click(_button.Object);
                _clicks = 0;
                break;
            case "the answer to his click is late, and changes it":
                _stage.Click(_button.Object);
                _clicks = 0;
                _button.IsWaiting = true;
                Wait(3);
                _button.IsWaiting = false;
                Renew();
                break;
            case "its tooltip comes":
                _tooltip.SetActive(true);
                break;
            case "the answer comes":
                _button.IsWaiting = true;
                Wait(1);
                _button.IsWaiting = false;
                break;
        }
    }

    void Renew() => Happen("it says something else");

    [Theory]
    [InlineData("nothing", 0.1, true)]
    [InlineData("the pointer comes", 0, true)]
    [InlineData("it says the same again", 0.1, true)]
    [InlineData("its clock goes on", 0.1, true)]
    [InlineData("it says something else", 0.4, false)]
    [InlineData("it says something else", 0.6, true)]
    [InlineData("it is switched off and on", 0.4, false)]
    [InlineData("it goes and comes", 0.4, false)]
    [InlineData("what lay over it goes", 0.4, false)]
    [InlineData("what lay over it goes", 0.6, true)]
    [InlineData("the frame takes long", 0, false)]
    [InlineData("it waits for an answer", 5, false)]
    [InlineData("he chooses elsewhere", 0.1, true)]
    [InlineData("his choice changes it later", 0.1, true)]
    [InlineData("his click there changes it", 0.9, false)]
    [InlineData("his click there changes it", 1.3, true)]
    [InlineData("the answer to his click is late, and changes it", 0.9, false)]
    [InlineData("its tooltip comes", 0.1, true)]
    [InlineData("the answer comes", 0.4, false)]
    [InlineData("the answer comes", 0.6, true)]
    public void A_tap_is_ignored_until_the_player_had_time_to_read_the_button(
        string domainEvent,
        double before,
        bool isTaken
    )
    {
        Device.MovePointer(GameFixture.GetCenter(_button.Object));
        Wait(2);
        Happen(domainEvent);
        Wait(before);
        _stage.Click(_button.Object);
        Assert.Equal(isTaken, _clicks == 1);
    }

    /// <summary>The second click of a double click does not count.</summary>
    [Theory]
    [InlineData(0.15, 1)]
    [InlineData(0.3, 2)]
    public void A_GoesOn_button_accepts_quick_taps_but_counts_a_double_click_once(double gap, int clicks)
    {
        _button.GoesOn = true;
        _button.Clicked += () => _button.IsWaiting = true;
        Wait(2);
        for (int i = 0; i < 2; i++)
        {
            _stage.Click(_button.Object);
            _button.IsWaiting = false;
            Wait(gap);
        }
        Assert.Equal(clicks, _clicks);
    }

    /// <summary>Experienced players tap the same place again before they see what has appeared there.</summary>
    [Theory]
    [InlineData("on something else", 0.9, false)]
    [InlineData("on something else", 1.3, true)]
    [InlineData("on something else, and on what hid it for a moment", 0.6, false)]
    [InlineData("on something else, and comes back", 0.5, true)]
    [InlineData("on something else, with which it goes on", 0.6, true)]
    [InlineData("elsewhere, and is there before it", 0.6, true)]
    [InlineData("on it", 0.6, true)]
    public void A_button_that_appears_under_the_pointer_ignores_taps_at_first(
        string tapped,
        double before,
        bool isTaken
    )
    {
        _button.GoesOn = tapped.EndsWith("goes on");
        _cover.SetActive(true);
        Wait(2);
        if (tapped == "on it")
        {
            _cover.SetActive(false);
            Wait(2);
            _stage.Click(_button.Object);
            _cover.SetActive(true);
            Wait(0.2);
        }
        else
            _stage.Click(tapped.StartsWith("elsewhere") ? _choice : _cover);
        _clicks = 0;
        Device.MovePointer(GameFixture.GetCenter(_cover));
        _stage.Step();
        _cover.SetActive(false);
        if (tapped.Contains("hid it"))
        {
            var shield = _stage.CreateUiObject("shield", _stage.Canvas);
            shield.AddComponent<Surface>();
            Wait(0.5);
            _stage.Click(shield);
            shield.SetActive(false);
        }
        if (tapped.Contains("comes back"))
            Happen("the pointer comes");
        Wait(before);
        _stage.Click(_button.Object);
        Assert.Equal(isTaken, _clicks == 1);
    }

    [Fact]
    public void A_button_that_is_not_careful_accepts_every_tap()
    {
        _button.Careful = false;
        for (int i = 0; i < 5; i++)
        {
            Happen("it says something else");
            _button.IsWaiting = true;
            _stage.Click(_button.Object);
        }
        Assert.Equal(5, _clicks);
    }
}
