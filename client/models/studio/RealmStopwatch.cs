namespace Korvo.UnitAvatarMaking;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Logs how long something took, in realms that are known not to be the players' own.</summary>
public sealed class RealmStopwatch(SpecialReactiveProperty<EnvironmentType> realmType)
{
    long? _start;

    public void Restart() =>
        _start = realmType.HasValue && realmType.Value != EnvironmentType.prod ? Clock.Source.GetTimestamp() : null;

    /// <param name="format">Gets the whole milliseconds.</param>
    public void Stop(string format)
    {
        if (_start is { } start)
            VantorLog.LogDebug(
                LogCategory.HARDWARE,
                string.Format(format, (long)Clock.Source.GetElapsedTime(start).TotalMilliseconds)
            );
        _start = null;
    }
}
