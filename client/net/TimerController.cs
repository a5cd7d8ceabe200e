namespace Korvo.Net;

using System.Globalization;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Measures the difference between the device's clock and the server's, with which <see cref="Tools.TimeTools"/>
/// converts times. Also runs named timers.
/// </summary>
public sealed class TimerController(
    RemoteCommunication remoteCommunication,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
) : IInitializable, IDisposable
{
    /// <summary>
    /// In seconds; smaller changes are not reported. Most measurements differ by more, because the server sends whole
    /// seconds. This is harmless: models only convert their times again.
    /// </summary>
    const float SMALLEST_CHANGE = 0.1f;

    /// <summary>
    /// The size of a jump of the device's clock, in seconds, from which the difference to the server is measured again.
    /// </summary>
    const double MinClockJump = 5;

    readonly Dictionary<string, IDisposable> timers = [];
    readonly Dictionary<string, List<string>> timerGroups = [];

    [Unused]
    int timerIdGenerator;

    bool isLogined;
    double _lastTimeOffsetInSeconds = TimeOffsetInSeconds;

    /// <summary>
    /// The time of the last request. If two are pending, the first reply is therefore a little wrong, until the second
    /// one corrects it.
    /// </summary>
    DateTimeOffset _sendRequestTime;
    DateTimeOffset _lastGameStartTime;
    IDisposable _clockCheck;

    /// <summary>
    /// The device's time minus the server's, in seconds; 0 until it is measured. Static, so that after a restart, times
    /// are right before it is measured again.
    /// </summary>
    public static double TimeOffsetInSeconds { get; internal set; }

    public void Initialize()
    {
        gameMessenger.Subscribe<PlayerDataUpdateSignal>(MeasureOffsetOnFirstLogin);
        gameMessenger.Subscribe<ApplicationGoFocusSignal>(MeasureOffsetOnFocus);
        _lastGameStartTime = GameStartTime;
        _clockCheck = Clock.Every(1, MeasureOffsetAfterClockJump, unscaled: true);
    }

    public void Dispose()
    {
        gameMessenger.Unsubscribe<PlayerDataUpdateSignal>(MeasureOffsetOnFirstLogin);
        gameMessenger.Unsubscribe<ApplicationGoFocusSignal>(MeasureOffsetOnFocus);
        _clockCheck.Dispose();
        foreach (var timer in timers.Values)
            timer.Dispose();
        timers.Clear();
    }

    // ---- named timers ----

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

    // ---- the server's clock ----

    void MeasureOffsetOnFirstLogin(PlayerDataUpdateSignal signal)
    {
        if (isLogined)
            return;
        isLogined = true;
        GetServerTime();
    }

    void MeasureOffsetOnFocus(ApplicationGoFocusSignal signal)
    {
        if (isLogined)
            GetServerTime();
    }

    /// <summary>
    /// The time at which the game has started. This value only changes if the device's clock is changed.
    /// </summary>
    static DateTimeOffset GameStartTime => Clock.WallClock.GetUtcNow().AddSeconds(-Clock.UnscaledTime);

    void MeasureOffsetAfterClockJump()
    {
        var gameStartTime = GameStartTime;
        bool hasClockJumped = Math.Abs((gameStartTime - _lastGameStartTime).TotalSeconds) > MinClockJump;
        _lastGameStartTime = gameStartTime;
        if (hasClockJumped && isLogined)
            GetServerTime();
    }

    void GetServerTime()
    {
        _sendRequestTime = Clock.WallClock.GetUtcNow();
        remoteCommunication.InvokeEvent(RemoteEventName.time, new SimpleStringDto(), HandleServerTime);
    }

    void HandleServerTime(RemoteModel reply)
    {
        VantorLog.Log(LogCategory.REMOTE, "Time updated");
        if (reply.Error != ServerError.OK)
            return;
        try
        {
            var now = Clock.WallClock.GetUtcNow();
            var serverTime = DateTimeOffset.FromUnixTimeSeconds(int.Parse(reply.Body, CultureInfo.InvariantCulture));
            // Assumes that the server has read its clock exactly between the request and the reply.
            TimeOffsetInSeconds = (now - serverTime).TotalSeconds - (now - _sendRequestTime).TotalSeconds / 2;
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.REMOTE, "TIME EXCEPTION: " + e);
            return;
        }

        if (MathF.Abs((float)_lastTimeOffsetInSeconds - (float)TimeOffsetInSeconds) <= SMALLEST_CHANGE)
            return;

        _lastTimeOffsetInSeconds = TimeOffsetInSeconds;
        gameMessenger.RaiseEvent<ServerTimeUpdate>(null);
        uiMessenger.Raise(GameEvents.SERVER_TIME_UPDATED);
    }
}
