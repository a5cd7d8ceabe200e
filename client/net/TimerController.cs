namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Runs named timers. Also measures the difference between the device's clock and the server's, with which
/// <see cref="Tools.TimeTools"/> converts times.
/// </summary>
public sealed partial class TimerController(
    RemoteCommunication remoteCommunication,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
) : IInitializable, IDisposable
{
    readonly Dictionary<string, IDisposable> timers = [];
    readonly Dictionary<string, List<string>> timerGroups = [];

    [Unused]
    int timerIdGenerator;

    public void Initialize() => StartMeasuring();

    public void Dispose()
    {
        StopMeasuring();
        foreach (var timer in timers.Values)
            timer.Dispose();
        timers.Clear();
    }

    /// <summary>
    /// Calls the callback once, after this number of seconds. Replaces a running timer with the same id.
    /// </summary>
    public void AddTimer(
        string timerId,
        int seconds,
        Action<object> callback,
        object payload = null,
        string timerGroup = null
    )
    {
        if (TimerExists(timerId))
            StopTimer(timerId);

        // Uses unscaled time, because a pause or a faster battle does not change the server's time.
        timers[timerId] = Clock.After(
            seconds,
            () =>
            {
                StopTimer(timerId);
                callback?.Invoke(payload);
            },
            unscaled: true
        );

        if (!string.IsNullOrEmpty(timerGroup))
            timerGroups.GetOrAdd(timerGroup).Add(timerId);
    }

    /// <summary>Starts a timer with a new id, and returns the id.</summary>
    [Unused]
    public string AddTimer(int seconds, Action<object> callback, object payload = null, string timerGroup = null)
    {
        string timerId = $"TimerId_{timerIdGenerator++}";
        AddTimer(timerId, seconds, callback, payload, timerGroup);
        return timerId;
    }

    public bool TimerExists(string timerId) => timers.ContainsKey(timerId);

    public void StopTimer(string timerId)
    {
        foreach (var group in timerGroups.Values)
            if (group.Remove(timerId))
                break;
        if (timers.Remove(timerId, out var timer))
            timer.Dispose();
        else
            VantorLog.Log(LogCategory.SYSTEM, "Timer already destroyed");
    }

    public void StopTimerGroup(string timerGroupId)
    {
        if (!timerGroups.TryGetValue(timerGroupId, out var group))
            return;
        foreach (string timerId in group.ToArray())
            StopTimer(timerId);
    }
}
