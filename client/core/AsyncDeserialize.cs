namespace Korvo.Core;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// Parses the server's JSON on the worker thread, and calls the callbacks on the main thread, in order. An invalid text
/// is logged, and its callback is not called.
/// </summary>
public sealed class AsyncDeserialize : ITickable, IDisposable
{
    readonly Queue<Action> _resultActions = [];
    readonly Queue<string> _exceptionsToLog = [];
    int _waitingCount;

    /// <summary>The number of texts that the worker has not started to parse.</summary>
    public int CountInQueue => Volatile.Read(ref _waitingCount);

    /// <summary>The total length of all texts whose results have not returned yet, in characters.</summary>
    public long LengthInQueue { get; private set; }

    public void Convert<T>(string jsonString, Action<T> callback) =>
        ParseInBackground(jsonString, Json.Read<T>, callback);

    /// <summary>Parses the compressed format of large messages on the worker thread.</summary>
    public void ConvertZip<T>(string jsonString, Action<T> callback)
        where T : class => ParseInBackground(jsonString, SimpleBytesModel.Unpack<T>, callback);

    /// <summary>Parses a text with a custom parser, which runs on the worker thread.</summary>
    public void ParseInBackground<T>(string text, Func<string, T> parse, Action<T> callback)
    {
        int length = text?.Length ?? 0;
        LengthInQueue += length;
        // The worker thread changes this number, too.
        Interlocked.Increment(ref _waitingCount);

        AsyncServices.Worker.Enqueue(
            work: () =>
            {
                Interlocked.Decrement(ref _waitingCount);
                long start = Clock.WallClock.GetTimestamp();
                var record = parse(text);
                if (record == null)
                    throw new InvalidDataException($"There is no {typeof(T).Name} in the text.");
                return (Record: record, Duration: (int)Clock.WallClock.GetElapsedTime(start).TotalMilliseconds);
            },
            onCompleted: (result, error) =>
            {
                // Runs on the main thread again. Until the next tick, Dispose can still discard the result.
                LengthInQueue -= length;
                if (error != null)
                    _exceptionsToLog.Enqueue(error.Message);
                else
                    _resultActions.Enqueue(() =>
                    {
                        // Not logged for battle updates, because there are several per second.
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
            Faults.RunSafely(handOver, "A callback for a parsed record failed");
        while (_exceptionsToLog.TryDequeue(out string error))
            VantorLog.LogError(LogCategory.DESERIALIZATION, error);
    }

    /// <summary>Discards all results that were not delivered yet.</summary>
    public void Dispose()
    {
        _resultActions.Clear();
        _exceptionsToLog.Clear();
    }
}
