/*
 * Raises events through the extension methods on the precreated logs, or calls the service
 * controllers directly, and compares the text lines that a recorder of the outside services
 * collected with literal expectations. The constructor registers the attribution sink and a
 * balance lookup with fixed numbers. Tests that call _services.Start() see their events arrive at
 * once; others leave a service unready, decline statistics or replace a service to check queues,
 * consent and failures. Clock, event file, sinks and scenes are static state shared by the tests,
 * so Dispose sets them back after each one.
 */
namespace Korvo.Tests.Logging;

using System.Globalization;
using System.Reflection;
using System.Text.Json.Nodes;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// The events that the client sends to external services. Existing statistics depend on the order of their values.
/// </summary>
public class AnalyticsEventTests : IDisposable
{
    /// <summary>
    /// Field initializers run in this order and before the constructor body, so recording has begun
    /// before the service recorder exists and before the attribution sink is added.
    /// </summary>
    readonly LogRecorder _log = LogRecorder.StartRecording();
    readonly ServiceRecorder _services = new();
    /// <summary>
    /// The events are static extension methods of LogExtension on this type, which SendEveryEvent
    /// uses to find them. The property is read anew on each use, so no instance is kept across a
    /// reset.
    /// </summary>
    static PrecreatedLogs Events => VantorLog.PrecreatedLogs;

    // The player's power and level, which the game adds to most events.
    const int Power = 10;
    /// <summary>
    /// The three numbers differ, so a test fails if two of these values change places.
    /// </summary>
    const int UserPower = 11;
    const int Level = 12;

    public AnalyticsEventTests()
    {
        // The test with the muted service looks this sink up by its type, so it must be registered
        // before any test runs.
        VantorLog.AddLogLogic(new LogLogicAppsFlyer());
        // The helper is created only for its effect: from then on, events take their balances from
        // this callback. It answers each requested key with one pair, in the order of the keys.
        _ = new Dev2DevHelper(keys => new(keys.Select(key => KeyValuePair.Create(key, GetBalance(key)))));

        // An unknown key yields 0 instead of an exception, so an event may ask for a balance that
        // no test cares about.
        static long GetBalance(string key) =>
            key switch
            {
                "power" => Power,
                "user_pwr" => UserPower,
                "level" => Level,
                _ => 0,
            };
    }

    /// <summary>
    /// Init alone does not make the service ready. Until a test calls _services.OnReady(),
    /// analytics events wait in the queue.
    /// </summary>
    static void StartAnalytics(string userId, string accountId = "") =>
        new Dev2DevController().Init("1.0 (1)", userId, accountId, level: 3, appsflyerId: "", isTester: false);

    /// <summary>
    /// The test framework calls this after each test, also after a failed one, so a replaced clock
    /// or an added sink does not leak into the next test.
    /// </summary>
    public void Dispose()
    {
        Clock.WallClock = TimeProvider.System;
        // ReadAndDelete does this too, but a test that fails earlier does not get there and would
        // leave the recorder writing to its file.
        EventRecorder.File = null;
        _services.Dispose();
        VantorLog.Reset();
        Scenes.Reset();
    }

    [Fact]
    public void Event_values_keep_their_order_and_types()
    {
        _services.Start();
        // The price is above the largest int, 2,147,483,647, so a conversion to 32 bits would
        // show. The empty catalyst is reported as "none", and the master level comes before it in
        // the event although the parameters have the opposite order.
        Events.SendBoostMerge(
            mergeId: "merge",
            isSuccess: true,
            catalystTemplateId: "",
            masterLevel: 3,
            price: 5_000_000_000,
            currency: "hard",
            remainTimePerc: 0.5f,
            remainTime: 60
        );
        // Only the analytics service keeps the types. The others get texts.
        const string common = "\"merge_id\":\"merge\",\"is_success\":";
        // The list also fixes the order of the services: analytics, attribution, crash reports.
        // Each service gets the level as the last value, although the caller does not pass it.
        Assert.Equal(
            [
                "analytics boost_merge {"
                    + common
                    + "true,\"master_level\":3,\"catalyst\":\"none\",\"price\":5000000000,\"currency_name\":\"hard\",\"remaining_time_perc\":0.5,"
                    + $"\"remaining_time\":60,\"level\":{Level}}}",
                "attribution boost_merge {"
                    + common
                    + "\"True\",\"master_level\":\"3\",\"catalyst\":\"none\",\"price\":\"5000000000\",\"currency_name\":\"hard\","
                    + $"\"remaining_time_perc\":\"0.5\",\"remaining_time\":\"60\",\"level\":\"{Level}\"}}",
                "crash boost_merge {"
                    + common
                    + "\"True\",\"master_level\":\"3\",\"catalyst\":\"none\",\"price\":\"5000000000\",\"currency_name\":\"hard\","
                    + $"\"remaining_time_perc\":\"0.5\",\"remaining_time\":\"60\",\"level\":\"{Level}\"}}",
            ],
            _services.Calls
        );
        // The log gets one record for the event, however many services received it. Names and
        // values alternate there, each followed by a semicolon.
        Assert.Equal(
            [
                "PAYMENT GENERAL boost_merge|merge_id;merge;is_success;True;master_level;3;catalyst;none;price;5000000000;currency_name;hard;"
                    + $"remaining_time_perc;0.5;remaining_time;60;level;{Level};",
            ],
            _log.Records
        );
    }

    /// <summary>
    /// Here the level comes before the event's own value, whereas the boost merge event ends with
    /// it. The complete list also shows that crash reports get no copy.
    /// </summary>
    [Fact]
    public void The_player_level_is_the_first_value_of_a_tutorial_event()
    {
        _services.Start();
        Events.CraftTutorEvent("start");
        Assert.Equal(
            [
                $$"""analytics craft_tutor {"level":{{Level}},"event":"start"}""",
                $$"""attribution craft_tutor {"level":"{{Level}}","event":"start"}""",
            ],
            _services.Calls
        );
    }

    [Fact]
    public void A_minigame_event_always_contains_the_level_of_the_player()
    {
        _services.Start();
        // The event data carries 13 while the balance is 12. The expected 12 shows that the level
        // is taken from the balance and the one in the data is ignored.
        const int otherLevel = Level + 1;
        Events.SendMinigameCraft(new(otherLevel, MinigameStateEventData.EventLeave, "sword", "won"));
        Assert.Equal(
            [
                $$"""analytics minigame_craft {"level":{{Level}},"event_type":"leave","result":"won","item":"sword"}""",
                $$"""crash minigame_craft {"level":"{{Level}}","event_type":"leave","result":"won","item":"sword"}""",
            ],
            _services.Calls
        );
    }

    [Fact]
    public void A_tower_event_contains_the_result_the_heroes_and_the_players_power_and_level()
    {
        _services.Start();
        // The entries of the dictionary are appended unchanged behind the fixed values, so
        // "knight;" keeps its semicolon.
        Events.SendTowerComplete(level: 2, win: true, new Dictionary<string, string> { ["hero_id"] = "knight;" });
        Assert.Equal(
            [
                $$"""analytics tower {"tower_level":2,"win":true,"power":{{Power}},"user_pwr":{{UserPower}},"level":{{Level}},"hero_id":"knight;"}""",
            ],
            _services.Calls
        );
    }

    [Fact]
    public void A_duel_event_contains_the_result_and_the_players_power_and_level()
    {
        _services.Start();
        SendDuel();
        Assert.Equal([$"analytics pvp {CreateDuelValues().ToJsonString()}"], _services.Calls);
    }

    [Fact]
    public void A_duel_event_ends_with_the_hero_powers_and_their_sum()
    {
        _services.Start();
        SendDuel(heroes: new() { ["hero_power"] = "120;95;" });
        // A JSON object keeps its properties in the order of insertion. The assignments below
        // therefore append behind the level, and comparing the texts checks the order as well as
        // the values.
        var expected = CreateDuelValues();
        expected["hero_power"] = "120;95;";
        // The text "120;95;" is split at its semicolons and gives 215. The separator at its end
        // does not prevent the sum.
        expected["fighters_pwr"] = 120 + 95;
        Assert.Equal([$"analytics pvp {expected.ToJsonString()}"], _services.Calls);
    }

    [Fact]
    public void A_duel_event_has_no_sum_if_a_hero_power_is_not_a_number()
    {
        _services.Start();
        // One part that is not a number drops the whole sum. A partial sum of 120 would be
        // misleading, so fighters_pwr is missing while the text itself is still sent.
        SendDuel(heroes: new() { ["hero_power"] = "120;strong;" });
        var expected = CreateDuelValues();
        expected["hero_power"] = "120;strong;";
        Assert.Equal([$"analytics pvp {expected.ToJsonString()}"], _services.Calls);
    }

    /// <summary>
    /// Without heroes, the event ends with the level and has neither hero_power nor fighters_pwr.
    /// The fixed arguments must match the values in CreateDuelValues.
    /// </summary>
    static void SendDuel(Dictionary<string, string> heroes = null)
    {
        const int noOpponent = -1; // Is reported as 0.
        Events.SendPVPComplete(
            elo: 5,
            seasonId: "season",
            tierId: "league",
            win: false,
            heroes,
            searchTime: 1.5f,
            opponentId: noOpponent
        );
    }

    /// <summary>Returns what <see cref="SendDuel"/> reports without heroes.</summary>
    static JsonNode CreateDuelValues() =>
        JsonNode.Parse(
            $$"""
            {
                "elo": 5,
                "seasonId": "season",
                "leagueId": "league",
                "win": false,
                "search_time": 1.5,
                "new_opponent_id": 0,
                "power": {{Power}},
                "user_pwr": {{UserPower}},
                "level": {{Level}}
            }
            """
        );

    [Fact]
    public void Prices_use_a_decimal_point_in_every_culture_and_receipts_are_not_sent()
    {
        // A text that occurs nowhere else, so that the search at the end cannot match by accident.
        const string receipt = "RECEIPT-1";
        _services.Start();
        var culture = CultureInfo.CurrentCulture;
        try
        {
            // German writes 4.99 as "4,99", so a price formatted with the current culture would
            // show up in the revenue.
            CultureInfo.CurrentCulture = new("de-DE");
            Events.SendRealCurrencyPayment("order", receipt, price: 4.99, priceDecimal: 4.99m, "rubies", "EUR");
        }
        finally
        {
            // Restored even if the send throws, so that nothing that runs later in this context
            // formats with German rules.
            CultureInfo.CurrentCulture = culture;
        }
        // In place of the receipt, the event has the id of the order.
        Assert.Equal(
            "attribution af_purchase {\"af_revenue\":\"4.99\",\"af_currency\":\"EUR\",\"af_quantity\":\"1\",\"af_content_id\":\"rubies\","
                + "\"af_order_id\":\"order\",\"af_receipt_id\":\"order\"}",
            Assert.Single(_services.Calls, call => call.StartsWith("attribution"))
        );
        // The check above looks only at the attribution line. This one searches the calls to all
        // services and the log.
        Assert.DoesNotContain(_services.Calls.Concat(_log.Records), line => line.Contains(receipt));
    }

    [Fact]
    public void Unsupported_analytics_values_are_omitted_and_logged()
    {
        _services.Start();
        // Calls the analytics method directly because the typed events offer no way to pass a
        // decimal or null as an arbitrary value.
        LogExtension.SendDev2DevCustomEvent(
            "odd",
            new()
            {
                ["price"] = 4.99m,
                ["name"] = null,
                ["count"] = 1,
            }
        );
        Assert.Equal(["analytics odd {\"count\":1}"], _services.Calls);
        // Each omitted value adds one record, in the order of the dictionary: price first, then
        // name. The decimal is reported by the name of its type; null has no type and gets a fixed
        // text instead.
        Assert.Equal(2, _log.Records.Count(line => line.StartsWith("SYSTEM ERROR")));
        Assert.EndsWith("System.Decimal", _log.Records[0]);
        Assert.EndsWith("{UNKNOWN TYPE}", _log.Records[1]);
    }

    [Fact]
    public void Events_are_queued_until_their_service_is_ready()
    {
        var analytics = new Dev2DevController();
        // The login reaches crash reports at once, but its attribution event waits until that
        // service starts, which is why af_login appears only in the second list.
        Events.SendLogin();
        Events.SendTutorialState(-1);
        analytics.Init("1.0 (1)", "7", "account", 3, "device", false);
        Dev2DevController.SendCurrencyAccrual(5, "hard", "gift");
        // An amount of 0 is dropped and not queued, so only the income of 5 appears later.
        Dev2DevController.SendCurrencyAccrual(0, "hard", "nothing");
        Assert.Equal(
            ["crash login {}", "social fb_mobile_tutorial_start", "analytics start 1.0 (1) 7 3"],
            _services.Calls
        );

        _services.Calls.Clear();
        // Readiness first sends the card values given to Init and then the waiting calls in the
        // order in which they were made.
        _services.OnReady();
        new AppsFlyerController().Init("7", "token");
        // A second start, even from a new controller, is ignored: the user and the start appear
        // once in the list.
        new AppsFlyerController().Init("7", "token");
        Events.SendUserTutorialCompleteEvent("last");
        Assert.Equal(
            [
                "analytics card ad_tracker_id device",
                "analytics card account_id account",
                "analytics tutorial -1",
                "analytics income 5 hard gift",
                "attribution user 7",
                "attribution start",
                "attribution af_login",
                "analytics user_tutorial_complete_event {\"tutorial_id\":\"last\"}",
            ],
            _services.Calls
        );

        // After a restart, there may be another player, but the start is not reported again.
        _services.Calls.Clear();
        // The same player with level 4 instead of 3 reports nothing. The new controller on the
        // next line then brings player 8, which sends the current level 1 and changes the user ID.
        analytics.Init("1.0 (1)", "7", "account", 4, "device", false);
        new Dev2DevController().Init("1.0 (1)", "8", "other", 1, "device", false);
        Assert.Equal(["analytics current level 1"], _services.Calls);
        Assert.Equal("8", _services.UserId);
    }

    [Fact]
    public void The_queue_of_pending_events_is_limited()
    {
        // Makes 100 calls more than the queue holds. The expected numbers start at 0, so the
        // oldest calls are kept and the surplus newer ones are dropped.
        for (int i = 0; i < PendingCalls.MaxCalls + 100; i++)
            Dev2DevController.SendTutorial(i);
        // The tracker and account IDs are empty here, so no card lines precede the tutorial lines
        // once the service is ready.
        StartAnalytics(userId: "7");
        _services.Calls.Clear();
        _services.OnReady();
        Assert.Equal(
            Enumerable.Range(0, PendingCalls.MaxCalls).Select(i => $"analytics tutorial {i}"),
            _services.Calls
        );
    }

    [Fact]
    public void Nothing_is_sent_if_the_player_declines_statistics()
    {
        Events.SendTutorialState(1); // Waits until the service is ready.
        StartAnalytics(userId: "7");
        _services.Calls.Clear();
        // Consent ends between the start and the readiness of the service, so the waiting tutorial
        // event must be discarded instead of sent.
        OutsideServices.IsStatisticsAllowed = false;
        _services.OnReady();
        Assert.Empty(_services.Calls);

        // From now on, no service starts, learns of another player or gets an event.
        StartAnalytics(userId: "8", accountId: "other");
        new AppsFlyerController().Init("8", "token");
        // GetTempFileName also creates the file, so reading it works even though nothing is
        // written to it.
        string file = Path.GetTempFileName();
        EventRecorder.File = file;
        SendEveryEvent();
        Assert.Empty(_services.Calls);
        Assert.Empty(ReadAndDelete(file));
    }

    [Fact]
    public void Events_are_sent_without_errors_and_recorded_in_the_event_file()
    {
        _services.Start();
        string file = Path.GetTempFileName();
        EventRecorder.File = file;
        var consoleLines = new List<string>();
        void OnLogged(string line, string stackTrace, LogType type) => consoleLines.Add(line);

        // The handler listens only while the events are sent. The event is static and would
        // otherwise keep the handler after the test.
        EngineConsole.Logged += OnLogged;
        SendEveryEvent();
        EngineConsole.Logged -= OnLogged;

        Assert.Empty(consoleLines); // Only errors would appear, such as "Incorrect datas" for a missing value.
        Assert.DoesNotContain(_log.Records, line => line.StartsWith("SYSTEM ERROR"));
        // The first word of each line names the service. Sorting the names below makes the check
        // independent of which service was called first.
        var services = _services.Calls.Select(line => line.Split(' ')[0]).Distinct();
        Assert.Equal(["analytics", "attribution", "crash", "social"], services.Order());
        // After the service, a line needs a name that begins with a letter, digit or underscore.
        // The pattern has no end anchor, so whatever follows, such as a JSON object, is not
        // checked.
        Assert.All(
            _services.Calls,
            line => Assert.Matches("^(attribution|analytics|crash|social) [a-zA-Z_0-9]+", line)
        );
        Assert.Equal(_services.Calls.Count, ReadAndDelete(file).Length); // The event file has a line for each.
    }

    [Fact]
    public void The_event_file_also_records_events_of_muted_services()
    {
        Clock.WallClock = new TestTime(); // It starts at noon.
        string file = Path.GetTempFileName();
        EventRecorder.File = file;
        // The attribution service is muted and no service has been started, yet the file gets all
        // three lines. Recording thus depends on neither condition.
        VantorLog.GetLogic(typeof(LogLogicAppsFlyer)).ChangeMute(true);
        Events.SendLevelUp(5, 120);
        Assert.Equal(
            [
                "12:00:00.000 attribution: af_level_achieved {\"af_level\":\"5\",\"af_power\":\"120\"}",
                "12:00:00.000 analytics: level up 5",
                "12:00:00.000 crash reports: level_achieved {\"af_level\":\"5\",\"af_power\":\"120\"}",
            ],
            ReadAndDelete(file)
        );
    }

    [Fact]
    public void The_social_network_is_notified_of_each_start_of_the_game()
    {
        // Unlike the start of analytics or attribution, a repeated Init is not ignored here: each
        // call activates the app again.
        FacebookController.Init();
        FacebookController.Init();
        Assert.Equal(["social activation", "social activation"], _services.Calls);
    }

    [Fact]
    public void The_game_pauses_while_a_social_network_page_covers_it()
    {
        // Init passes the service the callback that OnShown invokes below, so it must come first.
        FacebookController.Init();
        _services.OnShown(false); // The game is hidden.
        Assert.Equal(0, Clock.TimeScale);
        _services.OnShown(true);
        Assert.Equal(1, Clock.TimeScale);
    }

    [Fact]
    public void A_failing_service_does_not_affect_the_game()
    {
        OutsideServices.CrashReports = new Broken();
        OutsideServices.SocialNetwork = new Broken();
        // Init, the event and the session key all meet a service that throws, and each call
        // swallows the exception without a record.
        FacebookController.Init();
        FacebookController.SendLogEvent("event");
        FirebaseController.SetSession("session");
        Assert.Empty(_log.Records); // These errors are ignored.

        // Unlike the calls above, a failed custom event is logged, with the message of the
        // exception at its end. The surplus name adds no record of its own.
        FirebaseController.SendCustom("event", "name", "value", "name without a value");
        Assert.Equal(["HARDWARE ERROR |Firebase has a problem: broken"], _log.Records);
    }

    [Fact]
    public void A_last_name_without_a_value_is_omitted_from_an_event()
    {
        // Names and values are read in pairs, so three texts give one pair and a leftover name.
        // The event is still sent with the complete pair.
        FirebaseController.SendCustom("event", "name", "value", "name without a value");
        Assert.Equal(["""crash event {"name":"value"}"""], _services.Calls);
        Assert.Empty(_log.Records);
    }

    /// <summary>Calls all methods that send an event, with a sample value for each parameter.</summary>
    static void SendEveryEvent()
    {
        // Finds the events by reflection: public static methods whose first parameter is
        // PrecreatedLogs. A new event is thus covered without a change here, while helpers such as
        // SendDev2DevCustomEvent, which begins with a text, are skipped.
        foreach (var send in typeof(LogExtension).GetMethods(BindingFlags.Public | BindingFlags.Static))
            if (send.GetParameters() is [var anchor, .. var rest] && anchor.ParameterType == typeof(PrecreatedLogs))
                send.Invoke(null, [Events, .. rest.Select(p => CreateSample(p.ParameterType))]);
    }

    /// <summary>
    /// Types such as string that have no parameterless constructor need an entry in the list;
    /// without one, CreateInstance throws and the test fails.
    /// </summary>
    static object CreateSample(Type type)
    {
        object[] samples =
        [
            "text",
            new[] { "a", "b" },
            new MinigameStateEventData(1, MinigameStateEventData.EventClick, "sword", ""),
            new UseTimeStoneDataStatistic
            {
                TimeStoneTemplateId = "stone",
                TargetItemTemplateId = "sword",
                TargetItemRarity = "Rare",
            },
            new Dictionary<string, string> { ["hero_id"] = "knight;" },
        ];
        // The first sample that fits wins, so the order matters for parameters of a base type or
        // interface. Value types without a sample get their default, such as 0 or false.
        return Array.Find(samples, type.IsInstanceOfType) ?? Activator.CreateInstance(type);
    }

    static string[] ReadAndDelete(string file)
    {
        // Recording stops before the file is read and deleted, so no later event writes to this
        // path.
        EventRecorder.File = null;
        string[] lines = File.ReadAllLines(file);
        File.Delete(file);
        return lines;
    }

    /// <summary>
    /// Serves as both services at once. The startup methods do nothing, so failures come only from
    /// reading a state or sending something.
    /// </summary>
    sealed class Broken : ICrashReportService, ISocialNetworkService
    {
        public bool IsCollecting => throw new InvalidOperationException("broken");
        public bool IsInitialized => throw new InvalidOperationException("broken");

        public void CheckDependencies(Action<string> onEnd) { }

        public void Start() { }

        public void SetCustomKey(string key, string value) { }

        /// <summary>
        /// Neither callback is invoked, so for the caller the initialization does not end.
        /// </summary>
        public void Init(Action onEnd, Action<bool> onShown) { }

        public void ActivateApp() { }

        public void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters) =>
            throw new InvalidOperationException("broken");

        public void SendPurchase(decimal price, string currency, IReadOnlyDictionary<string, object> parameters) =>
            throw new InvalidOperationException("broken");
    }
}
