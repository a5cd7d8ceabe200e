namespace Korvo.Core;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// Reads the server's JSON beside the main thread, one text after the other, and hands the records over in the frame
/// tick. A text that cannot be read is logged, and its callback never runs.
/// </summary>
public sealed class AsyncDeserialize : ITickable, IDisposable
{
    readonly Queue<Action> _resultActions = [];
    readonly Queue<string> _exceptionsToLog = [];
    int _waiting;

    /// <summary>How many texts the worker has not begun to read.</summary>
    public int CountInQueue => Volatile.Read(ref _waiting);

    /// <summary>In characters, of all texts whose records have not come back yet.</summary>
    public long LengthInQueue { get; private set; }

    public void Convert<T>(string jsonString, Action<T> callback) => Read(jsonString, Json.Read<T>, callback);

    /// <summary>The same for the packed form of large pushes.</summary>
    public void ConvertZip<T>(string jsonString, Action<T> callback)
        where T : class => Read(jsonString, SimpleBytesModel.Unpack<T>, callback);

    /// <summary>
    /// The same for a record that takes more than one text to get at; <paramref name="parse"/> runs on the worker.
    /// </summary>
    public void Read<T>(string text, Func<string, T> parse, Action<T> callback)
    {
        int length = text?.Length ?? 0;
        LengthInQueue += length;
        Interlocked.Increment(ref _waiting);
        Lanes.Worker.Run(
            () =>
            {
                Interlocked.Decrement(ref _waiting);
                long start = Clock.Source.GetTimestamp();
                var record = parse(text) is { } found
                    ? found
                    : throw new InvalidDataException($"There is no {typeof(T).Name} in the text.");
                return (Record: record, Duration: (int)Clock.Source.GetElapsedTime(start).TotalMilliseconds);
            },
            (result, error) =>
            {
                LengthInQueue -= length;
                if (error != null)
                    _exceptionsToLog.Enqueue(error.Message);
                else
                    _resultActions.Enqueue(() =>
                    {
                        // These come several times a second.
                        if (typeof(T) != typeof(BattleUpdateModel) && typeof(T) != typeof(BattlePrivateModel))
                            VantorLog.Log(LogCategory.NETWORK, $"Parse {typeof(T).Name}: {result.Duration}");
                        callback(result.Record);
                    });
            }
        );
    }

    public void Tick()
    {
        while (_resultActions.TryDequeue(out var handOver))
            Faults.Guard(handOver, "A parsed record was not taken");
        while (_exceptionsToLog.TryDequeue(out string error))
            VantorLog.LogError(LogCategory.DESERIALIZATION, error);
    }

    /// <summary>What is still on its way is lost.</summary>
    public void Dispose()
    {
        _resultActions.Clear();
        _exceptionsToLog.Clear();
    }
}
