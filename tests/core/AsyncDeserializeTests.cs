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

    readonly IWorkQueue _before = AsyncServices.Worker;
    readonly LogRecorder _log = LogRecorder.StartRecording();
    readonly AsyncDeserialize _parser = new();
    readonly List<string> _names = [];

    public AsyncDeserializeTests() => AsyncServices.Worker = new InlineWorkQueue();

    public void Dispose() => AsyncServices.Worker = _before;

    void OnParsed(Thing thing) => _names.Add(thing.Name);

    void StepFrame()
    {
        AsyncServices.Worker.RunCallbacks();
        _parser.Tick();
    }

    [Fact]
    public void Texts_are_parsed_in_order_and_an_invalid_one_is_logged_and_skipped()
    {
        _parser.Convert<Thing>("""{"Name":"first"}""", OnParsed);
        _parser.Convert<Thing>("""{"Name":""", OnParsed);
        _parser.ConvertZip<Thing>(Json.Write(SimpleBytesModel.Pack(new Thing { Name = "packed" })), OnParsed);
        _parser.Convert<Thing>(
            """{"Name":"last"}""",
            thing =>
            {
                OnParsed(thing);
                _parser.Convert<Thing>("""{"Name":"later"}""", OnParsed);
            }
        );
        Assert.Equal(4, _parser.CountInQueue);
        Assert.Empty(_names);

        StepFrame();
        Assert.Equal(["first", "packed", "last"], _names);
        Assert.Equal(1, _parser.CountInQueue); // "later"
        // A valid text logs how long it took. The error of the invalid one comes last.
        Assert.Equal(
            ["NETWORK", "NETWORK", "NETWORK", "DESERIALIZATION"],
            _log.Records.Select(record => record.Split(' ')[0])
        );

        StepFrame();
        Assert.Equal("later", _names[^1]);
    }

    [Fact]
    public void Dispose_discards_results_that_were_not_delivered_yet()
    {
        _parser.Convert<Thing>("{}", OnParsed);
        AsyncServices.Worker.RunCallbacks(); // Parses the text. The next tick would deliver the result.

        _parser.Dispose();
        _parser.Tick();
        Assert.Empty(_names);
    }
}
