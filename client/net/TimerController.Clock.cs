namespace Korvo.Net;

using System.Globalization;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Remote;

// The difference between the device's clock and the server's.
public sealed partial class TimerController
{
    /// <summary>In seconds. After a smaller change of the difference, the running timers are not set anew.</summary>
    const float SMALLEST_CHANGE = 0.1f;

    /// <summary>
    /// The size of a jump of the device's clock, in seconds, from which the difference to the server is measured again.
    /// </summary>
    const double MinClockJump = 5;

    bool isLogined;
    double _lastTimeOffsetInSeconds = TimeOffsetInSeconds;

    /// <summary>The time of the last request. If two are pending, the second reply corrects the first one.</summary>
    DateTimeOffset _sendRequestTime;
    DateTimeOffset _knownStartTime;
    IDisposable _clockCheck;

    /// <summary>
    /// The device's time minus the server's, in seconds; 0 until it is measured. Static, so that after a restart, times
    /// are right before it is measured again.
    /// </summary>
    public static double TimeOffsetInSeconds { get; internal set; }

    void StartMeasuring()
    {
        gameMessenger.Subscribe<PlayerDataUpdateSignal>(MeasureOffsetOnFirstLogin);
        gameMessenger.Subscribe<ApplicationGoFocusSignal>(MeasureOffsetOnFocus);
        _knownStartTime = GameStartTime;
        _clockCheck = Clock.Every(1, MeasureOffsetAfterClockJump, unscaled: true);
    }

    void StopMeasuring()
    {
        gameMessenger.Unsubscribe<PlayerDataUpdateSignal>(MeasureOffsetOnFirstLogin);
        gameMessenger.Unsubscribe<ApplicationGoFocusSignal>(MeasureOffsetOnFocus);
        _clockCheck.Dispose();
    }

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

    /// <summary>When the game has started, by the device's clock. Only changes if that clock is changed.</summary>
    static DateTimeOffset GameStartTime => Clock.WallClock.GetUtcNow().AddSeconds(-Clock.UnscaledTime);

    void MeasureOffsetAfterClockJump()
    {
        var gameStartTime = GameStartTime;
        bool hasClockJumped = Math.Abs((gameStartTime - _knownStartTime).TotalSeconds) > MinClockJump;
        _knownStartTime = gameStartTime;
        if (hasClockJumped && isLogined)
            GetServerTime();
    }

    /// <summary>Requests the server's time, to measure the difference again.</summary>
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
        gameMessenger.RaiseEvent<ServerTimeUpdate>(null); // This signal has no data.
        uiMessenger.Raise(GameEvents.SERVER_TIME_UPDATED);
    }
}
