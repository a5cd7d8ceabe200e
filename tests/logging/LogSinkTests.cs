/*
 * Sends records through VantorLog and checks which outputs they reach: the engine console, the log
 * collector, the outside services or the developer console. The constructor registers four sinks
 * and subscribes to both consoles, after the base fixture has reset the logs and replaced the
 * network by a list of lines. Flags in the parameters of a record then select its sinks, and each
 * test compares what arrived in the lists. Because of the reset, the numbers of the collector
 * lines start at 1 in each test.
 */
namespace Korvo.Tests.Logging;

using Korvo.Engine;
using Korvo.Logging;

public class LogSinkTests : LogCollectorFixture
{
    readonly List<string> _console = [];
    readonly List<string> _developerConsole = [];
    /// <summary>
    /// Field initializers run before the base constructor, so the services have started before the
    /// fixture resets the logs.
    /// </summary>
    readonly ServiceRecorder _services = new ServiceRecorder().Start();

    public LogSinkTests()
    {
        // The base constructor has finished by now, so its reset cannot affect the sinks added
        // here.
        VantorLog.AddLogLogic(new LogLogicEngine());
        VantorLog.AddLogLogic(new LogLogicQuibrelLog());
        VantorLog.AddLogLogic(new LogLogicAppsFlyer());
        VantorLog.AddLogLogic(new LogLogicDev2Dev());
        EngineConsole.Logged += OnLogged;
        ConsoleLogLogic.OnLogReceived += _developerConsole.Add;
    }

    /// <summary>
    /// Both console events are static and would otherwise keep adding lines to the lists of a
    /// finished test. The fixture is taken down last.
    /// </summary>
    public override void Dispose()
    {
        EngineConsole.Logged -= OnLogged;
        // Two delegates for the same method of the same list are equal, so this removes the one
        // added in the constructor.
        ConsoleLogLogic.OnLogReceived -= _developerConsole.Add;
        _services.Dispose();
        Scenes.Reset();
        base.Dispose();
    }

    /// <summary>
    /// Puts the type in front, so the expectations can tell errors from ordinary lines.
    /// </summary>
    void OnLogged(string line, string stackTrace, LogType type) => _console.Add($"{type} {line}");

    [Fact]
    public void A_record_is_sent_to_the_sinks_selected_by_its_flags()
    {
        // By default, to the console and the collector.
        VantorLog.Log(LogCategory.UI, "plain");

        // Only to the collector.
        VantorLog.Log(LogCategory.UI, "quiet", LogParameters.ChangeSendEngineLogStatic(false));

        // To the console and the attribution service.
        var buy = LogParameters.AddLogCommandStatic("buy").ChangeSendQuibrelLog(false).ChangeSendAppsFlyer(true);
        // Names and values are joined to "item;sword;" for the console, while the attribution
        // service gets them as an object under the name of the command.
        VantorLog.Log(LogCategory.UI, buy, "item", "sword");

        // To the collector and the attribution service. Without a text, the collector gets the command in its place.
        var open = LogParameters.AddLogCommandStatic("open").ChangeSendEngineLog(false).ChangeSendAppsFlyer(true);
        VantorLog.Log(LogCategory.UI, "", open);

        Assert.Equal(
            [
                "GENERAL [<color=#52CC29>UI</color>]<b></b> plain",
                "GENERAL [<color=#52CC29>UI</color>]<b> buy:</b> item;sword;",
            ],
            _console
        );
        // The record "buy" skips the collector and uses up no number, so "open" is number 3 and
        // not 4.
        Assert.Equal(["1|UI|GENERAL|plain", "2|UI|GENERAL|quiet", "3|UI|open|open"], LineEnds);
        // An event without values consists of its name alone, with no empty object behind it.
        Assert.Equal(["attribution buy {\"item\":\"sword\"}", "attribution open"], _services.Calls);
    }

    [Fact]
    public void Errors_are_red_and_keep_their_command()
    {
        // The red replaces the color of the category, and the tag gets its own brackets. The last
        // fields of the collector line show neither the tag nor that this is an error.
        VantorLog.LogError(LogCategory.REMOTE, "broken", LogParameters.AddLogCommandStatic("X").AddLogTag("tag"));
        Assert.Equal(["ERROR [<color=#FF0000>REMOTE</color>][tag]<b> X:</b> broken"], _console);
        Assert.Equal(["1|REMOTE|X|broken"], LineEnds);
    }

    [Fact]
    public void An_analytics_event_keeps_the_order_of_its_values_and_is_logged()
    {
        var parameters = LogParameters.AddLogCommandStatic("go").ChangeSendDev2Dev(true);
        // The names are deliberately not in alphabetical order, so sorting would be noticed. The
        // values are passed as texts and stay texts in the analytics event.
        VantorLog.Log(LogCategory.UI, parameters, "b", "1", "a", "2");
        Assert.Equal(["analytics go {\"b\":\"1\",\"a\":\"2\"}"], _services.Calls);
        // Sending to analytics adds a second record, which confirms the event under the category
        // SYSTEM.
        Assert.Equal(["1|UI|go|b;1;a;2;", "2|SYSTEM|GENERAL|Send log go to Dev2Dev"], LineEnds);
    }

    [Fact]
    public void Incomplete_events_are_reported_on_the_console_and_only_reach_the_log_collector()
    {
        // Otherwise, the console would also show the two records themselves.
        VantorLog.GetLogic(typeof(LogLogicEngine)).ChangeMute(true);

        // Three texts leave the last name without a value. This sink then drops the whole event,
        // unlike FirebaseController.SendCustom, which omits only the last name.
        var toAttribution = LogParameters.AddLogCommandStatic("odd").ChangeSendAppsFlyer(true);
        VantorLog.Log(LogCategory.UI, toAttribution, "key 1", "value 1", "key without a value");
        // The command serves as the name of an analytics event, so a record without one cannot be
        // sent there.
        var toAnalyticsWithoutName = LogParameters.ChangeSendDev2DevStatic(true);
        VantorLog.Log(LogCategory.UI, "text", toAnalyticsWithoutName);

        // The errors appear although the console sink is muted, so they do not pass through it.
        // They are missing from the collector lines too.
        Assert.Equal(
            ["ERROR Incorrect datas in message odd", "ERROR There is need log command in Dev2Dev message! text"],
            _console
        );
        Assert.Empty(_services.Calls);
        Assert.Equal(["1|UI|odd|key 1;value 1;key without a value;", "2|UI|GENERAL|text"], LineEnds);
    }

    [Fact]
    public void Muted_sinks_receive_nothing()
    {
        // The record below is flagged for attribution and goes to the other two by default, so
        // each list would get a line without the mute. It is not flagged for analytics, so that
        // sink needs none.
        foreach (var sink in new[] { typeof(LogLogicEngine), typeof(LogLogicQuibrelLog), typeof(LogLogicAppsFlyer) })
            VantorLog.GetLogic(sink).ChangeMute(true);
        VantorLog.Log(LogCategory.UI, "x", LogParameters.AddLogCommandStatic("c").ChangeSendAppsFlyer(true));
        Assert.Empty(_console.Concat(Lines).Concat(_services.Calls));
    }

    [Fact]
    public void Diagnostic_records_contain_their_data()
    {
        // The type of the battle is written before its result, although the parameters have the
        // opposite order.
        VantorLog.PrecreatedLogs.SendBattleComplete("id", "win", "pvp");
        // The name and the level together form the command, "forge_3". There is no text, so the
        // collector repeats the command as the value.
        VantorLog.PrecreatedLogs.SendBuildUpgrade("forge", 3);
        VantorLog.PrecreatedLogs.SendDownloadError(5, 6, "DE", "Main");
        Assert.Equal(
            [
                "1|BATTLE|BattleComplete|id;pvp;win;",
                "2|PLAYER_STATE|forge_3|forge_3",
                "3|RESOURCE_SYSTEM|download_error|label;Main;size;5;time;6;county;DE;", // The collector expects "county".
            ],
            LineEnds
        );
        Assert.Equal(3, _console.Count);
    }

    [Fact]
    public void Records_about_the_startup_are_sent_to_the_collector_but_not_printed()
    {
        // The items of the list follow the name of the task as separate values.
        VantorLog.PrecreatedLogs.SendTaskStartedLog("Task", ["a", "b"]);
        VantorLog.PrecreatedLogs.SendInitError();
        var sentToCollector = LineEnds;
        Assert.Equal(["1|TASK_SYSTEM|TaskStarted|Task;a;b;", "2|INIT|InitError|InitError"], sentToCollector);
        Assert.Empty(_console);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // Muting has no effect on this console.
    public void The_developer_console_receives_records_only_while_enabled(bool isMuted)
    {
        Prefs.Load();
        // This sink is added only here, so the list of the developer console stays empty in the
        // other tests.
        VantorLog.AddLogLogic(new ConsoleLogLogic());
        VantorLog.GetLogic(typeof(ConsoleLogLogic)).ChangeMute(isMuted);
        VantorLog.Log(LogCategory.UI, "before");

        ConsoleLogLogic.ChangeLogMode(); // Enables it.
        VantorLog.Log(LogCategory.UI, "text");
        // Parameters of null are accepted. Each value is followed by a semicolon and a space here,
        // whereas the other sinks write no space.
        VantorLog.Log(LogCategory.UI, logParameters: null, "a", "b");
        // The mode is stored in the preferences, where 1 stands for enabled.
        Assert.Equal(1, Prefs.GetInt("print_logs_to_console"));

        ConsoleLogLogic.ChangeLogMode(); // Disables it.
        VantorLog.Log(LogCategory.UI, "after");
        Assert.Equal(["[UI] text", "[UI] a; b; "], _developerConsole);
    }
}
