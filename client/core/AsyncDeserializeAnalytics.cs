namespace Korvo.Core;

using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;

/// <summary>Logs regularly how many texts are waiting to be parsed, also while the scene changes.</summary>
public sealed class AsyncDeserializeAnalytics : Component
{
    const double TIME_INTERVAL = 10;

    AsyncDeserialize _asyncDeserialize;
    IDisposable _interval;

    [Inject]
    void Construct(AsyncDeserialize asyncDeserialize) => _asyncDeserialize = asyncDeserialize;

    protected override void Started()
    {
        Object.KeepAcrossScenes();
        _interval = Clock.Every(
            TIME_INTERVAL,
            () => VantorLog.PrecreatedLogs.SendDeserializeQueue(_asyncDeserialize.CountInQueue),
            unscaled: true
        );
    }

    protected override void Destroyed() => _interval?.Dispose();
}
