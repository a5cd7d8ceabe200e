/*
 * Opens the loading screen from its template in an InterfaceFixture, runs frames by hand, and
 * compares the label, the bar and the alpha with what the player should see. The constructor
 * prepares texts, styles and services and then starts the container, which each test needs before
 * it shows the template. Time passes only through the Step calls of the fixture, so the durations
 * in the tests are exact. xUnit creates a new instance for each test, so the constructor and
 * Dispose run around every one of them.
 */
namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Tasks;
using Korvo.UI;

/// <summary>The loading screen, which covers all windows.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class LoadingScreenTests : IDisposable
{
    readonly InterfaceFixture _fixture = new(SourceContent.Provider, null);

    public LoadingScreenTests()
    {
        SourceContent.LoadTexts("en");
        SourceContent.LoadStyles();
        Game.GlobalContainer.Bind<ProgressProvider>();
        // The player has not signed in yet.
        Game.GlobalContainer.BindInstance(
            new Player(
                null,
                null,
                null,
                null,
                null,
                null,
                null,
                null,
                null,
                null,
                null,
                null,
                null,
                null,
                null,
                null,
                null,
                null
            )
        );
        Game.GlobalContainer.Start();
    }

    public void Dispose()
    {
        // The faults are copied before the fixture is disposed and asserted last, so that a
        // failure here cannot skip the clean-up and spoil the next test.
        var faults = _fixture.Faults.ToList();
        _fixture.Dispose();
        Localization.Reset();
        Assert.Empty(faults);
    }

    sealed record TestProgress(float Progress, string Subtype = "") : IProgress;

    [Fact]
    public void The_loading_screen_shows_all_tips_in_the_current_language()
    {
        var label = _fixture.ShowTemplate("LoadingScreenView").FindDescendant("tip").GetComponent<Label>();
        var tips = new HashSet<string>();
        // The set drops repeated tips, so within these 500 rounds each tip has to turn up only
        // once, in any order.
        for (int i = 0; i < 500; i++)
        {
            _fixture.Step(1, seconds: 5);
            tips.Add(label.Text);
        }
        Assert.Equal(Localization.GetLocalesWithKey("loading_tip").Order(), tips.Order());

        SourceContent.LoadTexts("de");
        _fixture.GetService<GameMessenger>().RaiseEvent(new LocalizationUpdateSignal());
        // No frame runs after the signal, so the label must change while the signal is handled.
        Assert.Contains(label.Text, Localization.GetLocalesWithKey("loading_tip"));
    }

    [Fact]
    public void Each_tip_stays_for_five_seconds()
    {
        // The screen opens without texts, which arrive three seconds later. The five seconds must
        // count from that moment: after 4 more seconds the screen is 7 seconds old, but the tip
        // only 4.
        Localization.Reset();
        var label = _fixture.ShowTemplate("LoadingScreenView").FindDescendant("tip").GetComponent<Label>();
        _fixture.Step(1, seconds: 3);
        SourceContent.LoadTexts("en");
        _fixture.GetService<GameMessenger>().RaiseEvent(new LocalizationUpdateSignal());

        label.Text = "the first tip";
        _fixture.Step(1, seconds: 4);
        Assert.Equal("the first tip", label.Text);
        _fixture.Step(1, seconds: 2);
        Assert.NotEqual("the first tip", label.Text);
    }

    [Fact]
    public void The_loading_screen_shows_a_bar_only_during_progress()
    {
        var screen = _fixture.ShowTemplate("LoadingScreenView");
        IEnumerable<float> GetBarFills()
        {
            // The frame lets the screen react to progress that was registered or removed just
            // before.
            _fixture.Step();
            return screen
                .GetComponentsInChildren<Image>()
                .Where(i => i.Name == "fill" && i.IsActiveAndEnabled)
                .Select(i => i.FillAmount);
        }

        Assert.Empty(GetBarFills());
        _fixture.GetService<ProgressProvider>().Register(ProgressType.Loading, new TestProgress(0.437f));
        Assert.Equal([0.44f], GetBarFills()); // In whole per cent.
        _fixture.GetService<ProgressProvider>().UnregisterAllByType(ProgressType.Loading);
        Assert.Empty(GetBarFills());
    }

    [Fact]
    public void The_last_Show_or_Hide_call_wins_and_every_callback_runs()
    {
        var screen = _fixture.ShowTemplate("LoadingScreenView").GetComponent<LoadingWindow>();
        var answers = new List<string>();
        string GetStateLater()
        {
            _fixture.Step(90);
            return $"{(screen.Object.ActiveSelf ? "open" : "closed")}, alpha {screen.GetComponent<CanvasGroup>().Alpha}";
        }

        screen.HideWindow(duration: 1, () => answers.Add("hidden"));
        _fixture.Step(10);
        // This interrupts the hiding. With a duration of 0, "shown" is recorded within the call,
        // while "hidden" still has to follow later, although the screen stays open.
        screen.ShowWindow(duration: 0, () => answers.Add("shown"));
        Assert.Equal(["shown"], answers);
        Assert.Equal("open, alpha 1", GetStateLater());
        Assert.Equal(["shown", "hidden"], answers);

        // The inner call is made last, from the callback of the outer one, so the screen must end
        // up open.
        screen.HideWindow(duration: 0, () => screen.ShowWindow(duration: 0.5f, onComplete: null));
        Assert.Equal("open, alpha 1", GetStateLater());
        screen.HideWindow(duration: 0.5f, onComplete: null);
        Assert.Equal("closed, alpha 0", GetStateLater());
    }
}
