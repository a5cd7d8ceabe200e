/*
 * Checks how the logging front end gives records their category, type and command, filters them
 * and hands them to its sinks. A recording sink is registered for each test and keeps a record as
 * "CATEGORY TYPE command|text". Filters and sinks are static state of VantorLog, so every test
 * ends with a reset.
 */
namespace Korvo.Tests.Logging;

using Korvo.Logging;

public class VantorLogTests : IDisposable
{
    readonly LogRecorder _log = LogRecorder.StartRecording();

    /// <summary>
    /// Without this, the filters set by one test would also drop the records of the next.
    /// </summary>
    public void Dispose() => VantorLog.Reset();

    [Fact]
    public void Every_log_method_reaches_the_sinks_with_its_type()
    {
        VantorLog.Log(LogCategory.UI, "plain");
        VantorLog.Log(LogCategory.UI, LogParameters.AddLogCommandStatic("Click"), "a", "b");
        VantorLog.LogError(LogCategory.REMOTE, "broken");
        // The tag is there for filtering and does not appear in the record.
        VantorLog.LogDebug(LogCategory.BATTLE, logTag: "some tag", message: "tagged");
        VantorLog.LogImportant(LogCategory.INIT, "look");
        VantorLog.Log(LogCategory.UI, "plain again"); // The types of the calls before do not stay.
        Assert.Equal(
            [
                "UI GENERAL |plain",
                "UI GENERAL Click|a;b;",
                "REMOTE ERROR |broken",
                "BATTLE DEBUG |tagged",
                "INIT IMPORTANT |look",
                "UI GENERAL |plain again",
            ],
            _log.Records
        );
    }

    [Fact]
    public void Category_type_and_tag_filters_drop_records()
    {
        VantorLog.DebugCategories = LogCategory.UI;
        VantorLog.DebugTypes = LogType.GENERAL;
        VantorLog.DisabledLogTags.Add("noise");
        VantorLog.Log(LogCategory.SYSTEM, "wrong category");
        VantorLog.LogError(LogCategory.UI, "wrong type");
        VantorLog.Log(LogCategory.UI, logTag: "noise", message: "disabled tag");
        // Tags are compared with regard to case, so this one passes although "noise" is disabled.
        VantorLog.Log(LogCategory.UI, logTag: "Noise", message: "other tag");
        Assert.Equal(["UI GENERAL |other tag"], _log.Records);
    }

    [Fact]
    public void Static_log_parameters_start_from_the_defaults()
    {
        // The result is dropped on purpose. Neither its command nor its AppsFlyer switch may show
        // up in the parameters created next.
        LogParameters.AddLogCommandStatic("A").ChangeSendAppsFlyer(true);
        var parameters = LogParameters.ChangeSendEngineLogStatic(false);
        Assert.Equal("", parameters.LogCommand);
        Assert.False(parameters.IsSendEngineLog);
        Assert.True(parameters.IsSendQuibrelLog);
        Assert.False(parameters.IsSendAppsFlyer);
    }

    [Fact]
    public void Sinks_are_found_by_their_exact_type()
    {
        Assert.Same(_log, VantorLog.GetLogic(typeof(LogRecorder)));
        // A sink is registered, but asking for LogLogicBase does not find it.
        Assert.False(VantorLog.IsHaveLogic(typeof(LogLogicBase)));
    }
}
