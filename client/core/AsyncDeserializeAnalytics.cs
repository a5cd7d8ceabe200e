namespace Korvo.Core;

using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;

/// <summary>
/// Logs now and then how many texts wait to be parsed. Hangs on an object of its own that outlives the scenes.
/// </summary>
public sealed class AsyncDeserializeAnalytics : Component
{
    const double TIME_INTERVAL = 10;

    AsyncDeserialize _asyncDeserialize;
    IDisposable _interval;

    [Inject]
    void Construct(AsyncDeserialize asyncDeserialize) => _asyncDeserialize = asyncDeserialize;

    protected override void Started()
    {
        Object.KeepThroughScenes();
        _interval = Clock.Every(
            TIME_INTERVAL,
            () => VantorLog.PrecreatedLogs.SendDeserializeQueue(_asyncDeserialize.CountInQueue)
        );
    }

    protected override void Destroyed() => _interval?.Dispose();
}
