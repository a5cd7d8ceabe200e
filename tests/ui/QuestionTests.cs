namespace Korvo.Tests.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.UI;

/// <summary>Questions that the player can switch off for a while, with their real windows.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class QuestionTests : IDisposable
{
    readonly TestTime _time = new();
    readonly OffscreenUiRenderer _picture = new(1280, 720);
    readonly InterfaceFixture _fixture;
    readonly List<string> _done = [];

    public QuestionTests()
    {
        Prefs.Load();
        _fixture = new(SourceContent.Provider, _picture);
        Clock.WallClock = _time;
        SourceContent.LoadTexts("en");
        SourceContent.LoadStyles();
        Game.GlobalContainer.Bind<TimeoutsStorage>();
        Game.GlobalContainer.Bind<TimeoutedPopupsHandler>();
        Game.GlobalContainer.Bind<RewardModel>();
        var purse = new PlayerCurrencies(null, null);
        purse.AllResources.Add(new(new CurrencyTemplateDto { Id = PlayerCurrencies.HARD }) { Count = { Value = 100 } });
        Game.GlobalContainer.BindInstance(purse);
        Game.GlobalContainer.Start();
    }

    public void Dispose()
    {
        Assert.Empty(_fixture.Faults);
        _fixture.Dispose();
        _picture.Dispose();
        Clock.WallClock = TimeProvider.System;
        Localization.Reset();
    }

    TimeoutedPopupsHandler Handler => _fixture.GetService<TimeoutedPopupsHandler>();

    void AskForRubies(long price) =>
        Handler.TryShowUseRubies(price, () => _done.Add($"spent {price}"), () => _done.Add($"kept {price}"));

    /// <summary>Shows the question's window, as the navigation does in the game, and waits until it has opened.</summary>
    SceneObject OpenWindow(string view)
    {
        var window = View.Find(view)?.Object ?? _fixture.ShowTemplate(view);
        View.RequestShow(view);
        _fixture.Step(30);
        return window;
    }

    /// <summary>Opens the question's window, and clicks one of its buttons.</summary>
    void Answer(string view, bool tick, string button)
    {
        var window = OpenWindow(view);
        var again = window.FindDescendant("again").GetComponent<Toggle>();
        if (tick && again.IsActiveAndEnabled)
            again.OnPointerClick(null);
        _fixture.Step();
        _picture.Save(
            Path.Combine(SourceContent.Pictures, $"{view}{(again.IsActiveAndEnabled ? "" : " always")}.png"),
            Color.Parse("6F8F5A")
        );
        window
            .GetComponentsInChildren<Button>()
            .First(b => b.Object.GetComponentsInChildren<Label>().Any(l => l.Text == button))
            .Click();
        View.RequestHide(view);
        Assert.Empty(_done); // The answer counts only after the window has closed.
        _fixture.Step(30);
    }

    [Fact]
    public void Spending_rubies_needs_confirmation_unless_the_player_turned_it_off()
    {
        const string view = nameof(UseRubyTimeoutedPopupView);
        string[] Answers()
        {
            string[] all = [.. _done];
            _done.Clear();
            return all;
        }

        AskForRubies(49);
        Answer(view, tick: true, "Keep them");
        Assert.Equal(["kept 49"], Answers());

        // Only "Spend" turns the question off, until this time tomorrow.
        AskForRubies(49);
        Answer(view, tick: true, "Spend");
        Assert.Equal(["spent 49"], Answers());
        Assert.Equal("01/02/2030 12:00:00", Prefs.GetString("TIMEOUTS_UseRuby"));
        AskForRubies(49);
        Assert.Equal(["spent 49"], Answers());

        // From this price on, the player is always asked.
        const int Threshold = TimeoutedPopupsConst.USE_RUBY_IGNORE_TIMEOUT_THRESHOLD;
        Assert.Equal(50, Threshold);
        AskForRubies(Threshold);
        Answer(view, tick: true, "Spend");
        Assert.Equal(["spent 50"], Answers());

        _time.Advance(TimeSpan.FromHours(25));
        AskForRubies(1);
        Assert.Empty(_done);
        Assert.False(_fixture.GetService<RewardModel>().IsQueuePaused);
    }

    [Fact]
    public void A_question_asked_while_the_previous_one_closes_gets_its_own_answer()
    {
        const string view = nameof(UseRubyTimeoutedPopupView);
        AskForRubies(60);
        OpenWindow(view).GetComponent<TimeoutedPopup>().OnOkButtonClick();

        // An answer counts when the popup has closed. After three frames, it is still closing.
        View.RequestHide(view);
        _fixture.Step(3);
        Assert.False(View.Find(view).IsHidden);
        Assert.Empty(_done);

        // The next question needs the same popup, which is therefore closed at once.
        AskForRubies(70);
        Channel.Send(new PrepareShowViewMessage(view)); // As the graph does before it opens a popup.
        Assert.Equal(["spent 60"], _done);

        _done.Clear();
        Answer(view, tick: false, "Keep them");
        Assert.Equal(["kept 70"], _done);
    }

    [Fact]
    public void A_question_before_an_action_can_be_turned_off_for_two_weeks()
    {
        void AskBeforeAction(TimeoutedPopupsHandler handler) =>
            handler.TryShowTimeoutPopup("exp.text", onOk: () => _done.Add("action"), onCancel: null);

        AskBeforeAction(Handler);
        Answer(nameof(DoNotShowAgainPopupView), tick: true, "Go ahead");
        Assert.Equal(["action"], _done);
        _done.Clear();

        // Now the action runs without a question, also after a restart of the game.
        _time.Advance(TimeSpan.FromDays(13.9));
        AskBeforeAction(Handler);
        AskBeforeAction(new(_fixture.GetService<UIMessenger>(), new TimeoutsStorage()));
        Assert.Equal(["action", "action"], _done);
        _done.Clear();

        _time.Advance(TimeSpan.FromDays(0.2));
        AskBeforeAction(Handler);
        Assert.Empty(_done); // The player is asked again.
    }

    [Fact]
    public void Questions_that_were_turned_off_can_be_turned_on_again()
    {
        const TimeoutType question = TimeoutType.RefferalsShortcut;
        var timeouts = _fixture.GetService<TimeoutsStorage>();
        timeouts.Start(question, TimeoutedPopupsConst.TWO_WEEKS_TIMEOUT); // Turns it off for this time.
        Assert.False(timeouts.IsEnded(question));

        timeouts.ResetAll(); // Lets all timeouts end now.
        _time.Advance(TimeSpan.FromTicks(1));
        Assert.True(timeouts.IsEnded(question));
    }
}
