namespace Korvo.UnitAvatarMaking;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Logs how long something took, but not in the production realm or while the realm is unknown.</summary>
public sealed class RealmStopwatch(SpecialReactiveProperty<EnvironmentType> realmType)
{
    long? _start;

    public void Restart() =>
        _start = realmType.HasValue && realmType.Value != EnvironmentType.prod ? Clock.WallClock.GetTimestamp() : null;

    /// <param name="format">Receives the duration in whole milliseconds.</param>
    public void Stop(string format)
    {
        if (_start is { } start)
            VantorLog.LogDebug(
                LogCategory.HARDWARE,
                string.Format(format, (long)Clock.WallClock.GetElapsedTime(start).TotalMilliseconds)
            );
        _start = null;
    }
}
