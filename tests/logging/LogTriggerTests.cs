/*
 * Checks reports that arise from clicks, screen changes and starts, together with the median and
 * the version text as plain calculations. A test sets off the trigger and compares the lines in
 * the log or at the recorded services. Time moves in two independent ways: _time sets the wall
 * clock, from which durations are measured, while Run steps the frames of the game, in which
 * waiting work continues. The constructor replaces the clock and starts the services, and Dispose
 * undoes this.
 */
namespace Korvo.Tests.Logging;

using System.Text;
using System.Text.Json.Nodes;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Analytics;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.UI;

/// <summary>Reports that the client sends by itself from time to time.</summary>
public class LogTriggerTests : IDisposable
{
    readonly TestTime _time = new();
    readonly Game _game;
    readonly ServiceRecorder _services;

    public LogTriggerTests()
    {
        // The recorder is not kept here. Tests that check the log start their own, so their
        // records begin with the test.
        LogRecorder.StartRecording();
        _game = new();
        Clock.WallClock = _time;
        _services = new ServiceRecorder().Start();
    }

    public void Dispose()
    {
        _services.Dispose();
        _game.Dispose();
        Clock.WallClock = TimeProvider.System;
        VantorLog.Reset();
    }

    /// <summary>
    /// Steps whole frames of equal length: 1 second at 2 frames gives two steps of 0.5 seconds. A
    /// fraction of a frame counts as a whole one, so 1.5 frames become two.
    /// </summary>
    void Run(double seconds, int framesPerSecond)
    {
        for (int i = 0; i < seconds * framesPerSecond; i++)
            _game.Step(TimeSpan.FromSeconds(1.0 / framesPerSecond));
    }

    /// <summary>
    /// Sorted, the first samples are 30, 40, 50 and 60, so the median is the mean of 40 and 50,
    /// which is 45. Taking it removes the samples. With a single sample the result is 0 and the
    /// sample stays for later.
    /// </summary>
    [Theory]
    [InlineData(new double[] { 30, 60, 40, 50 }, 45, 0)]
    [InlineData(new double[] { 30, 60, 40 }, 40, 0)]
    [InlineData(new double[] { 30 }, 0, 1)]
    [InlineData(new double[0], 0, 0)]
    public void A_median_needs_at_least_two_samples(double[] samples, double median, int left)
    {
        var values = new Median();
        foreach (double sample in samples)
            values.Add(sample);
        Assert.Equal(median, values.TakeMedian());
        Assert.Equal(left, values.Count);
    }

    [Fact]
    public void A_click_is_logged_with_its_window_and_target()
    {
        var log = LogRecorder.StartRecording();
        // It must exist before the click. The test does not call it again, as it notices the
        // clicks by itself.
        using var clicks = new ButtonClickLog();
        var window = new SceneObject("ShopScreenView", isUi: true);
        window.AddComponent<View>();
        // The button is a child of the window, which is how the record can name the window, the
        // click event and the button.
        var button = new SceneObject("buy", window.Transform, isUi: true).AddComponent<NavButton>();
        button.ClickEvents.Add("ShowOffer");
        button.Careful = false; // Otherwise, a new button ignores taps for a moment.
        button.OnPointerClick(null);

        button.Interactable = false;
        // A disabled button adds no record, so the list below has only the first click.
        button.OnPointerClick(null);
        Assert.Equal(["UI GENERAL ButtonClick|ShopScreenView;ShowOffer;buy;"], log.Records);
    }

    [Fact]
    public void The_time_on_a_screen_is_reported_when_the_player_leaves()
    {
        var bus = new GameMessenger();
        var container = new Container();
        container.BindInstance(bus);
        container.Bind<ScreenTimeAnalytics>().WithInterfaces();
        // The service is not created by hand: starting the container makes it listen to the
        // messenger.
        container.Start();

        // No screen has been left yet, so the first signal only starts the measurement.
        bus.RaiseEvent(new ChangeScreenSignal("CITY"));
        _time.Advance(TimeSpan.FromSeconds(75.5));
        // Entering PVP ends the stay in CITY, so the report names the screen left and not the new
        // one.
        bus.RaiseEvent(new ChangeScreenSignal("PVP"));
        string[] expected = ["analytics screen_duration {\"screen_type\":\"CITY\",\"duration\":75.5}"];
        Assert.Equal(expected, _services.Calls);

        // After the end of the service, nothing more is reported.
        container.Dispose();
        // A service that still listened would now report the time on PVP.
        bus.RaiseEvent(new ChangeScreenSignal("CITY"));
        Assert.Equal(expected, _services.Calls);
    }

    /// <summary>It replaces the real service on platforms that have none.</summary>
    [Fact]
    public void The_quiet_analytics_service_is_ready_in_a_later_frame()
    {
        bool isReady = false;
        new QuietAnalyticsService().Start(
            appKey: "",
            applicationVersion: "1.0 (1)",
            userId: "7",
            level: 1,
            onReady: () => isReady = true
        );
        // The callback does not run within Start, so the caller can finish its own setup first.
        // The single frame below is enough to bring it.
        Assert.False(isReady);

        Run(seconds: 1, framesPerSecond: 1);
        Assert.True(isReady);
    }

    [Fact]
    public void The_online_services_are_started_only_once()
    {
        // This list keeps growing during the test, so the later checks see new records without
        // fetching it again.
        var log = LogRecorder.StartRecording().Records;
        // That the services have started is remembered statically, so it must be cleared for a new
        // instance to start them.
        OnlineServicesInitializer.Reset();
        var online = new OnlineServicesInitializer(new SpecialReactiveProperty<EnvironmentType>());

        online.Initialize();
        Assert.Equal(["PAYMENT GENERAL |Starting the online services"], log);
        Run(seconds: 1, framesPerSecond: 1);
        Assert.Equal("PAYMENT GENERAL |The online services have started", log[^1]);

        // The second call adds no record, not even after another frame, so the count stays at 2.
        online.Initialize();
        Run(seconds: 1, framesPerSecond: 1);
        Assert.Equal(2, log.Count);
    }

    /// <summary>
    /// The expected text is cut to 23 characters because the result is. The Linux version has 24,
    /// so its final 1 is lost. Its three dashes in a row are the spaces around SMP and
    /// PREEMPT_DYNAMIC, words without a digit.
    /// </summary>
    [Theory]
    [InlineData("Windows 10  (10.0.19045) 64bit", "10-10.0.19045-64")]
    [InlineData("Linux 6.1.0-13-amd64 #1 SMP PREEMPT_DYNAMIC 6.1.55-1 (2023-09-29)", "6.1.0-13-64-1---6.1.55-1")]
    [InlineData("", "")]
    public void The_system_version_keeps_only_digits_and_separators(string description, string version) =>
        Assert.Equal(version[..Math.Min(version.Length, 23)], AppsflyerSteamModule.FormatSystemVersion(description));

    [Fact]
    public void A_desktop_store_sends_attribution_events_over_HTTP()
    {
        Prefs.Load();
        var http = AsyncServices.Http;
        // The transport below captures the variable and not its value, so a later assignment
        // changes the following answers.
        var status = 200;
        var calls = new List<HttpCall>();
        AsyncServices.Http = new InlineHttpTransport(call =>
        {
            calls.Add(call);
            return new(status, []);
        });
        try
        {
            var module = new AppsflyerSteamModule(
                "key",
                "480",
                new SceneObject("Shop").AddComponent<AppsflyerHelper>()
            );
            // The module has not started, so this event is dropped and not queued: no request for
            // it appears in the list.
            module.LogEvent("too early", null);
            module.SetCustomerUserId("7");
            // Frames must pass after each start so that the answer is handled and counted before
            // the next one. The three starts then give two first_open requests and one session.
            for (int i = 0; i < 3; i++)
            {
                module.Start();
                Run(seconds: 1, framesPerSecond: 2);
            }
            // The ID is fixed once the module has started, so the event below still carries "7".
            module.SetCustomerUserId("8");
            // The service now refuses requests. The event is still recorded as a call, but the
            // refusal does not disturb the module, and the counter stays at 3.
            status = 400;
            module.LogEvent("buy", new() { ["item"] = "sword" });
            Run(seconds: 1, framesPerSecond: 2);
            // Without consent, no request is made at all, so the list ends with the event "buy".
            OutsideServices.IsStatisticsAllowed = false;
            module.LogEvent("secret", null);
            Run(seconds: 1, framesPerSecond: 2);

            // An installation counts as new until the service has accepted two starts.
            Assert.Equal(
                ["first_open", "first_open", "session", "inapp"],
                calls.Select(call => call.Url.Split('/')[3])
            );
            Assert.EndsWith("/app/steam/480", calls[0].Url);
            Assert.Equal(3, Prefs.GetInt("af_counter"));

            string text = Encoding.UTF8.GetString(calls[3].Body);
            var body = JsonNode.Parse(text);
            Assert.Equal("buy", (string)body["event_name"]);
            Assert.Equal("7", (string)body["customer_user_id"]);
            Assert.Equal("sword", (string)body["event_parameters"]["item"]);
            // The device ID is kept in the preferences, so the requests of one installation can be
            // matched.
            Assert.Equal(Prefs.GetString("af_device_id"), (string)body["device_ids"][0]["value"]);
            // Missing values are left out of the body instead of being written as null.
            Assert.DoesNotContain("null", text);
            // The header holds 64 lowercase hexadecimal digits, the length of a 256-bit hash, and
            // not the plain key.
            Assert.Matches("^[0-9a-f]{64}$", calls[3].Headers.Find(header => header.Name == "Authorization").Value);
        }
        finally
        {
            // The transport is static, and the checks above are inside the try block, so it is
            // restored even if one of them fails.
            AsyncServices.Http = http;
        }
    }
}
