/*
 * Checks that AsyncDeserialize delivers parsed texts in the order in which they were queued. The
 * constructor replaces the global worker with an InlineWorkQueue, so a test decides when parsing
 * happens, and Dispose puts the previous worker back. Tests queue texts with Convert or
 * ConvertZip, then call StepFrame, which parses and delivers them. OnParsed collects the delivered
 * names in _names, while _log holds the durations and errors.
 */
namespace Korvo.Tests.Core;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Protocol;

public class AsyncDeserializeTests : IDisposable
{
    sealed class Thing
    {
        public string Name;
    }

    /// <summary>
    /// Field initializers run before the constructor body, so this still reads the worker that
    /// Dispose has to restore.
    /// </summary>
    readonly IWorkQueue _before = AsyncServices.Worker;
    readonly LogRecorder _log = LogRecorder.StartRecording();
    readonly AsyncDeserialize _parser = new();
    readonly List<string> _names = [];

    public AsyncDeserializeTests() => AsyncServices.Worker = new InlineWorkQueue();

    public void Dispose() => AsyncServices.Worker = _before;

    void OnParsed(Thing thing) => _names.Add(thing.Name);

    void StepFrame()
    {
        // Parsing comes first, because Tick can only deliver what has been parsed. In the opposite
        // order, the results would wait for another frame.
        AsyncServices.Worker.RunCallbacks();
        _parser.Tick();
    }

    [Fact]
    public void Texts_are_parsed_in_order()
    {
        _parser.Convert<Thing>("""{"Name":"first"}""", OnParsed);
        _parser.ConvertZip<Thing>(Json.Write(SimpleBytesModel.Pack(new Thing { Name = "packed" })), OnParsed);
        _parser.Convert<Thing>("""{"Name":"last"}""", OnParsed);
        Assert.Equal(3, _parser.CountInQueue);
        Assert.Empty(_names);

        StepFrame();
        Assert.Equal(["first", "packed", "last"], _names);
        Assert.Equal(0, _parser.CountInQueue);

        // The log says how long each text took.
        Assert.Equal(3, _log.Records.Count);
        Assert.All(_log.Records, AssertIsDuration);
    }

    static void AssertIsDuration(string record)
    {
        Assert.StartsWith("NETWORK ", record);
        Assert.Contains("Parse Thing: ", record);
    }

    [Fact]
    public void A_callback_can_add_another_text_for_the_next_frame()
    {
        _parser.Convert<Thing>(
            """{"Name":"now"}""",
            thing =>
            {
                OnParsed(thing);
                // This runs inside Tick, after the callbacks of this frame, so the new text stays
                // in the queue.
                _parser.Convert<Thing>("""{"Name":"later"}""", OnParsed);
            }
        );

        StepFrame();
        Assert.Equal(["now"], _names);
        Assert.Equal(1, _parser.CountInQueue);

        StepFrame();
        Assert.Equal(["now", "later"], _names);
    }

    [Fact]
    public void An_invalid_text_is_logged_and_skipped()
    {
        _parser.Convert<Thing>("""{"Name":"first"}""", OnParsed);
        // The text ends where the value should be, so parsing fails. Its callback is skipped, but
        // it still leaves the queue.
        _parser.Convert<Thing>("""{"Name":""", OnParsed);
        _parser.Convert<Thing>("""{"Name":"last"}""", OnParsed);

        StepFrame();
        Assert.Equal(["first", "last"], _names);
        Assert.Equal(0, _parser.CountInQueue);

        // The error comes last, because all results are delivered before the errors are logged.
        Assert.Collection(
            _log.Records,
            AssertIsDuration,
            AssertIsDuration,
            record => Assert.StartsWith("DESERIALIZATION ERROR", record)
        );
    }

    [Fact]
    public void Dispose_discards_results_that_were_not_delivered_yet()
    {
        // Even an empty object would add an entry to _names, a null, if it were delivered.
        _parser.Convert<Thing>("{}", OnParsed);
        AsyncServices.Worker.RunCallbacks(); // Parses the text. The next tick would deliver the result.

        _parser.Dispose();
        _parser.Tick();
        Assert.Empty(_names);
    }
}
